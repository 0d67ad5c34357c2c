/*
 * Draws one sale as a pressable card of two rows: number, state and date above, cashier, payment
 * and total below. Everything comes in through its props, and a press hands the same row back to
 * the list. It is memoised, so that in a long list only the cards whose props changed are drawn
 * again.
 */
import { memo } from 'react';
import { StyleSheet, View } from 'react-native';
import { formatDateTime } from '../../data/dates/dateTexts';
import { formatMontant } from '../../data/money/formatMontant';
import { useTranslation } from '../../i18n/useTranslation';
import { Chip } from '../../ui/Chip';
import { Icon } from '../../ui/Icon';
import { Text } from '../../ui/Text';
import { Touchable } from '../../ui/Touchable';
import { corners } from '../../ui/theme/corners';
import { selectedLook } from '../../ui/theme/selectedLook';
import { spacing } from '../../ui/theme/spacing';
import { useTheme } from '../../ui/theme/useTheme';
import type { JournalRow } from './JournalRow';
import { paymentSummary } from './paymentSummary';

type Props = {
  /**
   * Compared by reference: a sale that has changed must come as a new object, or the card keeps
   * its old content.
   */
  ticket: JournalRow;
  isSelected: boolean;
  /** Must stay the same function. */
  onPress: (ticket: JournalRow) => void;
  /**
   * Adds the table and the number of articles, for which a narrow card has no room.
   */
  isWide?: boolean;
};

/** One sale in the journal. */
export const TicketCard = memo(({ ticket, isSelected, onPress, isWide = false }: Props) => {
  const theme = useTheme();
  const { colors } = theme;
  const { t } = useTranslation();
  // `ink` is taken out because the rest is spread over the style of a box.
  const { ink: _, ...selectedBox } = selectedLook(theme);
  const { table, nbArticles, dateCreation } = ticket;
  // The translated texts are passed in, and the summary answers with the icon, its library and the
  // text to show.
  const payment = paymentSummary(ticket.paiements, {
    unknown: t('ticket.components.ticketCard.paymentUnknown'),
    several: t('ticket.components.ticketCard.multiplePayments'),
  });
  // The selected look comes last in the style list, so it wins over the plain colours. The
  // optional parts end in `: null` because an empty table name left by `&&` would be a bare text
  // outside `Text`, which React Native doesn't accept.
  return (
    <Touchable
      aria-pressed={isSelected}
      onPress={() => onPress(ticket)}
      style={[
        styles.card,
        { backgroundColor: colors.surface, borderColor: colors.borderLight },
        isSelected && selectedBox,
      ]}
    >
      <View style={styles.row}>
        <Text variant="row">{ticket.numero}</Text>
        {isWide && table ? (
          <Chip icon="restaurant-outline" label={t('ticket.components.ticketCard.table', { value: table })} />
        ) : null}
        {ticket.annule ? (
          <Text variant="badge" color={colors.error}>
            {t('ticket.components.ticketCard.canceled')}
          </Text>
        ) : null}
        <Text variant="hint" color={colors.textSecondary} style={styles.end}>
          {formatDateTime(dateCreation)}
        </Text>
      </View>
      <View style={styles.row}>
        <Icon name="person-outline" size={16} color={colors.textSecondary} />
        <Text variant="hint" color={colors.textSecondary} numberOfLines={1} style={styles.name}>
          {ticket.caissier}
        </Text>
        {isWide && nbArticles > 0 ? (
          <>
            <Icon name="cube-outline" size={16} color={colors.textSecondary} />
            <Text variant="hint" color={colors.textSecondary}>
              {t('ticket.components.ticketCard.articleCount', { count: nbArticles })}
            </Text>
          </>
        ) : null}
        <View style={[styles.row, styles.end, styles.payment]}>
          <Icon name={payment.icon} library={payment.library} size={16} color={colors.textSecondary} />
          <Text variant="hint" color={colors.textSecondary} numberOfLines={1} style={styles.name}>
            {payment.text}
          </Text>
          <Text variant="amount">{formatMontant(ticket.totalTTC, { position: 'prefixe' })}</Text>
        </View>
      </View>
    </Touchable>
  );
});

/**
 * `payment` follows `row` where both are used, so its `nowrap` wins and the total stays beside the
 * payment. `name` may shrink, which cuts a long cashier or payment text instead of pushing the
 * amount out.
 */
const styles = StyleSheet.create({
  card: {
    gap: spacing.sm,
    marginBottom: spacing.sm,
    padding: spacing.snug,
    borderRadius: corners.card,
    borderWidth: 1,
  },
  row: { flexDirection: 'row', flexWrap: 'wrap', alignItems: 'center', gap: spacing.sm },
  name: { flexShrink: 1 },
  end: { marginLeft: 'auto' },
  payment: { flexWrap: 'nowrap', flexShrink: 1 },
});
