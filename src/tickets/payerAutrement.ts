import { exactAmount } from '../data/money/roundToStep';
import { modeTypeOf } from '../data/payment_modes/MODE_TYPES';
import type { PaiementTicket } from '../data/records';

type Paiement = Pick<
  PaiementTicket,
  'id' | 'montant' | 'typePaiement' | 'modePaiementId' | 'sessionCaisseId'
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
  newModeId: string,
  typeOf: (modeId: string | null) => string | undefined,
): Map<string, number> {
  const amounts = new Map<string, number>();
  if (moved.typePaiement === 'pourboire' || isCash(typeOf(newModeId))) return amounts;
  const rendus = paiements.filter(
    ({ typePaiement, montant, modePaiementId }) =>
      typePaiement === 'retour' && montant < 0 && (!modePaiementId || isCash(typeOf(modePaiementId))),
  );
  const especes = paiements.filter(
    ({ id, typePaiement, montant, modePaiementId, sessionCaisseId }) =>
      id !== moved.id &&
      montant > 0 &&
      typePaiement !== 'pourboire' &&
      isCash(typeOf(modePaiementId)) &&
      rendus.some((rendu) => rendu.sessionCaisseId === sessionCaisseId),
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
