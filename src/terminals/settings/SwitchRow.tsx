import { StyleSheet, View } from 'react-native';
import { Switch } from '../../ui/Switch';
import { Text } from '../../ui/Text';
import { spacing } from '../../ui/theme/spacing';
import { useTheme } from '../../ui/theme/useTheme';

type Props = { label: string; description: string; value: boolean; onValueChange: (value: boolean) => void };

/** Something that is allowed or not, with what that means. */
export function SwitchRow({ label, description, value, onValueChange }: Props) {
  const { colors } = useTheme();
  return (
    <View style={styles.row}>
      <View style={styles.texts}>
        <Text variant="row">{label}</Text>
        <Text variant="hint" color={colors.textSecondary}>
          {description}
        </Text>
      </View>
      <Switch label={label} value={value} onValueChange={onValueChange} />
    </View>
  );
}

const styles = StyleSheet.create({
  row: { flexDirection: 'row', alignItems: 'center', gap: spacing.md },
  texts: { flex: 1 },
});
