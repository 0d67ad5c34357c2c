type Placed = { readonly ordre: number };

/** A record's new place in the display order. */
export type PlannedOrdre = Placed & { readonly id: string };

/** The place behind the last one. */
export const nextOrdre = (placed: readonly Placed[]) =>
  placed.length === 0 ? 0 : Math.max(...placed.map(({ ordre }) => ordre)) + 1;

/** Where moves that aren't stored yet will put records, by their ids. */
export type Places = ReadonlyMap<string, number>;
