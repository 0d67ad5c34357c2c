import type { RemiseGlobale } from '../../cart/CartTotals';
import type { Ticket } from '../../data/records';

/** The discount on the whole order, as it was stored with it. */
export function remiseGlobaleDuTicket({
  remiseType,
  remiseValeur,
  remiseLibelle,
}: Pick<Ticket, 'remiseType' | 'remiseValeur' | 'remiseLibelle'>): RemiseGlobale | null {
  if (!remiseType || !remiseValeur) return null;
  return { type: remiseType, valeur: remiseValeur, libelle: remiseLibelle || 'Remise' };
}
