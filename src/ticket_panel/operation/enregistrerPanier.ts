import type { Cart } from '../../cart/Cart';
import { retirerDuPanier } from '../../cart/operation/retirerDuPanier';
import { hasDoubtfulPayment } from '../../cart/paiements/hasUnstoredMoney';
import { paiementStore } from '../../cart/paiements/paiementStore';
import { ticketStore } from '../../cart/ticketStore';
import { errorText } from '../../data/errorText';
import { i18n } from '../../i18n/i18n';
import { followOrders } from '../../payment/moves/followOrders';
import { DeviceDateError } from '../../tickets/DeviceDateError';
import type { Toasts } from '../../ui/toasts/ToastContext';
import { TicketActionService } from '../TicketActionService';

type Options = {
  readonly tableManagementEnabled: boolean;
  readonly toast: Toasts;
  /** Asks for the table that is missing; nothing is stored then. */
  readonly onOpenTableModal?: () => void;
  /** The clock stands back: nothing is stored, and no toast says so. */
  readonly onDateError: () => void;
};

/** With table management, an order is for a table, unless it has waited without one already. */
export const needsTable = ({
  tableNumber,
  currentPendingTicketId,
}: Pick<Cart, 'tableNumber' | 'currentPendingTicketId'>): boolean =>
  tableNumber === null && currentPendingTicketId === null;

/**
 * Stores the open cart as an order that is paid later, on its table if it has one, and empties it. True once it is
 * stored; otherwise the cart is as it was. To be called inside a cart operation.
 */
export async function enregistrerPanier({
  tableManagementEnabled,
  toast,
  onOpenTableModal,
  onDateError,
}: Options): Promise<boolean> {
  if (hasDoubtfulPayment()) {
    toast.showError(i18n.t('ticket.toast.cartHasDoubt'));
    return false;
  }
  const { hasItems } = ticketStore.getSnapshot();
  try {
    await followOrders();
  } catch (error) {
    toast.showError(errorText(error, i18n.t('services.ticketAction.saveError')), i18n.t('common.error'));
    return false;
  }
  const cart = ticketStore.getSnapshot();
  // Its order has ended elsewhere, and has left the cart with what it held.
  if (hasItems && !cart.hasItems && !cart.currentPendingTicketId) return false;
  let isSaved = false;
  await TicketActionService.saveTicket({
    items: cart.items,
    total: cart.total,
    tax: cart.tax,
    subtotal: cart.subtotal,
    cartId: cart.cartId,
    currentPendingTicketId: cart.currentPendingTicketId,
    montantRemise: cart.montantRemise,
    remiseGlobale: cart.remiseGlobale,
    note: cart.note,
    // Change is given when the order is paid.
    paiements: paiementStore.getSnapshot().paiements,
    tableNumber: cart.tableNumber,
    tableManagementEnabled: tableManagementEnabled && needsTable(cart),
    callbacks: { toast, onOpenTableModal },
    onSuccess: () => {
      isSaved = true;
      retirerDuPanier(cart);
    },
    onError: (error) => {
      if (error instanceof DeviceDateError) onDateError();
    },
  });
  return isSaved;
}
