/** An amount as it comes from records, forms and files. */
export type Montant = number | string | null | undefined;

/** What isn't a number counts as 0. */
export function montantEnNombre(montant: Montant): number {
  return Number(montant) || 0;
}

/** Takes off what binary fractions add to a sum or product: 1.10 + 2.20 is 3.30, not 3.3000000000000003. */
export function exactAmount(montant: number): number {
  return Math.round(montant * 1e8) / 1e8;
}

/**
 * The one rounding rule for money. A value halfway between two steps goes up, also below zero, and also where binary
 * fractions leave a little less than the half: 33.245 is 33.25. Steps divide one evenly, as 0.05 does.
 */
export function roundToStep(valeur: number, pas: number): number {
  const stepsPerUnit = Math.round(1 / (pas > 0 ? pas : 0.01));
  return Math.round(exactAmount(valeur * stepsPerUnit)) / stepsPerUnit;
}

/** To the hundredth, whatever can be paid: for final sums only, their terms are never rounded. */
export const arrondiCentime = (montant: number): number => roundToStep(montant, 0.01);

/** The smallest amount that can be paid in a currency: Swiss cash has no coin below five centimes. */
export function pasPourDevise(code?: string | null): number {
  return code === 'CHF' ? 0.05 : 0.01;
}

export function arrondiPourDevise(montant: number, code?: string | null): number {
  return roundToStep(montant, pasPourDevise(code));
}

/** Whether an amount can be paid exactly in this currency. */
export function respectePasDevise(montant: Montant, code?: string | null): boolean {
  const nombre = montantEnNombre(montant);
  return Math.abs(arrondiPourDevise(nombre, code) - nombre) < 0.0001;
}
