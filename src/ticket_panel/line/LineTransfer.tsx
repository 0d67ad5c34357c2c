/*
 * Moves units of a cart line to the table that TransferDialogs hands over. The request itself is
 * made by `move`, which deplacerDuPanier receives as a callback together with what is to be moved.
 * When it succeeds, the cart is brought in line with what remains at the source, and the answer
 * goes back to the dialogs. The success message and onClose come last, from onTransferred.
 */
import type { CartItem } from '../../cart/CartItem';
import { abandonnerPanier } from '../../cart/operation/abandonnerPanier';
import { ticketStore } from '../../cart/ticketStore';
import { useTranslation } from '../../i18n/useTranslation';
import { TicketLoadingService } from '../../payment/TicketLoadingService';
import { useToast } from '../../ui/toasts/useToast';
import { deplacerDuPanier } from '../table/deplacerDuPanier';
import { TransferDialogs } from '../table/TransferDialogs';
import { useOrderOpening } from '../table/useOrderOpening';

type Props = {
  item: CartItem;
  /** How many units of it move. */
  quantity: number;
  /** The table that they leave. */
  source: string;
  onClose: () => void;
};

/** Moves units of a line to another table. The cart then shows what is left of its order. */
export function LineTransfer({ item, quantity, source, onClose }: Props) {
  const { t } = useTranslation();
  const { showSuccess } = useToast();
  const opening = useOrderOpening();

  async function move(destination: string, fusionner: boolean) {
    // Read before the wait, so the reload below names the order that was open when the move began.
    const { currentPendingTicketId: ticketId } = ticketStore.getSnapshot();
    const answer = await TicketLoadingService.transferPendingTicketItemToTable({
      sourceTableNumber: source,
      destinationTableNumber: destination,
      selectedItem: item,
      quantityToTransfer: quantity,
      mergeIfDestinationOccupied: fusionner,
    });
    // A refusal leaves the cart alone here; the dialogs get the answer either way.
    if (answer.success) {
      // With the source order deleted there is nothing to load again, so the cart is given up.
      if (answer.sourceTicketDeleted) abandonnerPanier();
      else TicketLoadingService.loadPendingTicketForTable(source, { ...opening, ticketId });
    }
    return answer;
  }

  return (
    <TransferDialogs
      source={source}
      onClose={onClose}
      failed={t('ticket.toast.transferFailed')}
      transfer={(destination, fusionner, isWanted) =>
        deplacerDuPanier({ source, destination, item, isWanted }, () => move(destination, fusionner))
      }
      onTransferred={(_, table) => {
        showSuccess(t('ticket.toast.transferSuccess', { table, quantity }));
        onClose();
      }}
    />
  );
}
