import { RealmService } from '../../data/RealmService';
import type { Slip } from './makeSlips';
import { printOnConfiguredPrinter } from './printOnConfiguredPrinter';
import { slipQueue } from './slipQueue';

type Job = Parameters<typeof printOnConfiguredPrinter>[4];

/** Answers as `printOnConfiguredPrinter`. When the printer was deleted, the queue tells that the slip is lost. */
export function printSlip(
  { imprimanteId, imprimante, content, contexte, copies }: Slip,
  job?: Job,
): Promise<boolean> {
  const printer = RealmService.getReadable().find('Imprimante', imprimanteId);
  if (printer) return printOnConfiguredPrinter(printer, content, contexte, copies, job);
  return slipQueue.print({ id: imprimanteId, libelle: imprimante }, content, contexte, copies, job);
}
