import type { LigneAImprimer } from './TicketAImprimer';

const LETTERS = 'ABCDEFGH';

type Taxed = Pick<LigneAImprimer, 'tauxTVA' | 'sousArticles'>;

/** The letter by which a receipt refers to each VAT rate; a ninth rate and those after it are written out. */
export function createTvaCodeMap(lignes: readonly Taxed[]): ReadonlyMap<number, string> {
  const rates = new Set<number>();
  for (const { tauxTVA, sousArticles } of lignes) {
    if (tauxTVA != null) rates.add(tauxTVA);
    for (const option of sousArticles ?? [])
      if (option.montantTTC && option.tauxTVA != null) rates.add(option.tauxTVA);
  }
  return new Map(
    [...rates].sort((a, b) => a - b).map((taux, at) => [taux, `(${LETTERS[at] ?? `${taux}%`})`]),
  );
}
