/**
 * Of callers who wait and are too many, the first one from the address that most of them come from: a machine that calls
 * without end keeps nobody out but itself.
 */
export function whoMakesRoom<Caller>(
  callers: Iterable<Caller>,
  addressOf: (caller: Caller) => string | null | undefined,
): Caller | undefined {
  const byAddress = new Map<string | null | undefined, Caller[]>();
  for (const caller of callers) {
    const address = addressOf(caller);
    const others = byAddress.get(address);
    if (others) others.push(caller);
    else byAddress.set(address, [caller]);
  }
  return [...byAddress.values()].reduce<readonly Caller[]>(
    (most, next) => (next.length > most.length ? next : most),
    [],
  )[0];
}
