/*
 * Keeps the text of a quantity while it is typed, as pure steps from one entry to the next. A
 * proposal is replaced by the first digit; after that digits are appended, up to the maximum.
 */
import { formatQuantite } from '../../data/formatQuantite';
import { TOUCHE_EFFACER, TOUCHE_RETOUR, type Touche } from '../../ui/keypad/touches';

export type QuantityEntry = {
  readonly texte: string;
  /** The next digit takes the place of the text, which was only proposed. */
  readonly remplace: boolean;
};

export const QUANTITE_MAX = 99;

export function proposeQuantity(quantity?: number): QuantityEntry {
  return { texte: formatQuantite(quantity || 1), remplace: true };
}

export function quantityAfterKey(entry: QuantityEntry, touche: Touche): QuantityEntry {
  if (touche === TOUCHE_EFFACER) return proposeQuantity();
  if (touche === TOUCHE_RETOUR) {
    const texte = entry.texte.slice(0, -1);
    // Never leaves the text empty: deleting the last digit brings back a proposed 1.
    return texte ? { texte, remplace: false } : proposeQuantity();
  }
  // Any other key that isn't a digit, such as the decimal point, changes nothing.
  if (typeof touche !== 'number') return entry;
  const texte = entry.remplace ? String(touche) : `${entry.texte}${touche}`;
  return {
    texte: Number.parseInt(texte, 10) > QUANTITE_MAX ? String(QUANTITE_MAX) : texte,
    remplace: false,
  };
}
