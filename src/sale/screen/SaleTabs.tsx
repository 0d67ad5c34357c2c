/*
 * Draws the two tabs between which a phone switches, and reports a press to the caller. Which tab
 * is active is the caller's to keep, so nothing changes here until it passes a new value. From the
 * cart this component reads only the table; the number of articles is left to TicketTabCounter.
 */
import { StyleSheet, View } from 'react-native';
import { useTicketSelector } from '../../cart/useTicketSelector';
import { useTranslation } from '../../i18n/useTranslation';
import { Icon } from '../../ui/Icon';
import { Text } from '../../ui/Text';
import { Touchable } from '../../ui/Touchable';
import { spacing } from '../../ui/theme/spacing';
import { useTheme } from '../../ui/theme/useTheme';
import { TicketTabCounter } from './TicketTabCounter';

export type SaleTab = 'articles' | 'ticket';

/**
 * The order here is the order on the screen. Kept as const, so that each tab is one of the SaleTab
 * names and not just a string; the label's translation key is built from it too.
 */
const TABS = [
  { tab: 'articles', icon: 'grid-outline' },
  { tab: 'ticket', icon: 'receipt-outline' },
] as const;

type Props = { active: SaleTab; onChange: (tab: SaleTab) => void };

/** Leads a phone from the articles to the ticket and back, under the thumb. */
export function SaleTabs({ active, onChange }: Props) {
  const { colors } = useTheme();
  const { t } = useTranslation();
  // Among the articles nothing else tells for whom they are.
  const table = useTicketSelector(({ tableNumber }) => tableNumber);
  return (
    <View
      role="tablist"
      style={[styles.bar, { backgroundColor: colors.surface, borderColor: colors.borderLight }]}
    >
      {TABS.map(({ tab, icon }) => {
        // The active tab can still be pressed, so onChange may be called with the tab that is
        // already shown.
        const isActive = tab === active;
        // Icon and label share one colour, which must change with the background: the active tab
        // is filled with primary.
        const ink = isActive ? colors.onPrimary : colors.textSecondary;
        return (
          <Touchable
            key={tab}
            role="tab"
            aria-selected={isActive}
            onPress={() => onChange(tab)}
            style={[styles.tab, isActive && { backgroundColor: colors.primary }]}
          >
            <Icon name={icon} size={20} color={ink} />
            <View>
              <Text variant="row" color={ink}>
                {t(`cashier.tabs.${tab}`)}
              </Text>
              {tab === 'ticket' && table !== null ? (
                <Text variant="hint" numberOfLines={1} color={isActive ? colors.onPrimary : colors.text}>
                  {t('ticket.components.tableChip.tablePrefix')} {table}
                </Text>
              ) : null}
            </View>
            {tab === 'ticket' ? <TicketTabCounter isActive={isActive} /> : null}
          </Touchable>
        );
      })}
    </View>
  );
}

/**
 * Both tabs take an equal share of the width. The height is only a minimum, so the ticket tab can
 * grow when the table stands under its label.
 */
const styles = StyleSheet.create({
  bar: { flexDirection: 'row', gap: spacing.sm, padding: spacing.sm, borderTopWidth: 1 },
  tab: {
    flex: 1,
    flexDirection: 'row',
    alignItems: 'center',
    justifyContent: 'center',
    gap: spacing.sm,
    minHeight: 48,
    borderRadius: 12,
  },
});
