const VAT_NUMBERS = [
  /^[A-Z]{2,3}-[0-9.]+$/,
  /^CHE-\d{3}\.\d{3}\.\d{3} (TVA|MWST|IVA|VAT)$/,
  // French: a key of two signs, and the nine digits of the business.
  /^FR ?[0-9A-Z]{2} ?\d{3} ?\d{3} ?\d{3}$/,
];

const RULES = new Map<string, (valeur: string) => boolean>([
  ['nom_entreprise', (valeur) => valeur.trim() !== ''],
  ['code_caisse', (valeur) => /^[0-9]+$/.test(valeur.trim()) && Number.isSafeInteger(Number(valeur))],
  ['email_entreprise', (valeur) => valeur === '' || /^[^\s@]+@[^\s@]+\.[^\s@]+$/.test(valeur)],
  ['telephone_entreprise', (valeur) => /^[0-9\s\-+().]*$/.test(valeur)],
  ['pays', (valeur) => valeur.trim().length === 2],
  ['numero_tva', (valeur) => valeur === '' || VAT_NUMBERS.some((form) => form.test(valeur.trim()))],
]);

/** Whether an operator may give this value to a setting. */
export function isValidSetting(cle: string, valeur: string | null | undefined): boolean {
  return RULES.get(cle)?.(valeur ?? '') ?? true;
}
