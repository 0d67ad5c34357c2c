import { exactAmount } from '../data/money/roundToStep';

/** A count without the noise that a sum of fractions carries: "0.3" and not "0.30000000000000004". */
export function nombre(count: number): string {
  return String(exactAmount(count));
}
