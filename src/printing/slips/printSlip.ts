import { RealmService } from '../../data/RealmService';
import type { Slip } from './makeSlips';
import { printOnConfiguredPrinter } from './printOnConfiguredPrinter';
import { type SlipJob, slipQueue } from './slipQueue';

/** Answers as `printOnConfiguredPrinter`. When the printer was deleted, the queue tells that the slip is lost. */
export function printSlip(
  { imprimanteId, imprimante, content, contexte, copies }: Slip,
  job?: SlipJob,
): Promise<boolean> {
  const printer = RealmService.getReadable().find('Imprimante', imprimanteId);
  if (printer) return printOnConfiguredPrinter(printer, content, contexte, copies, job);
  return slipQueue.print({ id: imprimanteId, libelle: imprimante }, content, contexte, copies, job);
}
