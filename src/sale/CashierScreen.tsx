/*
 * Puts the sale together and fits it to the window. `CashierScreen` holds what its parts share:
 * the selected catalogue screen, which the articles get and the edit overlay sets, and the log-out
 * after a saved ticket, whose `isLeaving` goes to both the sale and the scanner. `Sale` chooses
 * between three layouts and gives its orders to the ticket panel through a ref, so the panel stays
 * mounted in each of them. What changes often travels in shared values, so that it needn't draw
 * the whole sale.
 */
import { useCallback, useEffect, useRef, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { useTicketGetter } from '../cart/useTicketGetter';
import { ModePaiementService } from '../payment_modes/ModePaiementService';
import { needsTable } from '../ticket_panel/operation/enregistrerPanier';
import { TicketPanel } from '../ticket_panel/TicketPanel';
import type { TicketPanelHandle } from '../ticket_panel/TicketPanelHandle';
import { createValeurPartagee, type ValeurPartagee } from '../ui/createValeurPartagee';
import { useValeurPartagee } from '../ui/useValeurPartagee';
import { useWindow } from '../ui/useWindow';
import { BarcodeUnknownDialog } from './barcode/BarcodeUnknownDialog';
import { useScanner } from './barcode/useScanner';
import { CatalogEditModeProvider } from './catalogue/edit/CatalogEditModeProvider';
import { CatalogEditOverlay } from './catalogue/edit/CatalogEditOverlay';
import { EditBanner } from './catalogue/edit/EditBanner';
import { useTileLook } from './catalogue/tiles/useTileLook';
import { useEcranSelectionne } from './catalogue/useEcranSelectionne';
import { useEcrans } from './catalogue/useEcrans';
import { RAIL_WIDTH } from './rail/RAIL_WIDTH';
import { useRailPlace } from './rail/useRailPlace';
import { ActionRail } from './screen/ActionRail';
import { ArticlesActions } from './screen/ArticlesActions';
import { CustomerDisplaySync } from './screen/CustomerDisplaySync';
import { OrderTypeDefault } from './screen/OrderTypeDefault';
import { SaleArticles } from './screen/SaleArticles';
import { type SaleTab, SaleTabs } from './screen/SaleTabs';
import { useAutoLogout } from './screen/useAutoLogout';
import { useCashierSettings } from './screen/useCashierSettings';
import { useMultiTouch } from './screen/useMultiTouch';
import { TableKeeper } from './table/TableKeeper';
import { TableStrip } from './table/TableStrip';

type Props = {
  /** Logs the operator out without a question. */
  onAutoLogout: () => void;
  /** The action rail is unfolded. */
  railOpen: boolean;
  /** Whether the sale is what the operator sees; for the few that ask, so that a change of tab doesn't draw it. */
  actif: ValeurPartagee<boolean>;
};

/** Narrower, the ticket doesn't show what the guests have ordered. */
const TICKET_WIDTH = 300;
/** Narrower, a tile breaks the words of its name. */
const TILE_WIDTH = 110;
/** As many tiles as usual in a row. */
const USUAL_ROW = 5 * TILE_WIDTH;

/** Where everything is sold: the catalogue, the open tables and the ticket. */
export function CashierScreen(props: Props) {
  // A register that no back office has set up can be paid all the same.
  useEffect(() => void ModePaiementService.ensureOfflineDefaultPaymentModes(), []);
  const ecranSelectionne = useEcranSelectionne(useEcrans());
  // `onTicketSaved` goes down to the ticket panel; `isLeaving` comes back to block touches in
  // `Sale` and to tell the scanner.
  const { onTicketSaved, isLeaving } = useAutoLogout(props.onAutoLogout);
  return (
    <CatalogEditModeProvider>
      <EditBanner />
      <Sale
        railOpen={props.railOpen}
        ecranSelectionne={ecranSelectionne}
        onTicketSaved={onTicketSaved}
        isLeaving={isLeaving}
      />
      <Scanner actif={props.actif} isLeaving={isLeaving} />
      <TableKeeper />
      <CatalogEditOverlay onEcranSelect={ecranSelectionne.set} />
    </CatalogEditModeProvider>
  );
}

type SaleProps = Pick<Props, 'railOpen'> &
  ReturnType<typeof useAutoLogout> & { ecranSelectionne: ValeurPartagee<string | null> };

/**
 * Works out the layout and the widths, and links gestures, tabs and action rail to the ticket
 * panel.
 */
function Sale({ railOpen, ecranSelectionne, onTicketSaved, isLeaving }: SaleProps) {
  const { isWide, width } = useWindow();
  const { gridSettings, featureSettings, ticketPosition } = useCashierSettings();
  const { tableManagementEnabled, compactModeEnabled, showActionsOnArticles } = featureSettings;
  const { takeawayModeEnabled, defaultOrderType, autoSelectDineInOnTable } = featureSettings;
  const getCart = useTicketGetter();
  const panel = useRef<TicketPanelHandle>(null);
  // Counts only in the layout with tabs; the wide and the compact one show their parts whatever it
  // says.
  const [tab, setTab] = useState<SaleTab>('articles');
  const [isTicketFolded, setIsTicketFolded] = useState(true);
  // Made once by the lazy initial state and then never replaced. The ticket panel sets it and
  // `CustomerDisplaySync` gets it, without a state change in `Sale`.
  const [encaisseVisible] = useState(() => createValeurPartagee(false));

  const showTicket = useCallback(() => setTab('ticket'), []);
  // Serves two layouts at once: with tabs it goes back to the articles, in the compact one it
  // folds the ticket.
  const showArticles = useCallback(() => {
    setTab('articles');
    setIsTicketFolded(true);
  }, []);
  const toggleFolded = useCallback(() => setIsTicketFolded((isFolded) => !isFolded), []);
  // The ref is read when the button is pressed, so the function can stay the same for good; before
  // the panel is mounted, the call does nothing.
  const openFloorPlan = useCallback(() => panel.current?.openFloorPlan(), []);
  const separer = useCallback(() => panel.current?.openSeparation(), []);
  const switchTab = useCallback(() => setTab((shown) => (shown === 'articles' ? 'ticket' : 'articles')), []);
  const fingers = useMultiTouch({
    onSwitchTab: switchTab,
    onSave: useCallback(() => {
      // The cart is asked for at the moment of the gesture, so `Sale` needn't be drawn for each
      // article to have the current one.
      const cart = getCart();
      if (!cart.hasItems) return;
      if (!needsTable(cart)) panel.current?.saveTicket();
      else {
        // The table modal belongs to the ticket panel, which is hidden while the articles tab is
        // shown, so the ticket has to come to the front first.
        showTicket();
        panel.current?.openTableModal(true);
      }
    }, [getCart, showTicket]),
  });

  // A wide window wins over the compact setting, which therefore matters only on a narrow one.
  const layout = isWide ? 'wide' : compactModeEnabled ? 'compact' : 'tabs';
  const isLeft = ticketPosition === 'left';
  // Both are needed: the rail has a place at all, and it is unfolded.
  const hasRail = useRailPlace().active && railOpen;
  // The rail stands inside the ticket's column, so the minimum grows by its width. Without it, a
  // window of 1280 gives 512 to the ticket, and one of 700 gives 300 instead of 280.
  const ticketWidth = Math.max(0.4 * width, TICKET_WIDTH + (hasRail ? RAIL_WIDTH : 0));
  const room = isWide ? width - ticketWidth : width;
  // Only here may the columns that were set be reduced. At a width of 900 without the rail, the
  // ticket takes 360 and leaves 540, less than the 550 of a usual row; at 1280 the 768 left are
  // enough.
  const isCrowded = layout === 'tabs' || (isWide && room < USUAL_ROW);
  // Names that are to be larger than usual need wider tiles.
  const growth = Math.max(1, useTileLook(false).fontSize / 12);
  // With 540 of room and a font size of 12, 4 tiles fit; at 18 a tile needs 165, and 3 fit. At
  // least one column remains however narrow it gets, and `Math.min` below never adds columns to
  // those that were set.
  const fitting = Math.max(1, Math.floor(room / (TILE_WIDTH * growth)));
  const articles = (
    <SaleArticles
      ecranSelectionne={ecranSelectionne}
      columns={isCrowded ? Math.min(gridSettings.columns, fitting) : gridSettings.columns}
      rows={gridSettings.rows}
      compact={layout === 'compact'}
    />
  );
  // One tree for all layouts: whoever turns a tablet in the middle of a payment finds it as it was.
  return (
    <View
      {...(layout === 'compact' ? null : fingers)}
      style={[styles.screen, isWide && (isLeft ? styles.mirrored : styles.row), isLeaving && styles.leaving]}
    >
      {layout === 'compact' ? null : (
        <View style={isWide ? styles.articles : tab === 'articles' ? styles.tab : styles.hidden}>
          {tableManagementEnabled ? <TableStrip panel={panel} showLabel={!isWide || !isLeft} /> : null}
          {articles}
          {layout === 'tabs' && showActionsOnArticles ? (
            <ArticlesActions
              tableManagementEnabled={tableManagementEnabled}
              panel={panel}
              showTicket={showTicket}
            />
          ) : null}
        </View>
      )}
      <View
        style={[
          isWide
            ? { width: ticketWidth }
            : layout === 'compact' || tab === 'ticket'
              ? styles.tab
              : styles.hidden,
          isWide && (isLeft ? styles.mirrored : styles.row),
        ]}
      >
        <TicketPanel
          ref={panel}
          tableManagementEnabled={tableManagementEnabled}
          takeawayModeEnabled={takeawayModeEnabled}
          autoSelectDineInOnTable={autoSelectDineInOnTable}
          onTicketSaved={onTicketSaved}
          ticketPosition={!isWide ? 'mobile' : isLeft ? 'left' : 'right'}
          onTabChange={showArticles}
          onEncaissementModalVisibleChange={encaisseVisible.set}
          compact={layout === 'compact'}
          compactCollapsed={isTicketFolded}
          onToggleCompact={toggleFolded}
          articlesSlot={layout === 'compact' ? articles : null}
        />
        {isWide ? <ActionRail isOpen={railOpen} onOpenFloorPlan={openFloorPlan} onSeparer={separer} /> : null}
      </View>
      {layout === 'tabs' ? <SaleTabs active={tab} onChange={setTab} /> : null}
      <OrderTypeDefault takeawayModeEnabled={takeawayModeEnabled} defaultOrderType={defaultOrderType} />
      <CustomerDisplaySync encaisseVisible={encaisseVisible} />
    </View>
  );
}

/**
 * Stands apart from `Sale` because it listens to `actif`: a change of tab draws this small
 * component and not the whole sale.
 */
function Scanner({ actif, isLeaving }: Pick<Props, 'actif'> & { isLeaving: boolean }) {
  const { notice, priceDialog } = useScanner(useValeurPartagee(actif), isLeaving);
  return (
    <>
      <BarcodeUnknownDialog {...notice} onClose={notice.hide} />
      {priceDialog}
    </>
  );
}

/**
 * `hidden` takes a part out of view but leaves it mounted, so the ticket panel keeps its state and
 * its ref behind the articles tab. `mirrored` reverses the order for a ticket on the left, in the
 * outer and the inner row alike, which keeps the rail at the edge of the window. `leaving` lets no
 * touch through while the operator is being logged out.
 */
const styles = StyleSheet.create({
  screen: { flex: 1, minHeight: 0 },
  row: { flexDirection: 'row' },
  mirrored: { flexDirection: 'row-reverse' },
  articles: { flex: 1, minWidth: 0 },
  tab: { flex: 1, minHeight: 0 },
  hidden: { display: 'none' },
  leaving: { pointerEvents: 'none' },
});
