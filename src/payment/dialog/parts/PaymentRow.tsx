/*
 * Draws one recorded payment with its icon, name, amount and a bin. Tips get a heart and their own
 * colour, and foreign cash shows the amount handed over with its value in the active currency
 * below. The row changes nothing itself: the bin calls `onRemove`, which `PaymentsList` has tied
 * to this payment and which asks for confirmation first.
 */
import { StyleSheet, View } from 'react-native';
import type { PaymentEntry } from '../../../cart/paiements/PaymentEntry';
import { formatMontant } from '../../../data/money/formatMontant';
import { useTranslation } from '../../../i18n/useTranslation';
import { Icon } from '../../../ui/Icon';
import { IconButton } from '../../../ui/IconButton';
import { Text } from '../../../ui/Text';
import { corners } from '../../../ui/theme/corners';
import { spacing } from '../../../ui/theme/spacing';
import { useTheme } from '../../../ui/theme/useTheme';
import { TIP_COLOR } from './TIP_COLOR';

type Props = { paiement: PaymentEntry; onRemove: () => void };

/** One payment of a `PaymentsList`. */
export function PaymentRow({ paiement, onRemove }: Props) {
  const { colors } = useTheme();
  const { t } = useTranslation();
  // `mode` is read with `?.` throughout, so an entry without one still gets a row, with the card
  // icon and the label for an unknown mode.
  const { modePaiement: mode, montant, devise, montantDevise, typePaiement } = paiement;
  // Decided by the entry's `typePaiement`; the mode's type merely picks between the card and the
  // cash wording of the tip.
  const isTip = typePaiement === 'pourboire';
  const base = formatMontant(montant, { position: 'prefixe' });
  // Needs both the currency and an amount other than 0; otherwise the row falls back to `base`.
  // This check is what makes the `!` on `montantDevise` below hold. An entry of 50 in EUR reads
  // "50.00 EUR", with `base` in brackets under it.
  const isForeign = Boolean(devise && montantDevise);
  return (
    <View
      style={[
        styles.row,
        { backgroundColor: colors.surface, borderColor: isTip ? TIP_COLOR : colors.borderLight },
      ]}
    >
      <Icon
        name={isTip ? 'heart' : mode?.icone || 'card'}
        library={isTip ? undefined : mode?.library}
        color={isTip ? TIP_COLOR : colors.primary}
      />
      <View style={styles.texts}>
        <View style={styles.label}>
          <Text variant="row" numberOfLines={1}>
            {mode?.libelle || t('modals.paymentsList.modeUnknown')}
          </Text>
          {isTip ? (
            <View style={styles.tip}>
              <Icon name="heart" size={12} color={TIP_COLOR} />
              <Text variant="hint" color={TIP_COLOR}>
                {t(`modals.paymentsList.${mode?.type === 'pourboire_tpe' ? 'tipTpe' : 'tipCash'}`)}
              </Text>
            </View>
          ) : null}
        </View>
        <View style={styles.amounts}>
          <Text variant="amount" color={isTip ? TIP_COLOR : colors.text}>
            {isForeign ? `${montantDevise!.toFixed(2)} ${devise}` : base}
          </Text>
          {isForeign ? (
            <Text variant="hint" color={colors.textSecondary}>
              ({base})
            </Text>
          ) : null}
        </View>
      </View>
      <IconButton
        icon="trash-outline"
        label={t('modals.paymentsList.accessibility.removePayment')}
        color={colors.error}
        onPress={onRemove}
      />
    </View>
  );
}

/**
 * `label` may shrink so that a long name is cut to one line instead of pushing the bin out of the
 * row.
 */
const styles = StyleSheet.create({
  row: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: spacing.snug,
    minHeight: 56,
    paddingLeft: spacing.snug,
    borderWidth: 1,
    borderRadius: corners.card,
  },
  // Without room beside the name, the amount stands below it.
  texts: {
    flex: 1,
    flexDirection: 'row',
    flexWrap: 'wrap',
    justifyContent: 'space-between',
    alignItems: 'center',
  },
  label: { flexShrink: 1 },
  tip: { flexDirection: 'row', alignItems: 'center', gap: spacing.xs },
  amounts: { alignItems: 'flex-end' },
});
