const ahead = new Map<string, Map<string, number>>();
const placeOf = (ticketId: string, key: string) => `${ticketId} ${key}`;

/**
 * What production centres were told beyond their ticket's record, which counts a dish once all of its centres were
 * told. This keeps the others from being told twice as long as the register runs.
 */
export const toldAhead = {
  of(ticketId: string, key: string, centreId: string): number {
    return ahead.get(placeOf(ticketId, key))?.get(centreId) ?? 0;
  },

  set(ticketId: string, key: string, centreId: string, quantity: number): void {
    const place = placeOf(ticketId, key);
    const centres = ahead.get(place) ?? new Map<string, number>();
    if (quantity > 0) centres.set(centreId, quantity);
    else centres.delete(centreId);
    if (centres.size > 0) ahead.set(place, centres);
    else ahead.delete(place);
  },

  /** This many of a dish, which the record didn't count, have left their ticket for another one or for none. */
  follow(ticketId: string, key: string, quantity: number, to: string | null): void {
    for (const [centreId, told] of [...(ahead.get(placeOf(ticketId, key)) ?? [])]) {
      const moved = Math.max(0, Math.min(quantity, told));
      toldAhead.set(ticketId, key, centreId, told - moved);
      if (to) toldAhead.set(to, key, centreId, toldAhead.of(to, key, centreId) + moved);
    }
  },
};
