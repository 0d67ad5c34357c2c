import type { RemiseGlobale } from '../../cart/CartTotals';
import type { Ticket } from '../../data/records';
import { remiseGlobaleDuTicket } from '../../tickets/orders/remiseGlobaleDuTicket';

type Order = Pick<Ticket, 'remise' | 'remiseType' | 'remiseValeur' | 'remiseLibelle'> & {
  readonly lignes: readonly { readonly remise: number | null }[];
};

/**
 * The discount that an order still grants. Of older ones only the sum is known, with that of their lines in it; a line
 * sold above its price has none.
 */
export function remiseDuReste(order: Order): RemiseGlobale | null {
  if (order.remiseType) return remiseGlobaleDuTicket(order);
  const ofLines = order.lignes.reduce((sum, { remise }) => sum + Math.max(0, remise ?? 0), 0);
  const valeur = (order.remise ?? 0) - ofLines;
  return valeur > 0.005 ? { type: 'montant', valeur, libelle: order.remiseLibelle || 'Remise' } : null;
}
