import type { SlipContext } from './SlipContext';

type WaitingSlip = {
  readonly contexte: SlipContext;
  /** Milliseconds since 1970. */
  readonly creeLe: number;
};

/** The portions that it announces, by what they were part of: dishes may move. */
export const originsOf = ({ contexte }: Pick<WaitingSlip, 'contexte'>): string[] =>
  (contexte.annonce ?? []).map(({ from, id }) => from ?? id);

/**
 * When somebody last asked for the dishes of a slip. A dish whose note has changed or whose course was called is wanted
 * still: given up alone, its slip would be made anew, beside the one that asks for the same dish already.
 */
export function wantedSince(slip: WaitingSlip, slips: readonly WaitingSlip[]): number {
  const own = new Set(originsOf(slip));
  const later = slips.filter(
    (other) =>
      other.contexte.centreId === slip.contexte.centreId && originsOf(other).some((id) => own.has(id)),
  );
  return Math.max(slip.creeLe, ...later.map(({ creeLe }) => creeLe));
}
