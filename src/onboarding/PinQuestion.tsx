/*
 * Asks for a PIN and calls onProven when it is among those that pinsOfManagers returns. Digits
 * from the on-screen pad and from the keyboard both pass through add, so they fill the same entry
 * and end in the same submit. A wrong PIN empties the entry and shows an error, while the dialog
 * stays open for another try.
 */
import { StyleSheet, View } from 'react-native';
import { useTranslation } from '../i18n/useTranslation';
import { PinDots } from '../operators/login/PinDots';
import { PinNumericPad } from '../operators/login/PinNumericPad';
import { usePinEntry } from '../operators/login/usePinEntry';
import { pinsOfManagers } from '../operators/pinsOfManagers';
import { Button } from '../ui/Button';
import { Dialog } from '../ui/Dialog';
import { Text } from '../ui/Text';
import { spacing } from '../ui/theme/spacing';
import { useTheme } from '../ui/theme/useTheme';
import { useToast } from '../ui/toasts/useToast';
import { useKeys } from '../ui/useKeys';

type Props = { onProven: () => void; onClose: () => void };

/** Lets only those go on who may manage the operators of this register. */
export function PinQuestion({ onProven, onClose }: Props) {
  const { colors } = useTheme();
  const { t } = useTranslation();
  const { showError } = useToast();
  const pin = usePinEntry();

  function submit(): void {
    // Reads the digits from the ref and not from rendered state, because add may call this before
    // the last digit has been rendered.
    if (pinsOfManagers().includes(pin.digits.current)) onProven();
    else {
      pin.clear();
      showError(t('auth.errors.pinIncorrect'));
    }
  }

  function add(digit: string): void {
    // When pin.add answers true the PIN is checked at once, without Enter or the confirm button.
    if (pin.add(digit)) submit();
  }

  useKeys((key) => {
    // Matches a single digit only, so a key name such as "F1" isn't taken for a 1.
    if (/^\d$/.test(key)) add(key);
    else if (key === 'Backspace') pin.removeLast();
    else if (key === 'Enter') submit();
    else return false;
    // True marks the key as handled here; the false above leaves other keys alone.
    return true;
  });

  return (
    <Dialog
      visible
      width={420}
      title={t('auth.enterPin')}
      onClose={onClose}
      actions={
        <>
          <Button variant="surface" title={t('common.cancel')} onPress={onClose} />
          <Button title={t('common.confirm')} disabled={pin.count === 0} onPress={submit} />
        </>
      }
    >
      <View style={styles.content}>
        <Text color={colors.textSecondary}>{t('onboarding.managerPinReason')}</Text>
        <PinDots count={pin.count} />
        <PinNumericPad onNumberPress={add} onDelete={pin.removeLast} onClear={pin.clear} />
      </View>
    </Dialog>
  );
}

const styles = StyleSheet.create({ content: { gap: spacing.md } });
