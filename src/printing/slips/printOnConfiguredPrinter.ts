import type { Imprimante } from '../../data/records';
import { PrintRelayService } from '../PrintRelayService';

/** Fails when the printer didn't take it. What waits for a printer of another register is on its way. */
export async function printOnConfiguredPrinter(
  imprimante: Imprimante,
  content: string,
  contexte?: Readonly<Record<string, unknown>>,
): Promise<void> {
  const { libelle } = imprimante;
  const isTaken = await PrintRelayService.print(imprimante, content, {
    kind: 'production',
    copies: 1,
    contexte,
  });
  if (!isTaken && !(await PrintRelayService.isRelayed(imprimante)))
    throw new Error(`L'imprimante ${libelle} n'a pas pris le bon`);
}
