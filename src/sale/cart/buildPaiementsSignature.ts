/*
 * Reduces payments to a comparable JSON text of method and amount, sorted by both. A missing list
 * gives the same text as an empty one.
 */
import { numberText } from './numberText';
import { textInOrder } from './textInOrder';

export type PaiementSigne = {
  readonly modePaiement?: string | { readonly id: string } | null;
  readonly montant?: number | null;
};

/** Equal for the same payments in any order. */
export function buildPaiementsSignature(paiements: readonly PaiementSigne[] | null | undefined): string {
  // A method may come as an id or an object: "x" and `{ id: "x" }` sign alike. Null is an "object"
  // too, hence the `?.`.
  const records = (paiements ?? []).map(({ modePaiement, montant }) => ({
    modePaiementId: (typeof modePaiement === 'object' ? modePaiement?.id : modePaiement) ?? null,
    montant: numberText(montant),
  }));
  return JSON.stringify(
    textInOrder(records, ({ modePaiementId, montant }) => `${modePaiementId}_${montant}`),
  );
}
