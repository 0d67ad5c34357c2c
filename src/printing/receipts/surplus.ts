import { exactAmount } from '../../data/money/roundToStep';
import type { TicketAImprimer } from './TicketAImprimer';

/** Change that wasn't stored as a payment of its own. */
export function surplus({ paiements, totalTTC }: TicketAImprimer): number {
  const paid = paiements
    .filter(({ typePaiement }) => typePaiement !== 'pourboire')
    .reduce((sum, { montant }) => sum + (montant ?? 0), 0);
  return exactAmount(paid - totalTTC);
}
