/*
 * Shares a list of dishes out among the production centres and runs the caller's print for each of
 * them at the same time. The dishes are grouped by centre id first, and an id without a centre in
 * use is skipped with a warning, which doesn't count as a failure. What does fail is handed back
 * with its centre, so an empty list means that no print threw.
 */
import { RealmService } from '../../data/RealmService';
import type { Imprimante } from '../../data/records';
import { type Centre, findCentre } from '../../tickets/copies/preparation';
import { groupArticlesByProductionCentre } from './groupArticlesByProductionCentre';
import type { ProductionItem } from './ProductionItem';

type Failure = { readonly centre: Centre; readonly error: unknown };

/** Null too when the centre isn't in use any more. */
export function getCentreProduction(id: string): Centre | null {
  const centre = findCentre(RealmService.getReadable(), id);
  if (centre?.actif) return centre;
  console.warn(`Centre de production ${id} non trouvé`);
  return null;
}

export function printerOf({ imprimanteId }: Centre): Imprimante | null {
  return RealmService.getReadable().find('Imprimante', imprimanteId ?? '');
}

/** Prints for each centre that prepares some of these dishes. None waits for another one's printer. */
export async function atEachCentre<I extends ProductionItem>(
  items: readonly I[],
  print: (centre: Centre, items: readonly I[]) => Promise<unknown>,
): Promise<Failure[]> {
  const failures = await Promise.all(
    [...groupArticlesByProductionCentre(items)].map(async ([id, own]) => {
      const centre = getCentreProduction(id);
      if (!centre) return [];
      try {
        // Caught here, a failed print doesn't make `Promise.all` reject, which would hide how the
        // others ended.
        await print(centre, own);
        return [];
      } catch (error) {
        console.error(`Impression pour le centre ${id} impossible:`, error);
        return [{ centre, error }];
      }
    }),
  );
  return failures.flat();
}
