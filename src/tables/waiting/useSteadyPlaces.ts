import { useState } from 'react';

/** Its entry is null once that is gone. */
type Place<E> = { readonly id: string; readonly entry: E | null };

/**
 * Where the entries of a list stand while others change it: a finger on its way to one must not hit another. Each keeps
 * its place, one that goes leaves it empty, and new ones come last. Another `order` places all anew.
 */
export function useSteadyPlaces<E extends { readonly id: string }>(
  entries: readonly E[],
  order: string,
): readonly Place<E>[] {
  const [seen, setSeen] = useState<{ readonly order: string; readonly ids: readonly string[] }>({
    order,
    ids: [],
  });
  const present = new Map(entries.map((entry) => [entry.id, entry]));
  const ids = [...new Set([...(seen.order === order ? seen.ids : []), ...present.keys()])];
  if (seen.order !== order || seen.ids.length !== ids.length) setSeen({ order, ids });
  return ids.map((id) => ({ id, entry: present.get(id) ?? null }));
}
