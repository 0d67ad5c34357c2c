/*
 * Turns the discount fields of a stored ticket back into a discount that a cart can apply. A
 * stored type and value win; without them restoreRemiseGlobale works back from the bare amount and
 * the sum of the items, first to an active discount of the store, then to a whole percentage, and
 * last to the amount itself.
 */
import type { CartItem } from '../../cart/CartItem';
import type { RemiseGlobale } from '../../cart/CartTotals';
import { arrondiDevise } from '../../data/money/getDeviseActive';
import { RealmService } from '../../data/RealmService';
import type { Remise, Ticket } from '../../data/records';

/** The discount on the whole order, as it was stored with it. */
export function remiseGlobaleDuTicket({
  remiseType,
  remiseValeur,
  remiseLibelle,
}: Pick<Ticket, 'remiseType' | 'remiseValeur' | 'remiseLibelle'>): RemiseGlobale | null {
  if (!remiseType || !remiseValeur) return null;
  return { type: remiseType, valeur: remiseValeur, libelle: remiseLibelle || 'Remise' };
}

function montantDe({ type, valeur }: Remise, total: number): number {
  if (type === 'pourcentage') return (total * valeur) / 100;
  return type === 'montant' ? valeur : 0;
}

/** The discount on the whole order. Of some orders only its amount is known: the discount is what explains it. */
export function restoreRemiseGlobale(
  ticket: Pick<Ticket, 'remise' | 'remiseType' | 'remiseValeur' | 'remiseLibelle'>,
  items: readonly Pick<CartItem, 'total'>[],
): RemiseGlobale | null {
  const stored = remiseGlobaleDuTicket(ticket);
  const remise = ticket.remise ?? 0;
  const total = items.reduce((sum, item) => sum + item.total, 0);
  if (stored || remise <= 0 || total <= 0) return stored;

  // Several may explain the same amount, as 10 % and a fixed 5 both do on 50: the one with the
  // highest ordre wins.
  const known = RealmService.getReadable()
    .all('Remise')
    .where({ actif: true })
    .sortBy('ordre', 'descending')
    .toArray()
    .find((candidate) => Math.abs(montantDe(candidate, total) - remise) < 0.01);
  if (known) return { type: known.type, valeur: known.valeur, libelle: known.libelle };

  const pourcentage = (remise / total) * 100;
  const entier = Math.round(pourcentage);
  // With rounding to cents, 3.01 on 30 is 10.03 %, close to 10, but leaves 26.99 instead of 27.00,
  // so it stays an amount.
  const isSame = arrondiDevise(total - (total * entier) / 100) === arrondiDevise(total - remise);
  return Math.abs(pourcentage - entier) < 0.1 && isSame
    ? { type: 'pourcentage', valeur: entier, libelle: 'Remise manuelle' }
    : { type: 'montant', valeur: remise, libelle: 'Remise manuelle' };
}
