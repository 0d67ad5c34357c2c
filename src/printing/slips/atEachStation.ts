/*
 * Hands each prep station its part of a list of dishes and gathers the prints that failed.
 * Grouping yields station ids, which are looked up anew on each run, so a station that was
 * switched off gets nothing and leaves only a warning in the console. The caller's `print` does
 * the actual work and reports trouble by rejecting.
 */
import { RealmService } from '../../data/RealmService';
import type { Imprimante } from '../../data/records';
import { findStation, type Station } from '../../tickets/copies/preparation';
import { groupArticlesByProductionCentre } from './groupArticlesByProductionCentre';
import type { ProductionItem } from './ProductionItem';

type Failure = { readonly station: Station; readonly error: unknown };

/** Null too when the station isn't in use any more. */
export function getCentreProduction(id: string): Station | null {
  const station = findStation(RealmService.getReadable(), id);
  if (station?.actif) return station;
  console.warn(`Centre de production ${id} non trouvé`);
  return null;
}

export function printerOf({ imprimanteId }: Station): Imprimante | null {
  return RealmService.getReadable().find('Imprimante', imprimanteId ?? '');
}

/** Prints for each station that prepares some of these dishes. None waits for another one's printer. */
export async function atEachStation<I extends ProductionItem>(
  items: readonly I[],
  print: (station: Station, items: readonly I[]) => Promise<unknown>,
): Promise<Failure[]> {
  // Resolves once the slowest print has ended; the errors come back as values, so the caller has
  // to look at the list.
  const failures = await Promise.all(
    [...groupArticlesByProductionCentre(items)].map(async ([id, own]) => {
      const station = getCentreProduction(id);
      if (!station) return [];
      try {
        await print(station, own);
        return [];
      } catch (error) {
        console.error(`Impression pour le centre ${id} impossible:`, error);
        // One entry per failed station; `flat` drops the empty lists of the others.
        return [{ station, error }];
      }
    }),
  );
  return failures.flat();
}
