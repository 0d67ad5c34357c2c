import { useEffect, useState } from 'react';
import { ActivityIndicator, StyleSheet, View } from 'react-native';
import { useTranslation } from '../../i18n/useTranslation';
import { Button } from '../../ui/Button';
import { CodeField } from '../../ui/CodeField';
import { Dialog } from '../../ui/Dialog';
import { Text } from '../../ui/Text';
import { spacing } from '../../ui/theme/spacing';
import { useTheme } from '../../ui/theme/useTheme';
import { formatSorvakDeviceCode, readCodeSigns, SORVAK_CODE_PREFIX } from './formatSorvakDeviceCode';

type Props = {
  readonly onClose: () => void;
  /** Gets the whole code as soon as it is complete, and pairs the device. */
  readonly onPair: (code: string) => void;
  readonly busy: boolean;
};

/** Asks for the back office's code from a settings page. Draw it only while it is open. */
export function SorvakPairingModal({ onClose, onPair, busy }: Props) {
  const { t } = useTranslation();
  const { colors } = useTheme();
  const [signs, setSigns] = useState('');
  const close = busy ? undefined : onClose;
  // Still open after a try, it takes the code anew: that one failed.
  useEffect(() => {
    if (!busy) setSigns('');
  }, [busy]);

  function change(text: string): void {
    const typed = readCodeSigns(text);
    setSigns(typed);
    const code = formatSorvakDeviceCode(typed);
    if (code && typed.length > signs.length) onPair(code);
  }

  return (
    <Dialog
      visible
      width={640}
      title={t('modals.sorvakPairing.title')}
      closeLabel={t('modals.sorvakPairing.close')}
      showCloseButton={!busy}
      closeOnBackdrop={false}
      onClose={close}
      actions={
        <Button
          size="lg"
          variant="surface"
          title={t('modals.sorvakPairing.buttons.cancel')}
          disabled={busy}
          onPress={onClose}
          style={styles.button}
        />
      }
    >
      <View style={styles.content}>
        <Text color={colors.textSecondary}>{t('modals.sorvakPairing.description')}</Text>
        <CodeField
          label={t('sorvakCloudPairing.codeLabel')}
          prefix={SORVAK_CODE_PREFIX}
          value={signs}
          onChange={change}
          disabled={busy}
        />
        {busy ? <ActivityIndicator color={colors.primary} /> : null}
      </View>
    </Dialog>
  );
}

const styles = StyleSheet.create({ content: { gap: spacing.lg }, button: { flex: 1 } });
