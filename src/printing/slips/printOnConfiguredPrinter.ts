import type { Imprimante } from '../../data/records';
import { MultiCaisseSyncService } from '../../mesh/MultiCaisseSyncService';
import { PrintRelayService } from '../PrintRelayService';
import type { SlipContext } from './SlipContext';
import { slipQueue } from './slipQueue';

/**
 * Answers whether a copy has come out: else it waits for its printer, or for the register that has it. Fails when it
 * may be lost, which the operator is told.
 */
export async function printOnConfiguredPrinter(
  imprimante: Imprimante,
  content: string,
  contexte: SlipContext,
  copies = 1,
  job: { readonly jobId?: string; readonly onKept?: () => void } = {},
): Promise<boolean> {
  if (!(await PrintRelayService.isRelayed(imprimante)))
    return slipQueue.print(imprimante, content, contexte, copies, job);
  const { jobId, onKept } = job;
  const isOut = await PrintRelayService.print(imprimante, content, {
    kind: 'production',
    copies,
    contexte,
    jobId,
  });
  // Only then may the slip be forgotten elsewhere.
  await MultiCaisseSyncService.printRelay.kept();
  onKept?.();
  return isOut;
}
