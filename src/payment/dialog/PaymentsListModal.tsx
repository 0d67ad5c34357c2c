/*
 * Puts `PaymentsList` in a dialog and closes that dialog once the last payment is taken out. The
 * dialog's own scrolling is off because the list scrolls its rows itself and keeps the total below
 * them in view.
 */
import { StyleSheet, View } from 'react-native';
import type { PaymentEntry } from '../../cart/paiements/PaymentEntry';
import { useTranslation } from '../../i18n/useTranslation';
import { Dialog } from '../../ui/Dialog';
import { spacing } from '../../ui/theme/spacing';
import { PaymentsList } from './PaymentsList';

type Props = {
  visible: boolean;
  onClose: () => void;
  paiements: readonly PaymentEntry[];
  onRemovePaiement: (index: number) => void;
};

/** The payments where there is no room beside the amount. */
export function PaymentsListModal({ visible, onClose, ...list }: Props) {
  const { t } = useTranslation();
  return (
    <Dialog
      visible={visible}
      onClose={onClose}
      title={t('modals.paymentsList.title')}
      share={0.9}
      scrolls={false}
    >
      <View style={styles.list}>
        <PaymentsList {...list} onEmpty={onClose} />
      </View>
    </Dialog>
  );
}

/**
 * `flexShrink` lets a long list give way to the dialog's height, so that its rows scroll;
 * `minHeight` keeps a short or empty one from collapsing.
 */
const styles = StyleSheet.create({
  list: { minHeight: 160, flexShrink: 1, paddingHorizontal: spacing.md, paddingBottom: spacing.md },
});
