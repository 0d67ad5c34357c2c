import type { Imprimante } from '../../data/records';
import { MultiCaisseSyncService } from '../../mesh/MultiCaisseSyncService';
import { PrintRelayService } from '../PrintRelayService';
import type { SlipContext } from './SlipContext';
import { isPast, type SlipJob, slipQueue } from './slipQueue';

/**
 * Answers whether a copy has come out: else it waits for its printer, or for the register that has it. Fails when it
 * may be lost, which the operator is told.
 */
export async function printOnConfiguredPrinter(
  imprimante: Imprimante,
  content: string,
  contexte: SlipContext,
  copies = 1,
  job: SlipJob = {},
): Promise<boolean> {
  // The queue tells of one that comes too late.
  if (isPast(job.creeLe ?? Date.now()) || !(await PrintRelayService.isRelayed(imprimante)))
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
