/*
 * Moves the whole stored order of `source` and reports the result. TransferDialogs asks for the
 * destination and calls `transfer`; deplacerDuPanier stores the cart and waits for the slips
 * before it runs the callback given here. The cart gives up its lines only after a successful
 * answer.
 */
import { retirerDuPanier } from '../../cart/operation/retirerDuPanier';
import { ticketStore } from '../../cart/ticketStore';
import { useTranslation } from '../../i18n/useTranslation';
import { TicketLoadingService } from '../../payment/TicketLoadingService';
import { mergeQuestion } from '../../tables/dialogs/mergeQuestion';
import { useToast } from '../../ui/toasts/useToast';
import { deplacerDuPanier } from './deplacerDuPanier';
import { TransferDialogs } from './TransferDialogs';

type Props = {
  /** The table that the guests leave. */
  source: string;
  /**
   * A successful move doesn't call this, so the owner has to take the dialog away in
   * `onTransferred`.
   */
  onClose: () => void;
  /** The order is on the other table, and the cart is empty. */
  onTransferred: () => void;
};

/** Moves the order of the open table to another table. */
export function TableTransfer({ source, onClose, onTransferred }: Props) {
  const { t } = useTranslation();
  const { showSuccess } = useToast();
  return (
    <TransferDialogs
      source={source}
      question={(destination) => mergeQuestion(destination, source)}
      onClose={onClose}
      failed={t('modals.cartActions.errors.transferFailed')}
      transfer={(destination, fusionner, isWanted) =>
        deplacerDuPanier({ source, destination, isWanted }, async () => {
          // Read after the wait for the slips, since the cart may have changed meanwhile, and
          // before the transfer starts, so that what is removed is what the cart held then.
          const cart = ticketStore.getSnapshot();
          const answer = await TicketLoadingService.transferPendingTicketToTable({
            sourceTableNumber: source,
            destinationTableNumber: destination,
            mergeIfDestinationOccupied: fusionner,
          });
          // A refusal or a request to confirm a merge leaves the cart alone, so the second try
          // with `fusionner` true still finds its order.
          if (answer.success) retirerDuPanier(cart);
          return answer;
        })
      }
      onTransferred={(answer, dest) => {
        const isMerged = 'merged' in answer && answer.merged;
        showSuccess(
          t(isMerged ? 'modals.cartActions.success.merged' : 'modals.cartActions.success.transferred', {
            source,
            dest,
          }),
        );
        onTransferred();
      }}
    />
  );
}
