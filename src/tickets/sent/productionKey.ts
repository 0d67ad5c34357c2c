import { roundToStep } from '../../data/money/roundToStep';

type Option = {
  readonly id?: string | null;
  readonly libelle?: string | null;
  readonly quantite?: number | null;
};

/** What the kitchen makes alike, whatever its note, course or price. */
export type Production = {
  readonly articleId: string;
  /** In percent. */
  readonly tauxTva?: number | null;
  /** As chosen in the cart: those of a stored ticket are named by their label too, not by their id. */
  readonly options?: readonly Option[] | null;
};

/** The same order on every register, whichever language it speaks: they compare each other's keys. */
const { compare } = new Intl.Collator('fr');

/** The name under which a ticket records how much of a dish was sent, such as `a1_8.1_sous_FRITES_2|SAUCE_1`. */
export function productionKey({ articleId, tauxTva, options }: Production): string {
  const key = `${articleId}_${roundToStep(tauxTva ?? 0, 0.1).toFixed(1)}`;
  if (!options?.length) return key;
  const named = options
    .map(({ id, libelle, quantite }) => ({ name: id || libelle || '', quantite: quantite || 1 }))
    .sort((a, b) => compare(a.name, b.name));
  return `${key}_sous_${named.map(({ name, quantite }) => `${name}_${quantite}`).join('|')}`;
}
