import { paiementActions, paiementStore } from '../../cart/paiements/paiementStore';
import { nexiPayments } from '../../terminals/opi/nexiPayments';
import type { CardProgress } from './CardProgress';

/**
 * Asks the operator what nobody else knows of a payment, and records it if it was made. Null when there is no doubt, and
 * when the screen has gone before anybody could say so.
 */
export async function settleDoubt(screen: CardProgress): Promise<boolean | null> {
  const { aVerifier } = paiementStore.getSnapshot();
  const [payment] = aVerifier;
  const wasMade = payment ? await screen.askWhetherMade(payment.montant) : null;
  if (wasMade === null) return null;
  // A terminal that was away may know better once it is back.
  await nexiPayments.endDoubt(wasMade);
  paiementActions.setAVerifier([]);
  if (wasMade) for (const entry of aVerifier) paiementActions.addPaiement(entry);
  return wasMade;
}
