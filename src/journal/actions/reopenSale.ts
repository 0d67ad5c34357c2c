import { abandonnerPanier } from '../../cart/operation/abandonnerPanier';
import { whyNotEmpty } from '../../cart/paiements/hasUnstoredMoney';
import { TextError } from '../../i18n/TextError';
import { loadLines } from '../../tickets/orders/openOrder';
import { restoreRemiseGlobale } from '../../tickets/orders/remiseGlobaleDuTicket';
import type { LigneLue } from '../../tickets/readTicket';
import { TicketService } from '../../tickets/TicketService';
import { readSale } from './readSale';

/** Why such a sale is cancelled, as it is stored. */
export const REOPENED = 'Ticket rouvert pour modification';

/**
 * Puts what was sold back into the cart as it was sold, whose former content goes, and cancels the sale. Its table and
 * its payments stay with it. Answers the lines that are missing in the cart: their articles were deleted. When the sale
 * can't be cancelled the cart is left empty: nobody must pay it twice.
 */
export async function reopenSale(id: string): Promise<readonly LigneLue[]> {
  const sale = readSale(id, { annule: false });
  const why = whyNotEmpty();
  if (why) throw new TextError(why);
  abandonnerPanier();
  const lines = sale.lignes.map(({ prixTotal }) => ({ total: prixTotal }));
  loadLines(sale, restoreRemiseGlobale(sale, lines));
  if (await TicketService.cancelTicket(id, REOPENED)) return sale.lignes.filter(({ article }) => !article);
  abandonnerPanier();
  throw new Error("Échec de l'annulation du ticket");
}
