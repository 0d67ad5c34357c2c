/*
 * Offers what can be done with one stored sale and shows the step that the chosen action has
 * reached. The state lives in useSaleActions; this component draws one thing at a time from it, by
 * a fixed precedence: a refund in progress, a message, the question for a reason, the choice of a
 * payment mode, and last the list of actions. What the list offers depends on whether the sale is
 * cancelled and on the operator's permissions.
 */
import { StyleSheet, View } from 'react-native';
import { useTranslation } from '../../i18n/useTranslation';
import { PermissionView } from '../../operators/guards/PermissionView';
import { useCurrentOperator } from '../../operators/useCurrentOperator';
import { TpeStatusModal } from '../../payment/dialog/TpeStatusModal';
import { Dialog } from '../../ui/Dialog';
import { spacing } from '../../ui/theme/spacing';
import type { PreviewTicket } from '../preview/PreviewTicket';
import { TpeRefundService } from '../refund/TpeRefundService';
import { CancelTicketModal } from './CancelTicketModal';
import { ChangePaymentModeModal } from './ChangePaymentModeModal';
import { TicketActionSurfaceButton } from './TicketActionSurfaceButton';
import { useSaleActions } from './useSaleActions';

type Props = {
  ticket: PreviewTicket;
  /**
   * Closes the list, and is handed to useSaleActions as well.
   */
  onClose: () => void;
  /** The sale is back in the cart, and this dialog closed. */
  onReopenTicket?: () => void;
};

/**
 * One copy with some text in it is enough, on any payment of the sale; a receipt of nothing but
 * spaces counts as none.
 */
const hasCardReceipt = ({ paiements }: PreviewTicket) =>
  paiements.some(({ recusCB }) =>
    recusCB.some(({ receiptClient, receiptMerchant }) => receiptClient?.trim() || receiptMerchant?.trim()),
  );

/** Everything that can be done with a stored sale. */
export function TicketActionsModal({ ticket, onClose, onReopenTicket }: Props) {
  const { t } = useTranslation();
  const userId = useCurrentOperator()?.id;
  // Called ahead of the early returns, as hooks must be. Since the state hangs on this component
  // and not on the dialogs, it outlives the change from one dialog to the next.
  const actions = useSaleActions(ticket, { onClose, onReopenTicket });
  const { shown, refund, isRunning, messageDialog } = actions;

  // Comes first, so that the status of the terminal is shown whatever step is set, with cancelling
  // disabled. The amount is kept in cents: 1980 is shown as 19.8.
  if (refund)
    return (
      <TpeStatusModal
        visible
        isRefund
        statusMessage={refund.status}
        amount={refund.amountCents / 100}
        cancelDisabled
      />
    );
  // Takes the place of the other dialogs instead of lying over them; once it is gone, the step in
  // shown decides again.
  if (messageDialog) return messageDialog;
  // The refundable amount comes in cents and the dialog takes units, so 1980 becomes 19.8. With 0
  // it leaves out its notice about the card.
  if (shown === 'reason')
    return (
      <CancelTicketModal
        ticketNumero={ticket.numero}
        cardRefund={TpeRefundService.getRefundableAmountCents(ticket) / 100}
        onClose={actions.back}
        onConfirm={actions.cancel}
      />
    );
  if (shown === 'payment')
    return (
      <ChangePaymentModeModal ticket={ticket} onClose={actions.back} onSuccess={actions.paymentChanged} />
    );
  // One name gives both texts, so each name needs a translation of its own and one ending in
  // "Subtitle". isRunning disables all the actions together, so that no second one is started from
  // here while one is at work.
  const texts = (
    name: 'reprint' | 'printMerchantReceipt' | 'reopen' | 'editPayment' | 'cancel' | 'reactivate',
  ) => ({
    title: t(`modals.ticketActions.buttons.${name}`),
    subtitle: t(`modals.ticketActions.buttons.${name}Subtitle`),
    disabled: isRunning,
  });
  return (
    <Dialog
      visible
      onClose={onClose}
      width={450}
      share={0.85}
      title={t('modals.ticketActions.title', { numero: ticket.numero })}
    >
      <View style={styles.actions}>
        <TicketActionSurfaceButton {...texts('reprint')} icon="print-outline" onPress={actions.reprint} />
        {hasCardReceipt(ticket) ? (
          <TicketActionSurfaceButton
            {...texts('printMerchantReceipt')}
            icon="receipt-outline"
            onPress={actions.printMerchantReceipt}
          />
        ) : null}
        {ticket.annule ? (
          <PermissionView requiredPermission="VENTE_ANNULER" userId={userId}>
            <TicketActionSurfaceButton
              {...texts('reactivate')}
              icon="refresh-outline"
              tone="success"
              onPress={actions.askReactivation}
            />
          </PermissionView>
        ) : (
          <>
            <PermissionView requiredPermission="VENTE_MODIFIER" userId={userId}>
              <TicketActionSurfaceButton
                {...texts('reopen')}
                icon="create-outline"
                tone="warning"
                onPress={actions.askReopening}
              />
            </PermissionView>
            <TicketActionSurfaceButton
              {...texts('editPayment')}
              icon="card-outline"
              onPress={actions.choosePaymentMode}
            />
            <PermissionView requiredPermission="VENTE_ANNULER" userId={userId}>
              <TicketActionSurfaceButton
                {...texts('cancel')}
                icon="close-circle-outline"
                tone="error"
                onPress={actions.chooseReason}
              />
            </PermissionView>
          </>
        )}
      </View>
    </Dialog>
  );
}

const styles = StyleSheet.create({ actions: { gap: spacing.snug } });
