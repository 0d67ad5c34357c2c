/*
 * Works out what a tap means while the catalogue is being edited, without carrying it out: both
 * functions only read their arguments and return a tagged object for the caller to act on. With no
 * move under way, a tap selects, opens or adds. Once a move has a source, the next tap either
 * names the two sides of a swap or cancels the move.
 */
import type { GridItem } from '../grid/GridItem';
import type { EcranTab } from '../tabs/EcranTab';
import { buttonOfItem } from './buttonOfItem';
import type { CatalogEditState } from './CatalogEditState';

type Move = Pick<CatalogEditState, 'moveSource'>;

type EcranTap =
  | { readonly type: 'select'; readonly id: string }
  | { readonly type: 'addEcran' | 'cancelMove' }
  | { readonly type: 'swapEcran'; readonly ecranIdA: string; readonly ecranIdB: string };

type EditTap =
  | { readonly type: 'back' | 'add' | 'none' | 'cancelMove' }
  | { readonly type: 'navigate'; readonly id: string }
  | { readonly type: 'editArticle'; readonly articleId: string }
  | { readonly type: 'swap'; readonly boutonIdA: string; readonly boutonIdB: string };

/** What a tap on a tab means in the edit mode. */
export function resolveEcranTap({ type, id }: Pick<EcranTab, 'type' | 'id'>, { moveSource }: Move): EcranTap {
  if (!moveSource) return type === 'add' ? { type: 'addEcran' } : { type: 'select', id };
  // Only two different screens can change places, so a tab tapped while a button is being moved
  // cancels that move.
  if (moveSource.kind !== 'ecran' || type === 'add' || id === moveSource.ecranId)
    return { type: 'cancelMove' };
  return { type: 'swapEcran', ecranIdA: moveSource.ecranId, ecranIdB: id };
}

/** What a tap on a tile of the grid means in the edit mode. */
export function resolveEditTap(item: GridItem, { moveSource }: Move): EditTap {
  if (moveSource) {
    const boutonId = buttonOfItem(item)?.boutonId;
    if (moveSource.kind === 'ecran' || !boutonId || boutonId === moveSource.boutonId) {
      return { type: 'cancelMove' };
    }
    return { type: 'swap', boutonIdA: moveSource.boutonId, boutonIdB: boutonId };
  }
  switch (item.type) {
    case 'back':
    case 'add':
      return { type: item.type };
    case 'sub-ecran':
      return { type: 'navigate', id: item.id };
    case 'article':
      // This is the id of the article, not of the button: two buttons that sell the same article
      // lead to the same edit.
      return { type: 'editArticle', articleId: item.id };
    case 'pending':
      return { type: 'none' };
  }
}
