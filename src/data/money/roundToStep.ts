/** The one rounding rule for money. A value halfway between two steps goes up, also below zero. */
export function roundToStep(valeur: number, pas: number): number {
  const stepsPerUnit = Math.round(1 / (pas > 0 ? pas : 0.01));
  return Math.round(valeur * stepsPerUnit) / stepsPerUnit;
}
