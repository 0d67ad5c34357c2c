import { loadRealmConfig } from '../../data/loadRealmConfig';
import type { ObjectStore } from '../../data/store/ObjectStore';
import { ticketNumbers } from '../../tickets/ticketNumbers';

type Sale = { readonly codecaisse?: unknown; readonly numero?: unknown };

/**
 * Tells this register's sales from those of the others, which send their own. It may have sold under another code before
 * it got its present one, and another register may have that code now: the numbers that were given here tell.
 */
export function soldHere(realm: ObjectStore): {
  /** Nothing: this register has no code, and takes every sale for its own. */
  readonly codes?: readonly number[];
  readonly isOwn: (sale: Sale) => boolean;
} {
  const code = Number.parseInt(loadRealmConfig('code_caisse') ?? '', 10);
  if (!(code > 0)) return { isOwn: () => true };
  const lastNumbers = ticketNumbers.getLastNumbers(realm);
  return {
    codes: [...new Set([code, ...lastNumbers.keys()])],
    isOwn({ codecaisse, numero }) {
      if (Number(codecaisse) === code) return true;
      const number = ticketNumbers.extractSequenceNumber(String(numero)) ?? 0;
      return number <= (lastNumbers.get(Number(codecaisse)) ?? -1);
    },
  };
}
