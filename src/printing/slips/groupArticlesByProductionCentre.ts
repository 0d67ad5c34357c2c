import { answerOr } from '../../data/answerOr';
import { RealmService } from '../../data/RealmService';
import { centresOfArticle } from '../../tickets/copies/preparation';
import type { ProductionItem } from './ProductionItem';

function centresOf({ article }: ProductionItem) {
  const realm = RealmService.getReadable();
  const stored = realm.find('Article', article.id);
  const nom = stored?.libelleProduction || article.nom || article.libelle || 'Article';
  if (!stored?.famille) console.warn(`Article ${nom} sans famille`);
  return { nom, centres: new Set(centresOfArticle(realm, article.id)) };
}

/** Who prepares what: the dishes of each centre, by its id, under the names that its people know them by. */
export function groupArticlesByProductionCentre<I extends ProductionItem>(
  items: readonly I[],
): Map<string, I[]> {
  const groups = new Map<string, I[]>();
  for (const item of items)
    answerOr(undefined, `Erreur lors du routage de l'article ${item.article.id}:`, () => {
      const { nom, centres } = centresOf(item);
      const routed = { ...item, article: { ...item.article, nom } };
      for (const centre of centres) groups.set(centre, [...(groups.get(centre) ?? []), routed]);
    });
  return groups;
}
