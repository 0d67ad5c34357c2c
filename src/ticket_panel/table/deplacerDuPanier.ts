import type { CartItem } from '../../cart/CartItem';
import { cartOperation } from '../../cart/operation/cartOperation';
import { hasDoubtfulPayment } from '../../cart/paiements/hasUnstoredMoney';
import { ticketStore } from '../../cart/ticketStore';
import { errorText } from '../../data/errorText';
import { i18n } from '../../i18n/i18n';
import { followOrders } from '../../payment/moves/followOrders';
import { saveChangedCart } from '../../payment/moves/saveChangedCart';
import { slipsEnded } from '../../payment/moves/slipsEnded';
import { TicketLoadingService } from '../../payment/TicketLoadingService';
import { DeviceDateError } from '../../tickets/DeviceDateError';
import { aucuneCommande, findMatchingLine, LIGNE_INTROUVABLE } from '../../tickets/orders/findMatchingLine';

type Refus = { readonly success: false; readonly error: string; readonly requiresMergeConfirmation?: false };

const refuse = (error: string): Refus => ({ success: false, error });

type Deplacement = {
  /** The table of the open cart. */
  readonly source: string;
  readonly destination: string;
  /** The line that moves; without it, everything does. */
  readonly item?: CartItem;
  /** False once the operator has given up. */
  readonly isWanted: () => boolean;
};

const orderInCart = () => ticketStore.getSnapshot().currentPendingTicketId;

/**
 * Stores what the cart holds beyond its order. Without an order, or without the `item` in it, nothing is stored. Undefined
 * for an order that has ended elsewhere: the operator knows why.
 */
async function prepare({ source, item }: Deplacement): Promise<Refus | null | undefined> {
  if (hasDoubtfulPayment()) return refuse(i18n.t('ticket.toast.cartHasDoubt'));
  try {
    const before = orderInCart();
    await followOrders();
    if (before && !orderInCart()) return undefined;
    const order = TicketLoadingService.findPendingTicketById(orderInCart());
    if (!order) return refuse(aucuneCommande(source));
    if (item && !findMatchingLine(order, item, 0)) return refuse(LIGNE_INTROUVABLE);
    await saveChangedCart();
    return null;
  } catch (error) {
    console.error("Le panier n'a pas pu être enregistré avant le transfert:", error);
    if (error instanceof DeviceDateError) return refuse(i18n.t('ticket.dialogs.wrongDate.message'));
    return refuse(errorText(error, i18n.t('services.ticketAction.saveError')));
  }
}

/**
 * Moves something of the cart's stored order to another table, once the order holds all that is in the cart and the
 * kitchen has its slips. Undefined while something else happens to the cart, and when the operator has given up.
 */
export async function deplacerDuPanier<R>(
  deplacement: Deplacement,
  move: () => Promise<R>,
): Promise<R | Refus | undefined> {
  const { source, destination, isWanted } = deplacement;
  const refus = await cartOperation.run(() => prepare(deplacement));
  if (refus !== null) return refus;
  // Whatever the kitchen's printer does, the register can sell meanwhile.
  await slipsEnded(source, destination);
  return isWanted() ? cartOperation.run(move) : undefined;
}
