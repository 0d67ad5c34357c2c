/*
 * Shows the payments taken so far with their sum, and takes one out after the operator confirms. A
 * press on a row's bin stores that payment in `asked`, which opens the confirmation; `remove` then
 * looks the payment up in the current list and hands its index to the caller. The list itself
 * belongs to the caller, so a row goes away when new `paiements` come in.
 */
import { useState } from 'react';
import { ScrollView, StyleSheet, View } from 'react-native';
import { estParCarte } from '../../cart/paiements/estParCarte';
import type { PaymentEntry } from '../../cart/paiements/PaymentEntry';
import { formatMontant } from '../../data/money/formatMontant';
import { exactAmount } from '../../data/money/roundToStep';
import { useTranslation } from '../../i18n/useTranslation';
import { ConfirmationDialog } from '../../ui/ConfirmationDialog';
import { EmptyState } from '../../ui/EmptyState';
import { Text } from '../../ui/Text';
import { spacing } from '../../ui/theme/spacing';
import { PaymentRow } from './parts/PaymentRow';

type Props = {
  paiements: readonly PaymentEntry[];
  /** Gets the place of the payment, once the operator has confirmed. A card isn't given its money back. */
  onRemovePaiement: (index: number) => void;
  /**
   * False lays the rows out in a plain View, for a caller whose own container already scrolls.
   */
  scrollable?: boolean;
  /** The last payment was taken out. */
  onEmpty?: () => void;
};

/** What was paid so far. */
export function PaymentsList({ paiements, onRemovePaiement, scrollable = true, onEmpty }: Props) {
  const { t } = useTranslation();
  // Holds the entry itself, not its index: an index could point at another payment if the list
  // changed while the dialog was open.
  const [asked, setAsked] = useState<PaymentEntry | null>(null);
  // Must stay below the hooks, since React needs the same hooks in the same order on every render.
  if (paiements.length === 0) {
    return <EmptyState icon="card-outline" title={t('modals.paymentsList.emptyState')} />;
  }

  function remove(): void {
    // Compares by reference, so of two payments with equal content the one that was pressed is
    // found. The caller must keep the entry objects; copies would give -1 and nothing would be
    // removed.
    const place = asked ? paiements.indexOf(asked) : -1;
    if (place < 0) return;
    onRemovePaiement(place);
    // `paiements` is still the list from before the removal, so a length of 1 means that it is now
    // empty.
    if (paiements.length === 1) onEmpty?.();
  }

  const rows = paiements.map((paiement, place) => (
    // Two payments may be alike, and nothing in a row outlives its place.
    // biome-ignore lint/suspicious/noArrayIndexKey: see above
    <PaymentRow key={place} paiement={paiement} onRemove={() => setAsked(paiement)} />
  ));
  return (
    <View style={scrollable && styles.fills}>
      {scrollable ? (
        <ScrollView style={styles.fills} contentContainerStyle={styles.rows}>
          {rows}
        </ScrollView>
      ) : (
        <View style={styles.rows}>{rows}</View>
      )}
      <View style={styles.total}>
        <Text variant="row">{t('modals.paymentsList.totalLabel')}</Text>
        <Text variant="amount">
          {formatMontant(exactAmount(paiements.reduce((sum, { montant }) => sum + montant, 0)), {
            position: 'prefixe',
          })}
        </Text>
      </View>
      <ConfirmationDialog
        visible={asked !== null}
        onClose={() => setAsked(null)}
        title={t('modals.paymentsList.removeDialog.title')}
        message={t(
          `modals.paymentsList.removeDialog.${asked && estParCarte(asked) ? 'messageCard' : 'message'}`,
        )}
        confirmText={t('modals.paymentsList.removeDialog.confirm')}
        confirmButtonStyle="destructive"
        onConfirm={remove}
      />
    </View>
  );
}

const styles = StyleSheet.create({
  fills: { flexShrink: 1, minHeight: 0 },
  rows: { gap: spacing.sm },
  total: {
    flexDirection: 'row',
    alignItems: 'center',
    justifyContent: 'space-between',
    gap: spacing.snug,
    paddingTop: spacing.snug,
  },
});
