/*
 * Shows the lines of a sale in a scrolling list, with the sums beneath it, outside the part that
 * scrolls. The caller hands over the totals; worked out here are only the split into net and VAT
 * and, for a line, its price before the reduction. A line takes one of three looks: full price,
 * reduced or offered.
 */
import { ScrollView, StyleSheet, View } from 'react-native';
import type { CartItem } from '../../../cart/CartItem';
import { tvaApresRemise } from '../../../cart/vat/tvaApresRemise';
import { tvaEnCentimes } from '../../../cart/vat/tvaEnCentimes';
import { formatQuantite } from '../../../data/formatQuantite';
import { formatMontant } from '../../../data/money/formatMontant';
import { exactAmount } from '../../../data/money/roundToStep';
import { useTranslation } from '../../../i18n/useTranslation';
import { Text } from '../../../ui/Text';
import { spacing } from '../../../ui/theme/spacing';
import { useTheme } from '../../../ui/theme/useTheme';

type Props = {
  items: readonly CartItem[];
  total: number;
  /** In all lines, before the discount on the whole sale. */
  tax: number;
  /** The discount on the whole sale. */
  montantRemise: number;
};

/** What the guest pays for. */
export function TicketSummary({ items, total, tax, montantRemise }: Props) {
  const { colors } = useTheme();
  const { t } = useTranslation();
  // `tax` still includes the VAT on what the sale's discount took off, so it goes through
  // tvaApresRemise first. Only then does it fit `total`, from which the split into `ht` and `tva`
  // starts.
  const { ht, tva } = tvaEnCentimes({ ttc: total, tva: tvaApresRemise({ tax, total, montantRemise }) });
  const row = (label: string, amount: string) => (
    <View style={styles.row}>
      <Text variant="hint" color={colors.textSecondary} style={styles.label}>
        {label}
      </Text>
      <Text variant="hint" color={colors.textSecondary}>
        {amount}
      </Text>
    </View>
  );
  return (
    <>
      <ScrollView style={styles.lines} contentContainerStyle={styles.list}>
        {items.map((item) => (
          <Line key={item.itemId} item={item} />
        ))}
      </ScrollView>
      <View style={[styles.totals, { borderColor: colors.border }]}>
        {montantRemise > 0
          ? row(t('modals.encaissement.sections.discounts'), `-${montantRemise.toFixed(2)}`)
          : null}
        {row(t('modals.encaissement.labels.subtotalHt'), ht.toFixed(2))}
        {row(t('modals.encaissement.labels.vat'), tva.toFixed(2))}
        <View style={styles.row}>
          <Text variant="row" style={styles.label}>
            {t('modals.encaissement.labels.totalTtc')}
          </Text>
          <Text variant="amount">{formatMontant(total, { position: 'prefixe' })}</Text>
        </View>
      </View>
    </>
  );
}

function Line({ item }: { item: CartItem }) {
  const { colors } = useTheme();
  const { t } = useTranslation();
  const { article, quantity, remise, total } = item;
  // `||` rather than `??`, so that an original price of 0 also falls back to what is paid plus the
  // reduction: 15 paid and 5 off make 20. The sum passes through exactAmount because adding
  // decimals can leave a tiny remainder, which the comparison below would notice.
  const before = item.prixOriginal || exactAmount(total + remise);
  // With 9 off a price of 9 the line is offered. The first condition keeps out an article that
  // costs nothing, for which 0 >= 0 would hold as well.
  const isOffered = remise > 0 && remise >= before;
  // Here `before` is larger than `remise` and thus above zero, so the percentage can be divided by
  // it: 5 off 20 shows as 25%.
  const isReduced = remise > 0 && !isOffered;
  return (
    <View style={styles.row}>
      <Text color={colors.textSecondary} style={styles.quantity}>
        {`${formatQuantite(quantity)} x`}
      </Text>
      <View style={styles.name}>
        <Text numberOfLines={2} style={isOffered && styles.struck}>
          {article.nom || article.libelle}
        </Text>
        {isReduced ? (
          <Text variant="hint" color={colors.success}>
            {`-${remise.toFixed(2)} (${((remise / before) * 100).toFixed(0)}%)`}
          </Text>
        ) : null}
      </View>
      <View style={styles.price}>
        {isReduced ? (
          <Text variant="hint" color={colors.textSecondary} style={styles.struck}>
            {before.toFixed(2)}
          </Text>
        ) : null}
        <Text variant="row" color={isOffered ? colors.success : colors.text}>
          {isOffered ? t('modals.encaissement.status.offered') : total.toFixed(2)}
        </Text>
      </View>
    </View>
  );
}

const styles = StyleSheet.create({
  lines: { flex: 1, minHeight: 0 },
  list: { gap: spacing.sm, paddingBottom: spacing.sm },
  row: { flexDirection: 'row', justifyContent: 'space-between', gap: spacing.sm },
  label: { flexShrink: 1 },
  quantity: { minWidth: 34 },
  name: { flex: 1 },
  price: { alignItems: 'flex-end' },
  struck: { textDecorationLine: 'line-through' },
  totals: { gap: spacing.xs, paddingTop: spacing.sm, borderTopWidth: 1 },
});
