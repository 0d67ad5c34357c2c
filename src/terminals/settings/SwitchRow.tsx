import { StyleSheet, View } from 'react-native';
import { LabelWithHint } from '../../ui/LabelWithHint';
import { Switch } from '../../ui/Switch';
import { spacing } from '../../ui/theme/spacing';

type Props = { label: string; description: string; value: boolean; onValueChange: (value: boolean) => void };

/** Something that is allowed or not, with what that means. */
export function SwitchRow({ label, description, value, onValueChange }: Props) {
  return (
    <View style={styles.row}>
      <LabelWithHint label={label} hint={description} style={styles.texts} />
      <Switch label={label} value={value} onValueChange={onValueChange} />
    </View>
  );
}

const styles = StyleSheet.create({
  row: { flexDirection: 'row', alignItems: 'center', gap: spacing.md },
  texts: { flex: 1 },
});
