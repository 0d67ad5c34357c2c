import { StyleSheet, View } from 'react-native';
import { Text } from '../../ui/Text';
import { spacing } from '../../ui/theme/spacing';
import { useTheme } from '../../ui/theme/useTheme';
import { ReportCard } from '../kit/ReportCard';

type Row = { readonly key: string; readonly cells: readonly (string | number)[] };
type Props = { title: string; columns: readonly string[]; rows: readonly Row[] };

/** A section of a report; nothing without rows. The first column names, the others hold figures. */
export function ReportTable({ title, columns, rows }: Props) {
  const { colors } = useTheme();
  if (rows.length === 0) return null;
  return (
    <View style={styles.section}>
      <Text role="heading" variant="title">
        {title}
      </Text>
      <ReportCard padding={0}>
        <Cells cells={columns} color={colors.textSecondary} />
        {rows.map(({ key, cells }) => (
          <Cells key={key} cells={cells} color={colors.text} line={colors.borderLight} />
        ))}
      </ReportCard>
    </View>
  );
}

function Cells({ cells, color, line }: { cells: Row['cells']; color: string; line?: string }) {
  return (
    <View style={[styles.row, line !== undefined && { borderTopWidth: 1, borderColor: line }]}>
      {cells.map((cell, column) => (
        <Text
          // biome-ignore lint/suspicious/noArrayIndexKey: the columns never move.
          key={column}
          variant={line ? 'body' : 'hint'}
          color={color}
          style={column === 0 ? styles.name : styles.figure}
        >
          {cell}
        </Text>
      ))}
    </View>
  );
}

const styles = StyleSheet.create({
  section: { gap: spacing.sm },
  row: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: spacing.sm,
    paddingHorizontal: spacing.md,
    paddingVertical: spacing.snug,
  },
  name: { flex: 1.5 },
  figure: { flex: 1, textAlign: 'right' },
});
