import type { SerializedGroupeOptions } from '../../data/preload/SerializedArticle';

/**
 * What is asked when the article is sold: its active groups with their active options. A group never asks for more
 * than it has, or an article whose options were deleted couldn't be sold any more; an empty one isn't asked at all.
 */
export function groupesProposes(groupes: readonly SerializedGroupeOptions[]): SerializedGroupeOptions[] {
  return groupes.flatMap((groupe) => {
    const sousArticles = groupe.sousArticles.filter(({ actif }) => actif);
    if (!groupe.actif || sousArticles.length === 0) return [];
    const most = groupe.choixMax > 0 ? Math.min(sousArticles.length, groupe.choixMax) : sousArticles.length;
    return [{ ...groupe, sousArticles, choixMin: Math.min(groupe.choixMin, most) }];
  });
}
