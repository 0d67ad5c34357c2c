/*
 * Shows one level of a screen's buttons and decides what a press does there. The level comes from
 * remembered buttons and articles, is overlaid with edits still on their way, and goes to a list
 * that draws the tiles. Outside the edit mode a press opens a folder or asks what is needed to
 * sell an article. Inside it, the tap is first given a meaning, and any change is dispatched as a
 * request, so nothing is written to the catalogue here. The open folders are kept locally, while
 * the edit mode is shared through its context.
 */
import { memo, useCallback, useMemo, useState } from 'react';
import { View } from 'react-native';
import type { ArticleChoisi } from '../../../cart/entry/ArticleChoisi';
import { useTicketSelector } from '../../../cart/useTicketSelector';
import { articlesEnVente } from '../../../data/preload/articlesEnVente';
import { useRemembered } from '../../../data/useRemembered';
import { useTranslation } from '../../../i18n/useTranslation';
import { TOAST_ROOM_HEIGHT } from '../../../ui/toasts/TOAST_ROOM_HEIGHT';
import { useWindow } from '../../../ui/useWindow';
import { applyPendingToGrid } from '../edit/applyPending';
import { buttonOfItem } from '../edit/buttonOfItem';
import { resolveEditTap } from '../edit/editTaps';
import { useCatalogEditMode } from '../edit/useCatalogEditMode';
import { useTileLook } from '../tiles/useTileLook';
import { boutonsByLevel, levelName } from './boutonsByLevel';
import { buildGridItems } from './buildGridItems';
import { GridCell } from './GridCell';
import type { GridItem } from './GridItem';
import { TileList } from './TileList';
import { useArticleQuestions } from './useArticleQuestions';

type Props = {
  /** The screen whose buttons are shown. */
  selectedCategory: string | null;
  /** Gets what was chosen in one go: one article, or one for each unit that has its own options. */
  onArticleSelect: (articles: readonly ArticleChoisi[]) => void;
  gridColumns?: number;
  compact?: boolean;
};

/** The buttons of a screen: articles to sell, and folders of more. */
export const ArticleGrid = memo(function ArticleGrid({ selectedCategory, ...others }: Props) {
  // The empty view takes up the same room, so the layout around it doesn't jump while no screen is
  // selected.
  if (selectedCategory === null) return <View style={{ flex: 1 }} />;
  // Each screen opens at its top.
  return <ScreenGrid key={selectedCategory} ecranId={selectedCategory} {...others} />;
});

type ScreenProps = Omit<Props, 'selectedCategory'> & { ecranId: string };

