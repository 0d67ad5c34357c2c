import type { PartItem } from './PartItem';
import { sourceOf } from './parts';

/** In how many equal shares each divided line is shown, by its id. */
export type Divisions = Readonly<Record<string, number>>;

/** Once some shares of a line are paid, what is left of it stands in the other ones; a single one is the whole line. */
export function divisionsApres(divisions: Divisions, paid: readonly PartItem[]): Divisions {
  const left = { ...divisions };
  for (const item of paid) {
    const id = sourceOf(item);
    left[id] = (left[id] ?? 0) - 1;
  }
  return Object.fromEntries(Object.entries(left).filter(([, n]) => n >= 2));
}
