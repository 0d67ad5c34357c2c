/*
 * Shows the table codes it is given as chips under a short heading, and passes the code of a
 * pressed one on. It chooses and sorts nothing: the list shows what the caller sends, in that
 * order. One flag changes the scroll direction, the wrapping and the size of the chips together.
 */
import { ScrollView, StyleSheet, View } from 'react-native';
import { useTranslation } from '../../i18n/useTranslation';
import { Text } from '../../ui/Text';
import { corners } from '../../ui/theme/corners';
import { spacing } from '../../ui/theme/spacing';
import { useTheme } from '../../ui/theme/useTheme';
import { TableChip } from '../open_tables/TableChip';

type Props = {
  /**
   * Each code is also the key of its chip, so none may come twice.
   */
  codes: readonly string[];
  /**
   * Must be spelled as in the codes, since a lock is looked up by the code as it stands.
   */
  locks: ReadonlyMap<string, string>;
  onSelectTable: (table: string) => void;
  /** A column beside the plan, not a band below it. */
  vertical?: boolean;
};

/** The open tables that aren't on the plan. */
export function FloorPlanOffPlanStrip({ codes, locks, onSelectTable, vertical = false }: Props) {
  const { colors } = useTheme();
  const { t } = useTranslation();
  // Without codes the heading goes too, and the strip takes no room. The return stands below the
  // hooks, which have to run on each render.
  if (codes.length === 0) return null;
  // The chips get neither a time nor a number of orders, so they show just the table, and its
  // holder if it is locked.
  return (
    <View style={[styles.strip, vertical && styles.column, { backgroundColor: colors.background }]}>
      <View>
        <Text variant="row">{t('floorPlan.offPlan.title')}</Text>
        <Text variant="hint" color={colors.textSecondary}>
          {t('floorPlan.offPlan.hint')}
        </Text>
      </View>
      <ScrollView
        horizontal={!vertical}
        showsHorizontalScrollIndicator={false}
        contentContainerStyle={[styles.chips, vertical && styles.wrapping]}
      >
        {codes.map((code) => (
          <View key={code} style={vertical && styles.cell}>
            <TableChip
              grand={vertical}
              tableNumber={code}
              onPress={onSelectTable}
              locked={locks.has(code)}
              lockedBy={locks.get(code)}
            />
          </View>
        ))}
      </ScrollView>
    </View>
  );
}

/**
 * Two cells of 105 take 210 of the column's 260, and the gap and the padding have to fit in the 50
 * that are left. A third cell goes to the next row.
 */
const styles = StyleSheet.create({
  strip: { flexShrink: 0, gap: spacing.sm, padding: spacing.snug, borderRadius: corners.card },
  column: { width: 260 },
  chips: { gap: spacing.sm },
  wrapping: { flexDirection: 'row', flexWrap: 'wrap' },
  cell: { width: 105 },
});
