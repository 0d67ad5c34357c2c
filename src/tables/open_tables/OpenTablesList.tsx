import { memo } from 'react';
import { ScrollView, StyleSheet, View } from 'react-native';
import { remembered } from '../../data/remembered';
import { useRemembered } from '../../data/useRemembered';
import { useTranslation } from '../../i18n/useTranslation';
import { useTableHolders } from '../../mesh/useTableHolders';
import { Text } from '../../ui/Text';
import { spacing } from '../../ui/theme/spacing';
import { useTheme } from '../../ui/theme/useTheme';
import { readOpenTables } from './readOpenTables';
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
