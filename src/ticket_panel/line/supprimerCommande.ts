import { cartOperation } from '../../cart/operation/cartOperation';
import { retirerDuPanier } from '../../cart/operation/retirerDuPanier';
import { hasMoney } from '../../cart/paiements/hasUnstoredMoney';
import { ticketStore } from '../../cart/ticketStore';
import { answerOr } from '../../data/answerOr';
import { deleteOrders } from '../../payment/moves/deleteOrders';
import { followOrders } from '../../payment/moves/followOrders';

/**
 * Deletes the stored order that the cart edits, with those that it has taken over, and empties the cart. False when
 * that can't be, as with money that wasn't given back: the cart stays. Undefined while something else happens to it, and
 * when another register has changed its dishes.
 */
export function supprimerCommande(): Promise<boolean | undefined> {
  return cartOperation.run(() =>
    answerOr<boolean | undefined>(false, 'Erreur lors de la suppression de la commande:', async () => {
      const { items } = ticketStore.getSnapshot();
      // What was taken out of the cart is given back with the order; another register may have taken more.
      await followOrders();
      if (hasMoney()) return false;
      const cart = ticketStore.getSnapshot();
      // Sold there, or ordered: the operator was asked about something else.
      if (cart.items !== items) return undefined;
      const ids = [...cart.absorbedTicketIds, cart.currentPendingTicketId].filter((id) => id !== null);
      if (!(await deleteOrders(ids))) return false;
      retirerDuPanier(cart);
      return true;
    }),
  );
}
