import { RealmService } from '../../data/RealmService';
import type { Slip } from './makeSlips';
import { printOnConfiguredPrinter } from './printOnConfiguredPrinter';

/** Answers whether all have come out. Fails when one may be lost. */
export async function printSlips(slips: readonly Slip[]): Promise<boolean> {
  const results = await Promise.allSettled(
    slips.map(async ({ imprimanteId, content, contexte, copies }) => {
      const imprimante = RealmService.getReadable().find('Imprimante', imprimanteId);
      return !imprimante || printOnConfiguredPrinter(imprimante, content, contexte, copies);
    }),
  );
  return results.every((result) => {
    if (result.status === 'rejected') throw result.reason;
    return result.value;
  });
}
