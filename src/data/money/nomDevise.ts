const NOMS = new Map([
  ['CHF', { libelle: 'Franc Suisse', symbole: 'CHF' }],
  ['EUR', { libelle: 'Euro', symbole: '€' }],
  ['USD', { libelle: 'Dollar américain', symbole: '$' }],
  ['GBP', { libelle: 'Livre sterling', symbole: '£' }],
]);

/** Name and symbol of a currency of which only the code is known. */
export function nomDevise(code: string): { readonly libelle: string; readonly symbole: string } {
  return NOMS.get(code) ?? { libelle: code, symbole: code };
}
