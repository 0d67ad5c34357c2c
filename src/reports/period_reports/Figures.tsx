/*
 * Lays out pairs of label and value, as columns in a wide window and as lines in a narrow one. The
 * window alone decides, not the width of the card around it.
 */
import { StyleSheet, View } from 'react-native';
import { Text } from '../../ui/Text';
import { spacing } from '../../ui/theme/spacing';
import { useTheme } from '../../ui/theme/useTheme';
import { useWindow } from '../../ui/useWindow';

/**
 * The label is also the React key, so the labels of one card must differ.
 */
type Props = { figures: readonly (readonly [label: string, value: string | number])[] };

/** What a card tells in numbers: side by side where there is room. */
export function Figures({ figures }: Props) {
  const { colors } = useTheme();
  const { isWide } = useWindow();
  return (
    <View style={isWide ? styles.beside : styles.below}>
      {figures.map(([label, value]) => (
        <View key={label} style={isWide ? styles.column : styles.line}>
          <Text variant="hint" color={colors.textSecondary} style={styles.label}>
            {label}
          </Text>
          <Text variant="row">{value}</Text>
        </View>
      ))}
    </View>
  );
}

/**
 * Columns share the width equally, but wrap rather than fall below 150.
 */
const styles = StyleSheet.create({
  beside: { flexDirection: 'row', flexWrap: 'wrap', gap: spacing.snug },
  below: { gap: spacing.xs },
  column: { flex: 1, minWidth: 150 },
  line: {
    flexDirection: 'row',
    alignItems: 'baseline',
    justifyContent: 'space-between',
    gap: spacing.snug,
  },
  label: { flexShrink: 1 },
});
