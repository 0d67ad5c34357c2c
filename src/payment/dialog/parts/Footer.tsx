/*
 * Draws the bottom bar of the payment: the total, what is left, the change, and the buttons passed
 * as children. The amounts come ready from the payment state, where a refund is negative; here
 * they lose their sign and the label says which way the money goes. The emphasis moves from the
 * total to the rest once something has been paid and more is due.
 */
import type { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';
import type { PaiementState } from '../../../cart/paiements/paiementReducer';
import { formatMontant } from '../../../data/money/formatMontant';
import { useTranslation } from '../../../i18n/useTranslation';
import { Text } from '../../../ui/Text';
import { spacing } from '../../../ui/theme/spacing';
import { typography } from '../../../ui/theme/typography';
import { useTheme } from '../../../ui/theme/useTheme';
import { useWindow } from '../../../ui/useWindow';

type Props = {
  paiements: Pick<PaiementState, 'montantTotal' | 'montantRestant' | 'renduMonnaie' | 'paiements'>;
  /** The total in the currency that the guest pays in. */
  totalEtranger: string | undefined;
  /** The buttons. */
  children: ReactNode;
};

/** What is due, what is left of it, and the way on. */
export function Footer({ paiements, totalEtranger, children }: Props) {
  const { colors } = useTheme();
  const { t } = useTranslation();
  const { isWide } = useWindow();
  const { montantTotal, montantRestant, renduMonnaie } = paiements;
  const isRefund = montantTotal < 0;
  const hasPaid = paiements.paiements.length > 0;
  // A refund shows no rest until a first part is given back: -50 in total gives 0 at first, then
  // 30 when -30 remains. A sale passes its rest on as it is, and 0 or less hides that block.
  const reste = isRefund ? (hasPaid ? Math.abs(montantRestant) : 0) : montantRestant;
  // On a sale of 50 with nothing paid, this is false and the total is the large amount. After a
  // payment of 20 it is true: the remaining 30 becomes large and red, and the total small.
  const owesRest = hasPaid && reste > 0;
  // `isDue` picks the large text, on wide windows only; narrow ones use one size for every amount.
  // Passing undefined as the colour gives the default text colour, which the call for the rest
  // relies on.
  const amount = (label: string, montant: number, isDue = false, color = colors.text) => (
    <View>
      <Text variant="hint" color={colors.textSecondary}>
        {label}
      </Text>
      <View style={isWide && [styles.amount, !isDue && styles.smaller]}>
        <Text variant={isDue && isWide ? 'due' : 'total'} color={color}>
          {formatMontant(montant, { position: 'prefixe' })}
        </Text>
      </View>
    </View>
  );
  return (
    <View
      style={[
        styles.footer,
        isWide && styles.wide,
        { backgroundColor: colors.surface, borderColor: colors.borderLight },
      ]}
    >
      <View style={styles.amounts}>
        <View>
          {amount(
            t(`modals.encaissement.footer.${isRefund ? 'totalToRefund' : 'totalToPay'}`),
            Math.abs(montantTotal),
            !owesRest,
          )}
          {totalEtranger ? <Text variant="hint">{`= ${totalEtranger}`}</Text> : null}
        </View>
        {reste > 0
          ? amount(
              t(`modals.encaissement.footer.${isRefund ? 'remainingToRefund' : 'remainingToPay'}`),
              reste,
              owesRest,
              owesRest ? colors.error : undefined,
            )
          : null}
        {!isRefund && renduMonnaie > 0
          ? amount(t('modals.encaissement.footer.change'), renduMonnaie, false, colors.success)
          : null}
      </View>
      <View style={[styles.buttons, isWide && styles.buttonsBeside]}>{children}</View>
    </View>
  );
}

/**
 * On a wide window the buttons stand beside the amounts and take the free width; otherwise they
 * lie below and may wrap.
 */
const styles = StyleSheet.create({
  footer: { gap: spacing.snug, padding: spacing.md, borderTopWidth: 1 },
  wide: {
    flexDirection: 'row',
    flexWrap: 'wrap',
    alignItems: 'center',
    justifyContent: 'space-between',
    gap: spacing.lg,
    paddingVertical: spacing.sm,
  },
  amounts: { flexDirection: 'row', flexWrap: 'wrap', columnGap: spacing.xl },
  /** All stand on one line, the large one and the others. */
  amount: { height: typography.due.lineHeight, justifyContent: 'flex-end' },
  smaller: { paddingBottom: spacing.xs },
  buttons: { flexDirection: 'row', flexWrap: 'wrap', gap: spacing.snug },
  buttonsBeside: { flexWrap: 'nowrap', flexGrow: 1, flexShrink: 1, justifyContent: 'flex-end' },
});
