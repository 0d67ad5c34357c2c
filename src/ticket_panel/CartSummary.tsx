/*
 * Shows the cart's amounts under its lines, from two sources: the ticket store for the totals and
 * the payment state for the money already taken. The subtotal and discount appear just when there
 * is a discount, and the last row once something was paid. Nothing is changed from here.
 */
import { memo } from 'react';
import { StyleSheet, View } from 'react-native';
import type { RemiseGlobale } from '../cart/CartTotals';
import { usePaiement } from '../cart/paiements/usePaiement';
import { shallowEqual } from '../cart/shallowEqual';
import { useTicketSelector } from '../cart/useTicketSelector';
import { formatMontant } from '../data/money/formatMontant';
import { exactAmount } from '../data/money/roundToStep';
import { useTranslation } from '../i18n/useTranslation';
import { Text } from '../ui/Text';
import { inkOnTint } from '../ui/theme/inkOnTint';
import { spacing } from '../ui/theme/spacing';
import { useTheme } from '../ui/theme/useTheme';

/**
 * Starts with a space because it is appended to the label: a libelle "Ami" with 10 percent gives "
 * (Ami - 10%)", and with another type " (Ami)". Without a libelle nothing is added.
 */
function texteDeLaRemise({ libelle, type, valeur }: RemiseGlobale): string {
  if (!libelle) return '';
  return ` (${libelle}${type === 'pourcentage' ? ` - ${valeur}%` : ''})`;
}

/** What the cart adds up to, and what is left to pay once money was taken. */
export const CartSummary = memo(function CartSummary({ compact = false }: { compact?: boolean }) {
  const theme = useTheme();
  const { colors } = theme;
  const { t } = useTranslation();
  // The selector builds a new object at each run, so shallowEqual is needed: it compares the four
  // values, and the summary isn't drawn again while they are the same.
  const { subtotal, total, montantRemise, remiseGlobale } = useTicketSelector(
    ({ subtotal, total, montantRemise, remiseGlobale }) => ({
      subtotal,
      total,
      montantRemise,
      remiseGlobale,
    }),
    shallowEqual,
  );
  const { montantPaye } = usePaiement();
  // The sign chooses the label, and the amount is shown without it. With a total of 45 and 20
  // paid, 25 remains to pay; with 50 paid the result is -5, shown as 5 to refund. Paid exactly,
  // the row stays and shows zero to pay.
  const reste = exactAmount(total - montantPaye);
  return (
    <View style={[styles.summary, compact && styles.compact, { borderColor: colors.borderLight }]}>
      {montantRemise > 0 ? (
        <>
          <Row label={t('ticket.components.cartSummary.subtotal')} value={formatMontant(subtotal)} />
          <Row
            label={`${t('ticket.components.cartSummary.discount')}${remiseGlobale ? texteDeLaRemise(remiseGlobale) : ''}`}
            value={`-${formatMontant(montantRemise)}`}
            color={colors.error}
          />
        </>
      ) : null}
      <View style={styles.row}>
        <Text style={styles.totalLabel}>{t('ticket.components.cartSummary.total')}</Text>
        <Text variant="amount" color={inkOnTint(theme)} style={styles.total}>
          {formatMontant(total)}
        </Text>
      </View>
      {montantPaye > 0 ? (
        <Row
          label={t(
            reste < 0
              ? 'ticket.components.cartSummary.remainingToRefund'
              : 'ticket.components.cartSummary.remainingToPay',
          )}
          value={formatMontant(Math.abs(reste))}
        />
      ) : null}
    </View>
  );
});

/**
 * A long discount name is cut to one line, and just the label may shrink, so the amount beside it
 * stays whole.
 */
function Row({ label, value, color }: { label: string; value: string; color?: string }) {
  return (
    <View style={styles.row}>
      <Text variant="hint" numberOfLines={1} style={styles.label}>
        {label}
      </Text>
      <Text variant="hint" color={color} style={styles.value}>
        {value}
      </Text>
    </View>
  );
}

/**
 * compact is applied after summary and replaces just its vertical padding, 2 instead of 5.
 */
const styles = StyleSheet.create({
  summary: { paddingVertical: 5, paddingHorizontal: spacing.snug, borderTopWidth: 1 },
  compact: { paddingVertical: 2 },
  row: { flexDirection: 'row', alignItems: 'baseline', justifyContent: 'space-between', gap: spacing.sm },
  label: { flexShrink: 1 },
  value: { fontWeight: '600' },
  totalLabel: { fontSize: 16, lineHeight: 24, fontWeight: '600' },
  total: { fontWeight: '700' },
});
