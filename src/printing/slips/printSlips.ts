import type { Slip } from './makeSlips';
import { printSlip } from './printSlip';

/** Answers whether all have come out. Fails when one may be lost. */
export async function printSlips(slips: readonly Slip[]): Promise<boolean> {
  const results = await Promise.allSettled(slips.map((slip) => printSlip(slip)));
  return results.every((result) => {
    if (result.status === 'rejected') throw result.reason;
    return result.value;
  });
}
