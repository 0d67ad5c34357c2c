/*
 * Lays out one line as a label, its figures and the hints below. A single value and a list of
 * values take the same path: both become an array of figures, and `values` remembers which it was,
 * since columns are stretched in the second case only. `kind` chooses the text sizes, the ink and
 * the rule above a total.
 */
import { StyleSheet, View } from 'react-native';
import { Text } from '../../ui/Text';
import { spacing } from '../../ui/theme/spacing';
import { useTheme } from '../../ui/theme/useTheme';

type Props = {
  label: string;
  /** Smaller lines under the label. */
  hints?: readonly (string | null)[];
  /** One figure, or several in columns of the same width. */
  value: string | number | readonly string[];
  /**
   * Applies to the label and the figures, ahead of the colour that `kind` would give; hints keep
   * the secondary one.
   */
  color?: string;
  kind?: 'plain' | 'head' | 'total';
};

/** A line of the journal: what it is, and its figures at the right. */
export function PreviewRow({ label, hints = [], value, color, kind = 'plain' }: Props) {
  const { colors } = useTheme();
  const values = Array.isArray(value) ? (value as readonly string[]) : null;
  const variant = kind === 'head' ? 'hint' : kind === 'total' ? 'row' : 'body';
  const ink = color ?? (kind === 'head' ? colors.textSecondary : colors.text);
  return (
    <View style={kind === 'total' && [styles.total, { borderColor: colors.border }]}>
      <View style={styles.row}>
        <Text variant={variant} color={ink} style={styles.label}>
          {label}
        </Text>
        {(values ?? [value as string | number]).map((figure, column) => (
          <Text
            // biome-ignore lint/suspicious/noArrayIndexKey: the columns never move.
            key={column}
            variant={kind === 'head' ? 'hint' : 'row'}
            color={ink}
            style={[styles.figure, values && styles.column]}
          >
            {figure}
          </Text>
        ))}
      </View>
      {hints.map((hint) =>
        hint ? (
          <Text key={hint} variant="hint" color={colors.textSecondary}>
            {hint}
          </Text>
        ) : null,
      )}
    </View>
  );
}

const styles = StyleSheet.create({
  row: { flexDirection: 'row', alignItems: 'flex-start', gap: spacing.snug },
  total: { borderTopWidth: 1, paddingTop: spacing.sm },
  label: { flex: 1, minWidth: 0 },
  figure: { textAlign: 'right' },
  column: { flex: 1 },
});
