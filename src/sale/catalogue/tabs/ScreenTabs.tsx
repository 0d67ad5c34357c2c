/*
 * Lays out the screens as rows of tabs and turns presses into a selection or an edit request.
 * useTabs builds the list, press and openMenu act on it, and the edit mode's state decides which
 * way a press goes. Edits aren't carried out here: they are dispatched as a REQUEST.
 */
import { ScrollView, View } from 'react-native';
import { useTranslation } from '../../../i18n/useTranslation';
import { useWindow } from '../../../ui/useWindow';
import { applyPendingToEcrans } from '../edit/applyPending';
import { resolveEcranTap } from '../edit/editTaps';
import { useCatalogEditAccess } from '../edit/useCatalogEditAccess';
import { useCatalogEditMode } from '../edit/useCatalogEditMode';
import { IS_ROW, RESTS_ON_ROWS } from '../tiles/rowSnap';
import { useTileLook } from '../tiles/useTileLook';
import { useEcrans } from '../useEcrans';
import { CategoryButton } from './CategoryButton';
import type { EcranTab } from './EcranTab';

type Props = {
  selected: string | null;
  onSelect: (ecranId: string) => void;
  /**
   * Divides the width into equal shares and, with the number of tabs, gives the number of rows.
   */
  columns: number;
  /** In sight; the others are scrolled to. */
  rows: number;
  compact: boolean;
};

/** The tabs of all screens; with a single one there is nothing to choose. */
export function ScreenTabs({ selected, onSelect, columns, rows, compact }: Props) {
  const { isWide } = useWindow();
  const { fontSize } = useTileLook(compact);
  const { state, dispatch } = useCatalogEditMode();
  const { active, moveSource } = state;
  const tabs = useTabs();

  // Without a screen, the edit mode still offers to make the first one.
  if (tabs.length <= (active ? 0 : 1)) return null;

  // Outside the edit mode a press selects the tab. In it, resolveEcranTap decides, and it needs
  // moveSource to tell a swap or a cancelled move from a plain selection.
  function press(tab: EcranTab): void {
    const tap = active ? resolveEcranTap(tab, { moveSource }) : ({ type: 'select', id: tab.id } as const);
    if (tap.type === 'select') onSelect(tap.id);
    if (tap.type === 'addEcran') dispatch({ type: 'REQUEST', request: { kind: 'addEcran' } });
    if (tap.type === 'swapEcran') {
      const { ecranIdA, ecranIdB } = tap;
      dispatch({ type: 'REQUEST', request: { kind: 'swapEcran', ecranIdA, ecranIdB } });
    }
    // A swap ends the move as a cancel does; otherwise moveSource would stay set and the next
    // press would still count as part of the move.
    if (tap.type === 'swapEcran' || tap.type === 'cancelMove') dispatch({ type: 'CANCEL_MOVE' });
    // A button that was being moved stays where it is; the tab is still what was pressed.
    if (tap.type === 'cancelMove' && moveSource?.kind !== 'ecran' && tab.type === 'ecran') onSelect(tab.id);
  }

  function openMenu({ id, nom, couleur }: EcranTab & { type: 'ecran' }): void {
    dispatch({ type: 'REQUEST', request: { kind: 'ecranMenu', ecran: { id, nom, couleur } } });
  }

  // The fixed height of one row. The compact value equals the compact pitch in gridMeasures, so
  // tabs and tiles keep the same rhythm.
  const rowHeight = compact ? 52.8 : isWide ? 82 : 80;
  // Seven tabs in 3 columns need 3 rows; with rows at 2, only 2 are in sight and the third is
  // scrolled to. Compact never shows more than 2.
  const rowsShown = Math.min(Math.ceil(tabs.length / columns), compact ? 2 : rows);
  // The tabs stand exactly below the tiles.
  const beside = compact ? (isWide ? 5 : 2) : isWide ? 15 : 7;
  // Added to the height as well as set as padding, since a View's height includes its padding: 2
  // rows of 80 with 5 below make 165. Without it the last row would be cut.
  const below = compact ? 0 : isWide ? 10 : 5;
  return (
    <View
      style={{
        height: rowsShown * rowHeight + below,
        paddingHorizontal: beside,
        paddingBottom: below,
      }}
    >
      <ScrollView showsVerticalScrollIndicator={false} style={RESTS_ON_ROWS}>
        <View role="tablist" style={{ flexDirection: 'row', flexWrap: 'wrap' }}>
          {tabs.map((tab) => (
            <View
              key={tab.id}
              style={[{ width: `${100 / columns}%`, height: rowHeight, padding: compact ? 1.5 : 3 }, IS_ROW]}
            >
              <CategoryButton
                label={tab.nom}
                color={tab.type === 'ecran' ? tab.couleur : undefined}
                isSelected={tab.id === selected}
                isPlaceholder={tab.type !== 'ecran'}
                isPending={tab.type === 'pending'}
                isMoveSource={active && moveSource?.kind === 'ecran' && moveSource.ecranId === tab.id}
                onPress={() => press(tab)}
                onLongPress={active && tab.type === 'ecran' ? () => openMenu(tab) : undefined}
                fontSize={fontSize}
                compact={compact}
              />
            </View>
          ))}
        </View>
      </ScrollView>
    </View>
  );
}

/** The screens with the edits that are on their way, and in the edit mode the way to add one. */
function useTabs(): readonly EcranTab[] {
  const { t } = useTranslation();
  const { active, pending } = useCatalogEditMode().state;
  const { canCreate } = useCatalogEditAccess();
  // The added type tells real screens from pending ones and from the add tab; only they have a
  // colour and a menu.
  const ecrans = useEcrans().map((ecran) => ({ ...ecran, type: 'ecran' as const }));
  const tabs = applyPendingToEcrans(ecrans, pending);
  // Pending edits show outside the edit mode too. The add tab needs both the mode and the right to
  // create, and stands last.
  if (!active || !canCreate) return tabs;
  return [...tabs, { type: 'add', id: '__add_ecran__', nom: t('cashier.editMode.addEcranTile') }];
}
