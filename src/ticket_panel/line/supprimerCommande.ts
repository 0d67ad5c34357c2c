import { cartOperation } from '../../cart/operation/cartOperation';
import { retirerDuPanier } from '../../cart/operation/retirerDuPanier';
import { ticketStore } from '../../cart/ticketStore';
import { answerOr } from '../../data/answerOr';
import { deleteOrders } from '../../payment/moves/deleteOrders';
import { saveChangedCart } from '../../payment/moves/saveChangedCart';
import { readTicket } from '../../tickets/readTicket';
import { aDesPaiements } from './aDesPaiements';

function commandesDuPanier(): string[] {
  const { absorbedTicketIds, currentPendingTicketId } = ticketStore.getSnapshot();
  return [...absorbedTicketIds, currentPendingTicketId].filter((id) => id !== null);
}

/**
 * Deletes the stored order that the cart edits, with those that it has taken over, and empties the cart. False when
 * that can't be, as with money that wasn't given back: the cart stays. Undefined while something else happens to it.
 */
export function supprimerCommande(): Promise<boolean | undefined> {
  return cartOperation.run(() =>
    answerOr(false, 'Erreur lors de la suppression de la commande:', async () => {
      if (aDesPaiements()) return false;
      // What was given back has left the drawer once the order is stored without it; another register may have taken more.
      if (commandesDuPanier().some((id) => readTicket(id)?.paiements.length)) await saveChangedCart();
      if (aDesPaiements()) return false;
      const cart = ticketStore.getSnapshot();
      if (!(await deleteOrders(commandesDuPanier(), cart.tableNumber))) return false;
      retirerDuPanier(cart);
      return true;
    }),
  );
}
