/** The same luck each time, so that every register sells the same. */
export function chance(seed: number) {
  let state = seed;
  /** From 0 to just below 1. */
  function next(): number {
    state = (state + 0x6d2b79f5) | 0;
    let mixed = Math.imul(state ^ (state >>> 15), 1 | state);
    mixed = (mixed + Math.imul(mixed ^ (mixed >>> 7), 61 | mixed)) ^ mixed;
    return ((mixed ^ (mixed >>> 14)) >>> 0) / 2 ** 32;
  }
  return {
    next,
    is: (share: number) => next() < share,
    /** A whole number, both ends included. */
    between: (least: number, most: number) => least + Math.floor(next() * (most - least + 1)),
    /** The first ones more often: menus begin with what sells. */
    pick: <T>(from: readonly T[]): T => from[Math.floor(next() ** 1.6 * from.length)]!,
  };
}

export type Chance = ReturnType<typeof chance>;
