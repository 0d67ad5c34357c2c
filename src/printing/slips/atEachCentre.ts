import { RealmService } from '../../data/RealmService';
import type { CentreProduction, Imprimante } from '../../data/records';
import { groupArticlesByProductionCentre } from './groupArticlesByProductionCentre';
import type { ProductionItem } from './ProductionItem';

type Failure = { readonly centre: CentreProduction; readonly error: unknown };

/** Null too when the centre isn't in use any more. */
function getCentreProduction(id: string): CentreProduction | null {
  const centre = RealmService.getReadable().find('CentreProduction', id);
  if (centre?.actif) return centre;
  console.warn(`Centre de production ${id} non trouvé`);
  return null;
}

export function printerOf({ imprimanteId }: CentreProduction): Imprimante | null {
  return RealmService.getReadable().find('Imprimante', imprimanteId ?? '');
}

/** Prints for each centre that prepares some of these dishes. One that fails keeps the others from nothing. */
export async function atEachCentre<I extends ProductionItem>(
  items: readonly I[],
  print: (centre: CentreProduction, items: readonly I[]) => Promise<void>,
): Promise<Failure[]> {
  const failures: Failure[] = [];
  for (const [id, own] of groupArticlesByProductionCentre(items)) {
    const centre = getCentreProduction(id);
    if (!centre) continue;
    try {
      await print(centre, own);
    } catch (error) {
      console.error(`Impression pour le centre ${id} impossible:`, error);
      failures.push({ centre, error });
    }
  }
  return failures;
}
