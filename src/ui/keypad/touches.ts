/** A digit is handed over as a number, everything else as the text on the key. */
export type Touche = number | string;

export const TOUCHE_EFFACER = 'C';
export const TOUCHE_RETOUR = '⌫';
export const TOUCHE_DECIMALE = '.';

const CHIFFRES: readonly (readonly Touche[])[] = [
  [7, 8, 9],
  [4, 5, 6],
  [1, 2, 3],
];

/** For whole numbers. */
export const RANGEES_ENTIER = [...CHIFFRES, [TOUCHE_EFFACER, 0, TOUCHE_RETOUR]];
/** For amounts that are corrected digit by digit. */
export const RANGEES_DECIMAL = [...CHIFFRES, [TOUCHE_DECIMALE, 0, TOUCHE_RETOUR]];
/** For prices, discounts and tables, which are typed anew after a mistake. */
export const RANGEES_SAISIE = [...CHIFFRES, [TOUCHE_DECIMALE, 0, TOUCHE_EFFACER]];

/** Amounts are shown with two decimals: a third one would count unseen. */
export const hasCents = (typed: string): boolean => /\.\d\d/.test(typed);
