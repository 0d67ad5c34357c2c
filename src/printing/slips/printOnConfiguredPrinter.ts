import type { Imprimante } from '../../data/records';
import { PrintRelayService } from '../PrintRelayService';
import { plafonner } from '../plafonner';

/** Longer than any printer takes that still answers. */
const MOST_MS = 60_000;

/** Fails when the printer didn't take it. What waits for a printer of another register is on its way. */
export function printOnConfiguredPrinter(
  imprimante: Imprimante,
  content: string,
  contexte?: Readonly<Record<string, unknown>>,
): Promise<void> {
  const { libelle } = imprimante;
  return plafonner(async () => {
    const options = { kind: 'production', copies: 1, contexte } as const;
    const isTaken = await PrintRelayService.print(imprimante, content, options);
    if (!isTaken && !(await PrintRelayService.isRelayed(imprimante)))
      throw new Error(`L'imprimante ${libelle} n'a pas pris le bon`);
  }, MOST_MS);
}
