import { memo } from 'react';
import { ScrollView, StyleSheet, View } from 'react-native';
import { remembered } from '../../data/remembered';
import type { ObjectStore } from '../../data/store/ObjectStore';
import { useRemembered } from '../../data/useRemembered';
import { useTranslation } from '../../i18n/useTranslation';
import { useTableHolders } from '../../mesh/useTableHolders';
import { EN_ATTENTE } from '../../tickets/orders/pendingTickets';
import { Text } from '../../ui/Text';
import { spacing } from '../../ui/theme/spacing';
import { useTheme } from '../../ui/theme/useTheme';
import { TableChip } from './TableChip';

const openTables = remembered(['Ticket'], readOpenTables);

type Props = {
  onTablePress: (table: string) => void;
  showTimeElapsed?: boolean;
  showLabel?: boolean;
  labelText?: string | null;
};

/** A strip with every open table, to be opened with a tap. Without a label it takes no room when there is none. */
export const OpenTablesList = memo(function OpenTablesList({
  onTablePress,
  showTimeElapsed = false,
  showLabel = true,
  labelText,
}: Props) {
  const { colors } = useTheme();
  const { t } = useTranslation();
  const tables = useRemembered(openTables);
  const holders = useTableHolders();
  if (tables.length === 0 && !showLabel) return null;
  return (
    <View style={[styles.strip, { borderColor: colors.borderLight }]}>
      {showLabel ? (
        <Text variant="hint" color={colors.textSecondary} style={styles.label}>
          {labelText ?? t('ticket.components.openTablesList.label')}
        </Text>
      ) : null}
      {tables.length === 0 ? (
        <Text variant="hint" color={colors.textSecondary} style={styles.none}>
          {t('ticket.components.openTablesList.noTables')}
        </Text>
      ) : (
        <ScrollView
          horizontal
          showsHorizontalScrollIndicator={false}
          style={showLabel && [styles.ruled, { borderColor: colors.border }]}
          contentContainerStyle={styles.chips}
        >
          {tables.map(({ table, lastChange, orders }) => (
            <TableChip
              key={table}
              grand
              tableNumber={table}
              onPress={onTablePress}
              showTimeElapsed={showTimeElapsed}
              lastModified={lastChange}
              locked={holders.has(table)}
              lockedBy={holders.get(table) ?? null}
              nbTickets={orders}
            />
          ))}
        </ScrollView>
      )}
    </View>
  );
});

type OpenTable = {
  /** As it stands on the orders: "T1" and "t1" are two tables. */
  readonly table: string;
  /** Milliseconds since 1970. */
  readonly lastChange: number;
  /** How many orders it has: two registers may have taken one each. */
  readonly orders: number;
};

/** How old rows of other registers write a missing table. */
const NO_TABLES = ['null', 'undefined'];

/** Every table with an order that isn't paid yet; the one that was left alone longest comes first. */
function readOpenTables(realm: ObjectStore): readonly OpenTable[] {
  const tables = new Map<string, OpenTable>();
  for (const ticket of realm.all('Ticket').where(EN_ATTENTE).toArray()) {
    const { table, dateModification, dateCreation } = ticket;
    if (!table?.trim() || NO_TABLES.includes(table)) continue;
    const { lastChange, orders } = tables.get(table) ?? { lastChange: 0, orders: 0 };
    const changed = (dateModification ?? dateCreation).getTime();
    tables.set(table, { table, lastChange: Math.max(lastChange, changed), orders: orders + 1 });
  }
  return [...tables.values()].sort((a, b) => a.lastChange - b.lastChange);
}

const styles = StyleSheet.create({
  strip: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: spacing.snug,
    minHeight: 64,
    paddingHorizontal: 10,
    borderBottomWidth: 1,
  },
  label: { lineHeight: 17 },
  none: { fontStyle: 'italic' },
  ruled: { borderLeftWidth: 1 },
  chips: { gap: spacing.sm, paddingVertical: spacing.sm, paddingLeft: spacing.snug },
});
