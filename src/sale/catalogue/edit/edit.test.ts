/*
 * Checks the pure parts of the edit mode: how pending edits are drawn over stored tiles, what a
 * tap means, and how the reducer keeps state. The cases work on plain objects, without rendering
 * or a store. Names, ids and orders are kept short so that an expected list can be read off
 * directly.
 */
import { describe, expect, it } from 'vitest';
import type { ArticleItem, GridItem, SubEcranItem } from '../grid/GridItem';
import { applyPendingToEcrans, applyPendingToGrid } from './applyPending';
import type { CatalogEditState, CatalogPendingOp } from './CatalogEditState';
import {
  type CatalogEditAction,
  catalogEditModeReducer,
  INITIAL_CATALOG_EDIT_STATE,
} from './catalogEditModeReducer';
import { resolveEcranTap, resolveEditTap } from './editTaps';

/**
 * The button id is derived from the article id, 'b-A' for 'A'. Passing another one makes a second
 * button of the same article.
 */
const article = (id: string, ordre: number, boutonId = `b-${id}`): ArticleItem => ({
  ...{ type: 'article', id, boutonId, nom: id, ordre, couleur: '#000000', boutonCouleurFond: null },
  ...{ prix: 1, prixType: 'unique', groupesOptions: [] },
});
const folder: SubEcranItem = { type: 'sub-ecran', id: 'f', boutonId: 'f', nom: 'f', couleur: '', ordre: 0 };

describe('edits that are on their way', () => {
  const top = { ecranId: 'e', parentId: '0' };
  // Has no parentId, so it also covers the rule that a missing parent means the top level '0'.
  const creation = {
    opId: 'new',
    kind: 'createTile',
    scope: 'grille',
    ecranId: 'e',
    libelle: 'neu',
  } as const;
  const move = (id: string, ordre: number): CatalogPendingOp => ({
    ...{ opId: 'swap', kind: 'patchBouton', boutonId: `b-${id}`, patch: { ordre } },
  });
  const level = [article('A', 1), article('B', 2), article('C', 3)];

  // In the swap case the creation comes first in the pending list and is still expected last,
  // since new tiles are added after sorting. In the last case only the parent differs, which is
  // enough to keep the tile off this level.
  it.each<[title: string, pending: CatalogPendingOp[], names: string[]]>([
    ['a new button comes last', [creation], ['A', 'B', 'C', 'neu']],
    ['a swap sorts the level', [creation, move('A', 3), move('C', 1)], ['C', 'B', 'A', 'neu']],
    ['a deleted one is hidden', [{ opId: 'x', kind: 'deleteBouton', boutonId: 'b-B' }], ['A', 'C']],
    ['other levels show nothing of it', [{ ...creation, parentId: 'f' }], ['A', 'B', 'C']],
  ])('%s', (_, pending, names) => {
    expect(applyPendingToGrid(level, pending, top).map(({ nom }) => nom)).toEqual(names);
  });

  it('give each button of one edit a tile of its own', () => {
    // The second entry is a copy because positions are found by reference; the same object twice
    // would get the same id. Expected are 'pending:new:0', 'pending:new:1' and 'pending:other:0'.
    const drawn = applyPendingToGrid([], [creation, { ...creation }, { ...creation, opId: 'other' }], top);
    expect(new Set(drawn.map(({ id }) => id)).size).toBe(3);
  });

  it('show a new price on every button of the article', () => {
    const pending: CatalogPendingOp[] = [
      { opId: 'p', kind: 'patchArticle', articleId: 'A', patch: { prix: 2 } },
    ];
    // Article A has two buttons here, 'b-A' and 'again'. One patch by article id must change the
    // first and the fourth price and leave B and C at 1.
    const drawn = applyPendingToGrid([...level, article('A', 4, 'again')], pending, top);
    expect(drawn.map((item) => 'prix' in item && item.prix)).toEqual([2, 1, 1, 2]);
  });

  it('rename, hide and add tabs', () => {
    const ecrans = ['x', 'y'].map((id, ordre) => ({ id, nom: id, couleur: '', ordre }));
    const pending: CatalogPendingOp[] = [
      { opId: '1', kind: 'deleteEcran', ecranId: 'x' },
      { opId: '2', kind: 'patchEcran', ecranId: 'y', patch: { nom: 'Bar' } },
      { opId: '3', kind: 'createTile', scope: 'barre', libelle: 'Terrasse' },
    ];
    // Tab x is gone, y carries its new name and the created tab follows, so all three kinds of op
    // work together in one pass.
    expect(applyPendingToEcrans(ecrans, pending).map(({ nom }) => nom)).toEqual(['Bar', 'Terrasse']);
  });
});

