/*
 * Lays the pending edits over the stored tabs or tiles, so that the sale shows them as done. Both
 * exported functions share applyPending and differ only in the rules they pass: what deletes a
 * tile, what patches it, which creations belong here and how ties are sorted. Deleted tiles go
 * first, then patches are merged, then the level is sorted if an order changed, and new tiles are
 * added last. The stored items themselves are never changed.
 */
import { compareOrdreAffichage } from '../../../catalogue/compareOrdreAffichage';
import type { EcranCaisse } from '../../../data/preload/readEcransCaisse';
import type { ArticleItem, GridItem, PendingItem, SubEcranItem } from '../grid/GridItem';
import type { CatalogPendingOp } from './CatalogEditState';

type Tile = SubEcranItem | ArticleItem;

type Rules<T> = {
  readonly isDeleted: (op: CatalogPendingOp, tile: T) => boolean;
  readonly patchOf: (op: CatalogPendingOp, tile: T) => object | null;
  readonly isMadeHere: (op: CatalogPendingOp & { kind: 'createTile' }) => boolean;
  /** What tiles of the same `ordre` are sorted by. */
  readonly placeOf: (tile: T) => { readonly libelle?: string; readonly id: string };
};

/** The tabs with the edits that are on their way drawn as done. */
export function applyPendingToEcrans<E extends EcranCaisse>(
  ecrans: readonly E[],
  pending: readonly CatalogPendingOp[],
): readonly (E | PendingItem)[] {
  return applyPending(ecrans, pending, {
    isDeleted: (op, { id }) => op.kind === 'deleteEcran' && op.ecranId === id,
    patchOf: (op, { id }) => (op.kind === 'patchEcran' && op.ecranId === id ? op.patch : null),
    isMadeHere: ({ scope }) => scope === 'barre',
    placeOf: ({ id }) => ({ id }),
  });
}

/** The buttons of one level of the grid with the edits that are on their way drawn as done. */
export function applyPendingToGrid(
  items: readonly Tile[],
  pending: readonly CatalogPendingOp[],
  { ecranId, parentId }: { readonly ecranId: string | null; readonly parentId?: string | null },
): readonly GridItem[] {
  return applyPending<Tile>(items, pending, {
    isDeleted: (op, { boutonId }) => op.kind === 'deleteBouton' && op.boutonId === boutonId,
    patchOf(op, item) {
      // A button patch hits one tile by its boutonId. An article patch below goes by article id,
      // so it reaches every button of that article.
      if (op.kind === 'patchBouton') return op.boutonId === item.boutonId ? op.patch : null;
      const isOfArticle = op.kind === 'patchArticle' && item.type === 'article' && op.articleId === item.id;
      return isOfArticle ? op.patch : null;
    },
    // A missing or null parent counts as '0', the top level. A creation without parentId therefore
    // shows when the grid asks for '0' or null, but not inside folder 'f'.
    isMadeHere: (op) =>
      op.scope === 'grille' && op.ecranId === ecranId && (op.parentId ?? '0') === (parentId ?? '0'),
    placeOf: ({ nom, boutonId }) => ({ libelle: nom, id: boutonId }),
  });
}

function applyPending<T extends { readonly ordre: number }>(
  tiles: readonly T[],
  pending: readonly CatalogPendingOp[],
  { isDeleted, patchOf, isMadeHere, placeOf }: Rules<T>,
): readonly (T | PendingItem)[] {
  if (pending.length === 0) return tiles;
  // One edit may create several tiles under the same opId, so the position within the edit
  // completes the id: 'pending:new:0', 'pending:new:1'. The op is found by reference, so each
  // entry has to be an object of its own.
  const placeInEdit = (op: CatalogPendingOp) => pending.filter(({ opId }) => opId === op.opId).indexOf(op);
  let isReordered = false;
  const drawn = tiles
    .filter((tile) => !pending.some((op) => isDeleted(op, tile)))
    .map((tile) => {
      // Patches keep the order of the pending list, and Object.assign lets the later one win. With
      // ordre 3 and then ordre 1 for a tile, it is drawn with 1.
      const patches = pending.map((op) => patchOf(op, tile)).filter((patch) => patch !== null);
      isReordered ||= patches.some((patch) => 'ordre' in patch);
      return patches.length > 0 ? Object.assign({}, tile, ...patches) : tile;
    });
  const made = pending
    .filter((op) => op.kind === 'createTile')
    .filter(isMadeHere)
    .map(
      (op) => ({ type: 'pending', id: `pending:${op.opId}:${placeInEdit(op)}`, nom: op.libelle }) as const,
    );
  // Without a changed ordre the incoming order stands. With A, B, C at 1, 2, 3, patches that set A
  // to 3 and C to 1 give C, B, A.
  if (isReordered) {
    const place = (tile: T) => ({ ordre: tile.ordre, ...placeOf(tile) });
    drawn.sort((a, b) => compareOrdreAffichage(place(a), place(b)));
  }
  // What is being made will stand behind the others.
  return [...drawn, ...made];
}
