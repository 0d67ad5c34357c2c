/*
 * Collects the eight signs of a pairing code, sends them through SorvakCloudService and hands the
 * result to onPaired. Typing or pasting submits by itself once the code is complete, and the
 * button submits what stands in the field. Both ways meet in submit(), whose run() supplies the
 * isRunning that locks the field and marks the button as loading. A failure shows its reason and
 * empties the field for another try.
 */
import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { errorText } from '../../data/errorText';
import { useTranslation } from '../../i18n/useTranslation';
import { messageOf } from '../../platform/messageOf';
import { Button } from '../../ui/Button';
import { CodeField } from '../../ui/CodeField';
import { Text } from '../../ui/Text';
import { spacing } from '../../ui/theme/spacing';
import { useTheme } from '../../ui/theme/useTheme';
import { useOneAtATime } from '../../ui/useOneAtATime';
import { SorvakCloudService } from '../SorvakCloudService';
import { formatSorvakDeviceCode, readCodeSigns, SORVAK_CODE_PREFIX } from './formatSorvakDeviceCode';
import type { Paired } from './pairWithCode';

type Props = { readonly onPaired: (paired: Paired) => void };

/** Takes the code that the back office has given out, and pairs the device as soon as it is complete. */
export function SorvakCloudPairingPanel({ onPaired }: Props) {
  const { t } = useTranslation();
  const { colors } = useTheme();
  // Holds the signs without the prefix, at most eight; the field shows the prefix separately.
  const [signs, setSigns] = useState('');
  const [error, setError] = useState('');
  const { isRunning, run } = useOneAtATime();

  // Takes the signs as an argument because the state set in change() is not yet visible in the
  // same render.
  async function submit(typed: string): Promise<void> {
    const code = formatSorvakDeviceCode(typed);
    // Only the button gets here with an incomplete code, as change() checks for completeness
    // beforehand.
    if (!code) return setError(t('sorvakCloudPairing.errorEmpty'));
    await run(async () => {
      setError('');
      try {
        onPaired(await SorvakCloudService.pairWithCode(code));
      } catch (failure) {
        setError(errorText(failure, messageOf(failure, t('sorvakCloudPairing.errorDefault'))));
        // Emptying matters for the next try: a field still full at eight signs could not grow, so
        // change() would not submit a corrected code.
        setSigns('');
      }
    });
  }

  function change(text: string): void {
    const typed = readCodeSigns(text);
    setSigns(typed);
    // Submits only when the text has grown, so deleting never sends anything. With 'ABCD123' in
    // the field, typing 4 makes 8 signs against 7 and sends 'QL-ABCD-1234'. Pasting that whole
    // code into an empty field works too, as readCodeSigns drops the prefix.
    if (typed.length > signs.length && formatSorvakDeviceCode(typed)) void submit(typed);
  }

  return (
    <View style={styles.panel}>
      <Text variant="title" style={styles.centred}>
        {t('sorvakCloudPairing.codeLabel')}
      </Text>
      <CodeField
        label={t('sorvakCloudPairing.codeLabel')}
        prefix={SORVAK_CODE_PREFIX}
        value={signs}
        onChange={change}
        disabled={isRunning}
      />
      <Text variant="hint" color={colors.textSecondary} style={styles.centred}>
        {t('sorvakCloudPairing.hint')}
      </Text>
      {error ? (
        <Text role="alert" color={colors.error} style={styles.centred}>
          {error}
        </Text>
      ) : null}
      <Button
        size="lg"
        title={t('sorvakCloudPairing.buttonSubmit')}
        loading={isRunning}
        loadingTitle={t('sorvakCloudPairing.buttonBusy')}
        onPress={() => submit(signs)}
      />
    </View>
  );
}

const styles = StyleSheet.create({ panel: { gap: spacing.md }, centred: { textAlign: 'center' } });
