/** The nearest whole number; a half goes away from zero. */
export function entier(value: number): string {
  return String(Math.sign(value) * Math.round(Math.abs(value)) + 0);
}
