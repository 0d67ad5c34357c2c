import { answerOr } from '../../data/answerOr';
import { RealmService } from '../../data/RealmService';
import { findStation, stationsOfArticle } from '../../tickets/copies/preparation';
import type { ProductionItem } from './ProductionItem';

/** The ids of the stations that such a dish concerns. Of those that have it, only who is still in use can hear of it. */
export function stationsOf({ article, centres = [] }: ProductionItem): readonly string[] {
  const realm = RealmService.getReadable();
  const inUse = centres.filter((id) => findStation(realm, id)?.actif);
  return [...new Set(inUse.length > 0 ? inUse : stationsOfArticle(realm, article.id))];
}

function nameOf({ article }: ProductionItem): string {
  const stored = RealmService.getReadable().find('Article', article.id);
  const nom = stored?.libelleProduction || article.nom || article.libelle || 'Article';
  if (!stored?.famille) console.warn(`Article ${nom} sans famille`);
  return nom;
}

/** Who prepares what: the dishes of each station, by its id, under the names that its people know them by. */
export function groupArticlesByProductionCentre<I extends ProductionItem>(
  items: readonly I[],
): Map<string, I[]> {
  const groups = new Map<string, I[]>();
  for (const item of items)
    answerOr(undefined, `Erreur lors du routage de l'article ${item.article.id}:`, () => {
      const routed = { ...item, centres: undefined, article: { ...item.article, nom: nameOf(item) } };
      for (const station of stationsOf(item)) groups.set(station, [...(groups.get(station) ?? []), routed]);
    });
  return groups;
}
