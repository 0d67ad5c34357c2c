/** The smallest amount that can be paid in a currency: Swiss cash has no coin below five centimes. */
export function pasPourDevise(code?: string | null): number {
  return code === 'CHF' ? 0.05 : 0.01;
}
