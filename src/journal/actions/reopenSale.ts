import { abandonnerPanier } from '../../cart/operation/abandonnerPanier';
import { ticketActions } from '../../cart/ticketActions';
import { ticketStore } from '../../cart/ticketStore';
import { RealmService } from '../../data/RealmService';
import { copyForCart } from '../../tickets/copies/cartCopies';
import { ligneEnPanier } from '../../tickets/orders/ligneEnPanier';
import type { LigneLue } from '../../tickets/readTicket';
import { TicketService } from '../../tickets/TicketService';
import { readSale } from './readSale';

/** Sells the line again as a new one, at today's price. False when that can't be. */
function sellAgain(ligne: LigneLue): boolean {
  if (!ligne.article || ligne.quantite <= 0) return ligne.quantite === 0;
  const { article, quantity, remise, total, tauxTva } = ligneEnPanier(ligne);
  // What was given away stays free.
  const remiseDirecte = remise > 0 && total === 0 ? Number.POSITIVE_INFINITY : remise;
  return ticketActions.addItem(article, quantity, null, { tauxTva, remiseDirecte });
}

/**
 * Puts what was sold back into the cart, whose former content goes, and cancels the sale. Answers the lines that are
 * missing in the cart. When the sale can't be cancelled the cart is left empty: nobody must pay it twice.
 */
export async function reopenSale(id: string): Promise<readonly LigneLue[]> {
  const { lignes } = readSale(id, { annule: false });
  abandonnerPanier();
  const missing = lignes.filter((ligne) => !sellAgain(ligne));
  // The kitchen has made these dishes.
  const copies = copyForCart(RealmService.getReadable(), id);
  ticketStore.dispatch({ type: 'SET_COPIES', payload: { copies } });
  if (await TicketService.cancelTicket(id, 'Ticket rouvert pour modification')) return missing;
  abandonnerPanier();
  throw new Error("Échec de l'annulation du ticket");
}
