import { Emitter } from '../../platform/Emitter';

export type UnprintedSlip = {
  readonly table: string | null;
  readonly numero: string | null;
  /** The printer's name. */
  readonly imprimante: string | null;
};

/** Tells of orders that a centre didn't get; they are printed again with the ticket's next slips. */
export const unprintedSlips = new Emitter<{ readonly unprinted: UnprintedSlip }>();
