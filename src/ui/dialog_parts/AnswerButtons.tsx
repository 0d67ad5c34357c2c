import { StyleSheet } from 'react-native';
import { Button, type ButtonVariant } from '../Button';
import { spacing } from '../theme/spacing';

type Props = {
  cancel: string;
  onCancel: () => void;
  confirm: string;
  onConfirm: () => void;
  /** Nothing to confirm yet. */
  disabled?: boolean;
  /** What was confirmed takes its time, and nobody can go back; a text says what is being done. */
  running?: string | boolean;
  /** The same, and the operator may still go back. */
  waiting?: string | boolean;
  variant?: ButtonVariant;
};

/** The two ways out of a dialog, equally large: back on the left, on with the sale on the right. */
export function AnswerButtons({
  cancel,
  onCancel,
  confirm,
  onConfirm,
  disabled = false,
  running = false,
  waiting = false,
  variant,
}: Props) {
  const isRunning = running !== false;
  const doing = running || waiting;
  return (
    <>
      <Button
        size="lg"
        variant="surface"
        title={cancel}
        onPress={onCancel}
        disabled={isRunning}
        style={styles.button}
      />
      <Button
        size="lg"
        variant={variant}
        title={confirm}
        onPress={onConfirm}
        disabled={disabled}
        loading={doing !== false}
        loadingTitle={typeof doing === 'string' ? doing : undefined}
        style={styles.button}
      />
    </>
  );
}

// On a phone a long word takes from the other button rather than being broken.
const styles = StyleSheet.create({ button: { flex: 1, minWidth: 'auto', paddingHorizontal: spacing.snug } });
