import type { GridItem } from '../grid/GridItem';
import type { CatalogEditButton } from './CatalogEditState';

/** The stored button that a tile stands for; null for the tiles that have none. */
export function buttonOfItem(item: GridItem | null | undefined): CatalogEditButton | null {
  if (item?.type !== 'article' && item?.type !== 'sub-ecran') return null;
  const isArticle = item.type === 'article';
  return {
    boutonId: item.boutonId,
    kind: isArticle ? 'article' : 'subEcran',
    idArticle: isArticle ? item.id : null,
    libelle: item.nom,
    couleur: item.couleur,
  };
}
