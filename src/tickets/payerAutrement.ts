import { exactAmount } from '../data/money/roundToStep';
import { modeTypeOf } from '../data/payment_modes/MODE_TYPES';
import type { PaiementTicket } from '../data/records';

type Paiement = Pick<
  PaiementTicket,
  'id' | 'montant' | 'typePaiement' | 'modePaiementId' | 'typeMode' | 'sessionCaisseId'
>;

const isCash = (type: string | undefined) => modeTypeOf(type)?.money === 'cash';

/**
 * The amounts of a sale's payments once one of them was made in another mode, those that change. Change is given from
 * cash, and not from what another session had counted: what none is left for was never given, and the moved payment was
 * that much smaller.
 */
export function payerAutrement(
  paiements: readonly Paiement[],
  moved: Paiement,
  newType: string,
  typeOf: (paiement: Paiement) => string | undefined,
): Map<string, number> {
  const amounts = new Map<string, number>();
  if (moved.typePaiement === 'pourboire' || isCash(newType)) return amounts;
  const rendus = paiements.filter(
    (paiement) =>
      paiement.typePaiement === 'retour' &&
      paiement.montant < 0 &&
      (!paiement.modePaiementId || isCash(typeOf(paiement))),
  );
  const especes = paiements.filter(
    (paiement) =>
      paiement.id !== moved.id &&
      paiement.montant > 0 &&
      paiement.typePaiement !== 'pourboire' &&
      isCash(typeOf(paiement)) &&
      rendus.some(({ sessionCaisseId }) => sessionCaisseId === paiement.sessionCaisseId),
  );
  const sum = (some: readonly Paiement[]) => some.reduce((total, { montant }) => total + montant, 0);
  let tooMuch = Math.min(moved.montant, exactAmount(-sum(rendus) - sum(especes)));
  if (tooMuch <= 0) return amounts;
  amounts.set(moved.id, exactAmount(moved.montant - tooMuch));
  for (const { id, montant } of rendus) {
    const part = Math.min(tooMuch, -montant);
    amounts.set(id, exactAmount(montant + part));
    tooMuch = exactAmount(tooMuch - part);
  }
  return amounts;
}
