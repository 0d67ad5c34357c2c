/*
 * Draws the strip above the cart's lines: what is being sold to, a button to leave the table, the
 * order type and the button for further actions. It keeps no state: what it shows comes from
 * props, theme, translation and window size, and taps go back through two callbacks. OrderTypeChip
 * draws the order type and takes its size and form from the header.
 */
import { memo } from 'react';
import { StyleSheet, View } from 'react-native';
import type { OrderType } from '../cart/TicketState';
import { useTranslation } from '../i18n/useTranslation';
import { Icon } from '../ui/Icon';
import { Text } from '../ui/Text';
import { Touchable } from '../ui/Touchable';
import { corners } from '../ui/theme/corners';
import { inkOnTint } from '../ui/theme/inkOnTint';
import { spacing } from '../ui/theme/spacing';
import { tint } from '../ui/theme/tint';
import { useTheme } from '../ui/theme/useTheme';
import { useWindow } from '../ui/useWindow';

type Props = {
  /**
   * Lowers the strip from at least 52 to at least 40 and the title from 16 to 13.
   */
  compact?: boolean;
  tableManagementEnabled: boolean;
  /**
   * Null for a direct sale; an empty string would read as one too, because the header only tests
   * for truth.
   */
  tableNumber: string | null;
  orderType: OrderType;
  takeawayModeEnabled: boolean;
  onDeselectTable: () => void;
  onOpenActions: () => void;
};

/** Says what is being sold to: nobody in particular, or a table. */
export const TicketPanelHeader = memo(function TicketPanelHeader({
  compact = false,
  tableManagementEnabled,
  tableNumber,
  orderType,
  takeawayModeEnabled,
  onDeselectTable,
  onOpenActions,
}: Props) {
  const theme = useTheme();
  const { colors } = theme;
  const { t } = useTranslation();
  const { isWide, isSmallTablet } = useWindow();
  // Everything below goes by this value. With table management off, a cart at table 5 shows the
  // direct sale title and has no button to leave the table.
  const table = tableManagementEnabled ? tableNumber : null;
  // Beside the articles there is no room for both texts.
  const isTight = isWide && isSmallTablet;
  // In a style array the later entry wins, so the compact styles must follow the base ones. The
  // empty flexible view pushes the chip and the actions button to the far end.
  return (
    <View style={[styles.header, compact && styles.compact, { borderColor: colors.borderLight }]}>
      <View style={[styles.badge, compact && styles.compactBadge, { backgroundColor: tint(colors.primary) }]}>
        <Icon name={table ? 'restaurant' : 'flash'} size={compact ? 14 : 17} color={inkOnTint(theme)} />
      </View>
      <Text numberOfLines={1} style={[styles.title, { fontSize: compact ? 13 : 16 }]}>
        {table ? `Table ${table}` : t('ticket.panel.directSale')}
      </Text>
      {table ? (
        <Touchable
          aria-label={t('ticket.actions.deselectTable')}
          hitSlop={8}
          onPress={onDeselectTable}
          style={[styles.deselect, { backgroundColor: tint(colors.error) }]}
        >
          <Icon name="close" size={compact ? 15 : 18} color={colors.error} />
        </Touchable>
      ) : null}
      <View style={styles.space} />
      {takeawayModeEnabled ? (
        <OrderTypeChip orderType={orderType} compact={compact} isIcon={isTight} />
      ) : null}
      <Touchable
        aria-label={t('ticket.panel.actionsLabel')}
        hitSlop={4}
        onPress={onOpenActions}
        style={[styles.actions, compact && styles.compactActions, { backgroundColor: colors.surfaceVariant }]}
      >
        <Icon name="ellipsis-horizontal" size={compact ? 16 : 20} color={colors.text} />
      </Touchable>
    </View>
  );
});

/**
 * With isIcon the text is dropped, but the label stays as aria-label, so the order type can still
 * be read out.
 */
type ChipProps = { orderType: OrderType; compact: boolean; isIcon: boolean };

/**
 * Display only: it has no press handler, so the order type isn't changed here.
 */
function OrderTypeChip({ orderType, compact, isIcon }: ChipProps) {
  const theme = useTheme();
  const { colors, isDarkMode } = theme;
  const { t } = useTranslation();
  const isTakeAway = orderType === 'takeAway';
  // The lighter amber is for dark mode, the darker one for light mode.
  const amber = isDarkMode ? '#F59E0B' : '#B45309';
  // Takeaway uses one amber for ink and background tint; dine-in tints the primary color and takes
  // its ink from inkOnTint.
  const ink = isTakeAway ? amber : inkOnTint(theme);
  const tone = isTakeAway ? amber : colors.primary;
  const label = t(isTakeAway ? 'ticket.panel.takeaway' : 'ticket.panel.onSite');
  return (
    <View aria-label={label} style={[styles.chip, { backgroundColor: tint(tone) }]}>
      <Icon name={isTakeAway ? 'bag-handle' : 'restaurant'} size={compact ? 13 : 15} color={ink} />
      {isIcon ? null : (
        <Text numberOfLines={1} color={ink} style={[styles.chipText, { fontSize: compact ? 12 : 14 }]}>
          {label}
        </Text>
      )}
    </View>
  );
}

/**
 * The buttons are small, and hitSlop makes up for it: the 28 wide deselect button with 8 on each
 * side reacts over 44, the 40 by 36 actions button with 4 over 48 by 44.
 */
const styles = StyleSheet.create({
  header: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: spacing.sm,
    minHeight: 52,
    paddingHorizontal: spacing.snug,
    borderBottomWidth: 1,
  },
  compact: { minHeight: 40, paddingHorizontal: spacing.sm },
  badge: {
    width: 32,
    height: 32,
    alignItems: 'center',
    justifyContent: 'center',
    borderRadius: corners.control,
  },
  compactBadge: { width: 26, height: 26 },
  title: { flexShrink: 1, fontWeight: '600' },
  deselect: {
    width: 28,
    height: 28,
    alignItems: 'center',
    justifyContent: 'center',
    borderRadius: corners.round,
  },
  space: { flex: 1 },
  chip: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: spacing.xs,
    paddingHorizontal: spacing.sm,
    paddingVertical: spacing.xs,
    borderRadius: corners.round,
  },
  chipText: { fontWeight: '500' },
  actions: {
    width: 40,
    height: 36,
    alignItems: 'center',
    justifyContent: 'center',
    borderRadius: corners.control,
  },
  compactActions: { width: 36, height: 30 },
});