function ScreenGrid({ ecranId, onArticleSelect, gridColumns = 5, compact = false }: ScreenProps) {
  const { isWide } = useWindow();
  const { heightFactor, fontSize, nameLines, showPrice } = useTileLook(compact);
  const { state, dispatch } = useCatalogEditMode();
  const { active, moveSource } = state;
  // The way down from the top of the screen, with the innermost folder last. An empty list means
  // the top level, whose parent id is '0'; after opening x and then y, the level shown is that of
  // y.
  const [folders, setFolders] = useState<readonly string[]>([]);
  const parentId = folders.at(-1) ?? '0';
  const tiles = useTiles(ecranId, parentId);
  const { ask, askQuantity, questions } = useArticleQuestions(onArticleSelect);

  // Working from the previous list keeps both callbacks the same at every drawing, and so they
  // don't cause tiles to be drawn again.
  const leaveFolder = useCallback(() => setFolders((open) => open.slice(0, -1)), []);
  const enterFolder = useCallback((id: string) => setFolders((open) => [...open, id]), []);

  const edit = useCallback(
    (item: GridItem) => {
      // 'none', the meaning of a tile still being made, matches no branch below and so does
      // nothing.
      const tap = resolveEditTap(item, { moveSource });
      if (tap.type === 'back') leaveFolder();
      if (tap.type === 'navigate') enterFolder(tap.id);
      if (tap.type === 'add') dispatch({ type: 'REQUEST', request: { kind: 'add', ecranId, parentId } });
      if (tap.type === 'editArticle') {
        dispatch({ type: 'REQUEST', request: { kind: 'editArticle', articleId: tap.articleId } });
      }
      if (tap.type === 'swap') {
        const { boutonIdA, boutonIdB } = tap;
        dispatch({ type: 'REQUEST', request: { kind: 'swap', boutonIdA, boutonIdB } });
      }
      // A swap ends the move too, otherwise the next tap would still count as its second half. The
      // request already carries both ids and doesn't need the source any more.
      if (tap.type === 'swap' || tap.type === 'cancelMove') dispatch({ type: 'CANCEL_MOVE' });
    },
    [dispatch, moveSource, ecranId, parentId, leaveFolder, enterFolder],
  );

  // Outside the edit mode a pending tile falls through and does nothing. Folders open in both
  // modes, so buttons inside them can be edited as well.
  const press = useCallback(
    (item: GridItem) => {
      if (active) edit(item);
      else if (item.type === 'back') leaveFolder();
      else if (item.type === 'sub-ecran') enterFolder(item.id);
      else if (item.type === 'article') ask(item);
    },
    [active, edit, ask, leaveFolder, enterFolder],
  );

  // Gives the button's menu in the edit mode and the question for a quantity otherwise. Tiles
  // without a button have no menu, and a folder has no quantity to ask for.
  const longPress = useCallback(
    (item: GridItem) => {
      const button = buttonOfItem(item);
      if (active && button) dispatch({ type: 'REQUEST', request: { kind: 'buttonMenu', button } });
      if (!active && item.type === 'article') askQuantity(item);
    },
    [active, dispatch, askQuantity],
  );

  // The id of the button that is being moved. A screen being moved is marked by no tile here,
  // hence null.
  const moved = moveSource && moveSource.kind !== 'ecran' ? moveSource.boutonId : null;
  // The key on the list makes every folder start at its own top instead of at the scroll position
  // of the level before.
  return (
    <>
      <TileList
        key={parentId}
        tiles={tiles}
        columns={gridColumns}
        {...gridMeasures({ isWide, compact, heightFactor })}
        keyOf={keyOf}
      >
        {(item) => (
          <GridCell
            item={item}
            onPress={press}
            onLongPress={longPress}
            isSelected={moved !== null && keyOf(item) === moved}
            fontSize={fontSize}
            nameLines={nameLines}
            showPrice={showPrice}
            compact={compact}
          />
        )}
      </TileList>
      {questions}
    </>
  );
}

/**
 * The button's id comes first because an article's `id` may occur twice in one level, which would
 * give two tiles the same key and mark both as being moved.
 */
const keyOf = (item: GridItem) => ('boutonId' in item ? item.boutonId : item.id);

/** What one level shows, with the edits that are on their way. */
function useTiles(ecranId: string, parentId: string): readonly GridItem[] {
  const { t } = useTranslation();
  const { active, pending } = useCatalogEditMode().state;
  const boutons = useRemembered(boutonsByLevel);
  const articles = useRemembered(articlesEnVente);
  const orderType = useTicketSelector((cart) => cart.orderType);

  // Kept apart from the pending edits, so that a change to those doesn't build the whole level
  // again.
  const items = useMemo(
    () => buildGridItems(boutons.get(levelName(ecranId, parentId)) ?? [], articles, orderType),
    [boutons, articles, orderType, ecranId, parentId],
  );
  // Pending edits are applied to the real buttons only. The way back and the tile for adding are
  // put around them afterwards, so no move can displace them.
  return useMemo(() => {
    const back: GridItem[] = parentId === '0' ? [] : [{ type: 'back', id: 'back', nom: t('common.back') }];
    const add: GridItem[] = active ? [{ type: 'add', id: 'add', nom: t('cashier.editMode.addTile') }] : [];
    return [...back, ...applyPendingToGrid(items, pending, { ecranId, parentId }), ...add];
  }, [items, pending, active, ecranId, parentId, t]);
}

type Layout = { readonly isWide: boolean; readonly compact: boolean; readonly heightFactor: number };

/** How far the rows of tiles are apart, and how far from the edge. */
function gridMeasures({ isWide, compact, heightFactor }: Layout) {
  // With a height factor of 1, rows are 85 - 6 = 79 apart on a wide window and 82 - 6 = 76 on a
  // narrow one. Compact rows ignore the factor.
  const edge = isWide ? 5 : 2;
  if (compact) return { pitch: 52.8, padding: { horizontal: edge, top: 0, bottom: 0 } };
  return {
    pitch: (isWide ? 85 : 82) * heightFactor - 6,
    // On a phone notices lie over the end of the list: its last tiles can be scrolled out from under them.
    padding: { horizontal: edge, top: edge, bottom: isWide ? edge : TOAST_ROOM_HEIGHT },
  };
}
