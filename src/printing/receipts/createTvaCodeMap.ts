/*
 * Gives the VAT rates found on lines and their options a letter in brackets, so that "B" is
 * printed as "(B)".
 */
import { lettresTva } from '../../cart/vat/lettresTva';
import type { LigneAImprimer } from './TicketAImprimer';

type Taxed = Pick<LigneAImprimer, 'tauxTVA' | 'sousArticles'>;

/** The letter by which a receipt refers to each VAT rate. */
export function createTvaCodeMap(lignes: readonly Taxed[]): ReadonlyMap<number, string> {
  // An option without an amount adds no rate, or the receipt would explain a letter that stands on
  // none of its rows.
  const rates = lignes.flatMap(({ tauxTVA, sousArticles }) => [
    tauxTVA,
    ...(sousArticles ?? []).map((option) => (option.montantTTC ? option.tauxTVA : null)),
  ]);
  const letters = lettresTva(rates.filter((taux) => taux != null));
  return new Map([...letters].map(([taux, letter]) => [taux, `(${letter})`]));
}
