import { StyleSheet, View } from 'react-native';
import { LabelWithHint } from './LabelWithHint';
import { Switch } from './Switch';
import { spacing } from './theme/spacing';

type Props = {
  label: string;
  /** What it means to switch it on. */
  description?: string;
  value: boolean;
  onValueChange: (value: boolean) => void;
  disabled?: boolean;
};

/** A switch of a form, with its name on the left. */
export function SwitchRow({ label, description, ...control }: Props) {
  return (
    <View style={styles.row}>
      <LabelWithHint label={label} hint={description} style={styles.texts} />
      <Switch label={label} {...control} />
    </View>
  );
}

const styles = StyleSheet.create({
  row: {
    flexDirection: 'row',
    alignItems: 'center',
    justifyContent: 'space-between',
    gap: spacing.snug,
    minHeight: 44,
  },
  texts: { flex: 1 },
});