describe('a tap in the edit mode', () => {
  const add: GridItem = { type: 'add', id: 'add', nom: '' };
  const back: GridItem = { type: 'back', id: 'back', nom: '' };
  const ofButton = { moveSource: { kind: 'article', boutonId: 'b-A' } } as const;
  const ofScreen = { moveSource: { kind: 'ecran', ecranId: 'x' } } as const;
  const still = { moveSource: null };

  // A move ends in a swap only on another stored button. Its own tile, the back tile and a button
  // tapped while a screen is being moved all cancel it. The swap takes button ids, the one being
  // moved first.
  it.each<[GridItem, Pick<CatalogEditState, 'moveSource'>, object]>([
    [back, still, { type: 'back' }],
    [add, still, { type: 'add' }],
    [folder, still, { type: 'navigate', id: 'f' }],
    [article('A', 0), still, { type: 'editArticle', articleId: 'A' }],
    [article('A', 0), ofScreen, { type: 'cancelMove' }],
    [article('A', 0), ofButton, { type: 'cancelMove' }],
    [back, ofButton, { type: 'cancelMove' }],
    [folder, ofButton, { type: 'swap', boutonIdA: 'b-A', boutonIdB: 'f' }],
  ])('on the tile %o with the move %o', (item, move, result) => {
    expect(resolveEditTap(item, move)).toEqual(result);
  });

  // The same rules for the tabs: a screen changes places only with a different screen. Tapping its
  // own tab or the add tab, or any tab while a button is being moved, cancels.
  it.each<['ecran' | 'add', string, Pick<CatalogEditState, 'moveSource'>, object]>([
    ['ecran', 'y', still, { type: 'select', id: 'y' }],
    ['add', '', still, { type: 'addEcran' }],
    ['ecran', 'y', ofButton, { type: 'cancelMove' }],
    ['ecran', 'x', ofScreen, { type: 'cancelMove' }],
    ['add', '', ofScreen, { type: 'cancelMove' }],
    ['ecran', 'y', ofScreen, { type: 'swapEcran', ecranIdA: 'x', ecranIdB: 'y' }],
  ])('on the tab %s %s with the move %o', (type, id, move, result) => {
    expect(resolveEcranTap({ type, id } as Parameters<typeof resolveEcranTap>[0], move)).toEqual(result);
  });
});

describe('the edit mode', () => {
  // Runs the actions through the real reducer from the initial state, so each case reads as a
  // sequence of what the user does.
  const stateAfter = (...actions: CatalogEditAction[]) =>
    actions.reduce(catalogEditModeReducer, INITIAL_CATALOG_EDIT_STATE);
  const edit = { kind: 'deleteBouton', boutonId: 'b' } as const;
  const startMove = { type: 'START_MOVE', source: { kind: 'ecran', ecranId: 'x' } } as const;

  it('ignores gestures while it is off, but never loses an edit', () => {
    // ENTER is missing, so none of the three actions may count. toBe asks for the very same
    // object, which also proves that no needless new state is made.
    expect(stateAfter({ type: 'REQUEST', request: { kind: 'addEcran' } }, startMove, { type: 'EXIT' })).toBe(
      INITIAL_CATALOG_EDIT_STATE,
    );
    const left = stateAfter(
      { type: 'ENTER' },
      startMove,
      { type: 'PENDING_SET', opId: '1', edits: [edit] },
      { type: 'EXIT' },
    );
    // EXIT drops the begun move but not the edit, which now carries the opId it was set with.
    expect(left).toEqual({ ...INITIAL_CATALOG_EDIT_STATE, pending: [{ ...edit, opId: '1' }] });
  });

  it('keeps an edit that is drawn anew before those that were made after it', () => {
    const set = (opId: string, ordre: number): CatalogEditAction => ({
      ...{ type: 'PENDING_SET', opId, edits: [{ kind: 'patchBouton', boutonId: 'b', patch: { ordre } }] },
    });
    // The repeated 'second' is taken out and put back at its old index 1. Appended instead, it
    // would come after 'third', and its ordre 4 would win over the later 3.
    const { pending } = stateAfter(set('first', 1), set('second', 2), set('third', 3), set('second', 4));
    expect(pending.map(({ opId }) => opId)).toEqual(['first', 'second', 'third']);
  });

  it('ends a move when a menu is asked for, and clears only the request that is meant', () => {
    const ecran = { id: 'x', nom: '', couleur: '' };
    const asked = stateAfter({ type: 'ENTER' }, startMove, {
      type: 'REQUEST',
      request: { kind: 'ecranMenu', ecran },
    });
    expect(asked.moveSource).toBeNull();
    const clear = (request: CatalogEditState['request']) =>
      catalogEditModeReducer(asked, { type: 'CLEAR_REQUEST', request });
    // A request other than the current one changes nothing and returns the same state. The next
    // check passes the object held in the state, since requests are compared by reference and not
    // by content.
    expect(clear({ kind: 'addEcran' })).toBe(asked);
    expect(clear(asked.request).request).toBeNull();
  });
});
