import { StyleSheet } from 'react-native';
import { Button } from '../Button';

type Props = {
  cancel: string;
  onCancel: () => void;
  confirm: string;
  onConfirm: () => void;
  /** Nothing to confirm yet. */
  disabled?: boolean;
};

/** The two ways out of a dialog, equally large: back on the left, on with the sale on the right. */
export function AnswerButtons({ cancel, onCancel, confirm, onConfirm, disabled = false }: Props) {
  return (
    <>
      <Button size="lg" variant="surface" title={cancel} onPress={onCancel} style={styles.button} />
      <Button size="lg" title={confirm} onPress={onConfirm} disabled={disabled} style={styles.button} />
    </>
  );
}

const styles = StyleSheet.create({ button: { flex: 1 } });
