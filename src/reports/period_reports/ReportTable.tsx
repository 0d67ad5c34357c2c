/*
 * Renders a titled table inside a card, with a header row and a line for each row of data. The
 * window's width decides how many cells stand side by side, and header and rows are cut at the
 * same place so that they stay aligned. Cells left over are joined into a line of text under their
 * row.
 */
import { StyleSheet, View } from 'react-native';
import { Text } from '../../ui/Text';
import { spacing } from '../../ui/theme/spacing';
import { useTheme } from '../../ui/theme/useTheme';
import { useWindow } from '../../ui/useWindow';
import { ReportCard } from '../kit/ReportCard';

/**
 * The cells follow the order of the columns, as they are matched by position alone. The key must
 * be unique within the table.
 */
type Row = { readonly key: string; readonly cells: readonly (string | number)[] };
type Props = { title: string; columns: readonly string[]; rows: readonly Row[] };

/**
 * A section of a report; nothing without rows. The first column names, the others hold figures. A narrow window has
 * room for one figure beside the name, and the others stand below.
 */
export function ReportTable({ title, columns, rows }: Props) {
  const { colors } = useTheme();
  const { isWide } = useWindow();
  if (rows.length === 0) return null;
  // With four columns in a narrow window, cells 0 and 1 stay in the row. Cells 2 and 3 go below,
  // each after its column's name, which the header no longer shows: place 0 takes columns[2],
  // place 1 takes columns[3].
  const beside = isWide ? columns.length : 2;
  return (
    <View style={styles.section}>
      <Text role="heading" variant="title">
        {title}
      </Text>
      <ReportCard padding={0}>
        <View style={styles.row}>
          <Cells cells={columns.slice(0, beside)} variant="hint" color={colors.textSecondary} />
        </View>
        {rows.map(({ key, cells }) => (
          <View key={key} style={[styles.row, styles.line, { borderColor: colors.borderLight }]}>
            <Cells cells={cells.slice(0, beside)} variant="body" color={colors.text} />
            {beside < cells.length ? (
              <Text variant="hint" color={colors.textSecondary} style={styles.below}>
                {cells
                  .slice(beside)
                  .map((cell, place) => `${columns[beside + place]} ${cell}`)
                  .join(' · ')}
              </Text>
            ) : null}
          </View>
        ))}
      </ReportCard>
    </View>
  );
}

type CellsProps = { cells: Row['cells']; variant: 'hint' | 'body'; color: string };

/**
 * Returns the texts without a wrapper, so they are direct children of the caller's row and their
 * flex values share out its width.
 */
function Cells({ cells, variant, color }: CellsProps) {
  return cells.map((cell, column) => (
    <Text
      // biome-ignore lint/suspicious/noArrayIndexKey: the columns never move.
      key={column}
      variant={variant}
      color={color}
      style={column === 0 ? styles.name : styles.figure}
    >
      {cell}
    </Text>
  ));
}

/**
 * The row must be able to wrap: the full basis of "below" is what moves the leftover text onto a
 * line of its own.
 */
const styles = StyleSheet.create({
  section: { gap: spacing.sm },
  row: {
    flexDirection: 'row',
    flexWrap: 'wrap',
    alignItems: 'center',
    columnGap: spacing.sm,
    paddingHorizontal: spacing.md,
    paddingVertical: spacing.snug,
  },
  line: { borderTopWidth: 1 },
  name: { flex: 1.5 },
  figure: { flex: 1, textAlign: 'right' },
  below: { flexBasis: '100%' },
});
