/*
 * Asks for a PIN in a dialog and compares what was typed with the PINs of the managers. Digits
 * from the keyboard and from the on-screen pad take the same path through `add`, which may submit
 * by itself; Enter and the confirm button submit too. A match calls `onProven`, anything else
 * empties the entry and leaves the dialog open for another try.
 */
import { StyleSheet, View } from 'react-native';
import { useTranslation } from '../i18n/useTranslation';
import { Button } from '../ui/Button';
import { Dialog } from '../ui/Dialog';
import { Text } from '../ui/Text';
import { spacing } from '../ui/theme/spacing';
import { useTheme } from '../ui/theme/useTheme';
import { useToast } from '../ui/toasts/useToast';
import { useKeys } from '../ui/useKeys';
import { PinDots } from './login/PinDots';
import { PinNumericPad } from './login/PinNumericPad';
import { usePinEntry } from './login/usePinEntry';
import { pinsOfManagers } from './pinsOfManagers';

type Props = {
  /** Why it is asked for. */
  reason: string;
  onProven: () => void;
  onClose: () => void;
};

/** Lets only those go on who may manage the operators of this register. */
export function PinQuestion({ reason, onProven, onClose }: Props) {
  const { colors } = useTheme();
  const { t } = useTranslation();
  const { showError } = useToast();
  const pin = usePinEntry();

  function submit(): void {
    // Reads the ref and not rendered state, because `add` may submit in the very event that typed
    // the last digit, before a new render. The managers' PINs are fetched anew at each attempt.
    if (pinsOfManagers().includes(pin.digits.current)) onProven();
    else {
      pin.clear();
      showError(t('auth.errors.pinIncorrect'));
    }
  }

  function add(digit: string): void {
    if (pin.add(digit)) submit();
  }

  // Answers true just for the keys that it used.
  useKeys((key) => {
    if (/^\d$/.test(key)) add(key);
    else if (key === 'Backspace') pin.removeLast();
    else if (key === 'Enter') submit();
    else return false;
    return true;
  });

  return (
    <Dialog
      visible
      level="question"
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
        <Text color={colors.textSecondary}>{reason}</Text>
        <PinDots count={pin.count} />
        <PinNumericPad onNumberPress={add} onDelete={pin.removeLast} onClear={pin.clear} />
      </View>
    </Dialog>
  );
}

const styles = StyleSheet.create({ content: { gap: spacing.md } });
