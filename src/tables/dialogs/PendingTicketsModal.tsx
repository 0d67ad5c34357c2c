/*
 * Shows the unpaid orders as a grid of cards in a dialog and hands the tapped one to the caller.
 * The outer component keeps just the sort mode, and the inner one is mounted while the dialog is
 * visible, so the orders, the table holders and the clock are followed only then. Orders are read,
 * sorted and given places, and the cards are drawn from the places, not from the sorted list. A
 * tap comes back as an id, is looked up in the orders of the moment, and ends either with the
 * caller or in a message that names the holder of the table.
 */
import { useMemo, useState } from 'react';
import { ScrollView, StyleSheet, View } from 'react-native';
import { isOn } from '../../data/settings/isOn';
import { useRemembered } from '../../data/useRemembered';
import { useTranslation } from '../../i18n/useTranslation';
import { tableHeldMessage } from '../../mesh/tableHeldMessage';
import { useTableHolders } from '../../mesh/useTableHolders';
import { Button } from '../../ui/Button';
import { Dialog } from '../../ui/Dialog';
import { EmptyState } from '../../ui/EmptyState';
import { Tabs } from '../../ui/Tabs';
import { spacing } from '../../ui/theme/spacing';
import { useMessageDialog } from '../../ui/useMessageDialog';
import { useMinutes } from '../../ui/useMinutes';
import { useStableActions } from '../../ui/useStableActions';
import { useWindow } from '../../ui/useWindow';
import { CARD_HEIGHT, CARD_MARGIN, getCardWidth, getNumColumns } from '../waiting/cardGrid';
import { PendingTicketCard } from '../waiting/PendingTicketCard';
import { readWaitingOrders } from '../waiting/readWaitingOrders';
import { type OrderSort, SORT_MODES, sortOrders } from '../waiting/sortOrders';
import { useSortMode } from '../waiting/useSortMode';
import { useSteadyPlaces } from '../waiting/useSteadyPlaces';

/**
 * The tabs look up their icon by mode, so a mode added to SORT_MODES needs an entry here too.
 */
const ICONS = { oldest: 'hourglass-outline', table: 'grid-outline', recent: 'sparkles-outline' } as const;

type Props = {
  visible: boolean;
  onClose: () => void;
  /** Called with the order that was chosen; the caller hides the list. */
  onRestorePendingTicket: (order: { readonly id: string; readonly table: string | null }) => void;
  /** Asks for a table's number instead. */
  onOpenTableSelection: () => void;
};

/** Every order that isn't paid yet, on a table or without one: a tap opens it. */
export function PendingTicketsModal({ visible, ...actions }: Props) {
  // Kept out here because OpenList is unmounted on closing: the mode doesn't depend on the list
  // being there.
  const [sortMode, setSortMode] = useSortMode();
  // Hiding unmounts the list, so its measured width and a message still on show are dropped, and
  // the next opening starts anew.
  return visible ? <OpenList {...actions} sortMode={sortMode} setSortMode={setSortMode} /> : null;
}

type OpenProps = Omit<Props, 'visible'> & { sortMode: OrderSort; setSortMode: (mode: OrderSort) => void };

function OpenList({ sortMode, setSortMode, ...actions }: OpenProps) {
  const { t } = useTranslation();
  const window = useWindow();
  const { showMessage, messageDialog } = useMessageDialog();
  const waiting = useRemembered(readWaitingOrders);
  // A new minute or a new layout renders again without sorting again, as long as the orders and
  // the mode are the same.
  const orders = useMemo(() => sortOrders(waiting, sortMode), [waiting, sortMode]);
  const places = useSteadyPlaces(orders, sortMode);
  const holders = useTableHolders();
  // One clock for the whole grid, so that the cards reckon from the same moment.
  const now = useMinutes();
  // Leaves 24 of the window free, within limits: a window of 1024 gives 1000, one of 1600 gives
  // 1400, and one of 300 gives 280 instead of 276.
  const width = Math.min(1400, Math.max(280, window.width - 24));
  // The dialog's width is a first guess, so that the first render can count its columns. onLayout
  // then puts in the real width, without the list's padding. useState reads the guess once, so a
  // later change of the window gets here through onLayout alone.
  const [gridWidth, setGridWidth] = useState(width);
  const cardWidth = getCardWidth(gridWidth, getNumColumns(gridWidth));

  const { open } = useStableActions({
    open(id: string): void {
      // The order may have gone between drawing the card and the tap; then nothing happens.
      const order = orders.find((candidate) => candidate.id === id);
      if (!order) return;
      const { table } = order;
      // An order without a table can't be held by table, so it opens at once. The test is on the
      // key and not on the name, so a holder with an empty name still blocks.
      if (!table || !holders.has(table)) {
        actions.onRestorePendingTicket({ id, table });
        return;
      }
      const device = holders.get(table)!;
      showMessage(
        tableHeldMessage(
          t('ticket.components.pendingTickets.lockedError.title'),
          t('ticket.components.pendingTickets.lockedError.message', { table, device }),
        ),
      );
    },
  });

  return (
    <Dialog
      visible
      onClose={actions.onClose}
      title={t('ticket.components.pendingTickets.title')}
      width={width}
      share={1}
      height={Math.round(window.height * (window.width < 600 ? 0.88 : 0.92))}
      scrolls={false}
      actions={
        isOn('table_management_enabled') ? (
          <Button
            size="lg"
            icon="restaurant-outline"
            title={t('ticket.components.pendingTickets.selectTable')}
            onPress={() => {
              // The caller hears of the closing first and of the table selection second.
              actions.onClose();
              actions.onOpenTableSelection();
            }}
            style={styles.select}
          />
        ) : null
      }
    >
      {orders.length === 0 ? (
        <View style={styles.empty}>
          <EmptyState icon="restaurant-outline" title={t('ticket.components.pendingTickets.empty')} />
        </View>
      ) : (
        <>
          <Tabs
            isSolid
            tabs={SORT_MODES.map((mode) => ({
              value: mode,
              icon: ICONS[mode],
              label: t(`ticket.components.pendingTickets.sort.${mode}`),
            }))}
            value={sortMode}
            onChange={setSortMode}
            style={styles.sort}
          />
          <ScrollView style={styles.list}>
            <View style={styles.cards} onLayout={({ nativeEvent }) => setGridWidth(nativeEvent.layout.width)}>
              {places.map(({ id, entry }) => {
                // A place whose order has gone stays as a blank of a card's size, so that the
                // cards behind it don't move up under a finger.
                if (!entry) return <View key={id} style={[styles.gone, { width: cardWidth }]} />;
                // The rest is spread into the card as props, so what the card isn't to get is
                // taken out here.
                const { createdAt: _, ...order } = entry;
                return (
                  <PendingTicketCard
                    key={id}
                    {...order}
                    width={cardWidth}
                    lockedBy={order.table ? holders.get(order.table) : undefined}
                    now={now}
                    onPress={open}
                  />
                );
              })}
            </View>
          </ScrollView>
        </>
      )}
      {messageDialog}
    </Dialog>
  );
}

/**
 * The blank takes its height and margin from the card's own constants; its width is added at
 * render, as it depends on the number of columns.
 */
const styles = StyleSheet.create({
  select: { flex: 1 },
  empty: { flex: 1, justifyContent: 'center' },
  sort: { marginHorizontal: spacing.md, marginBottom: spacing.sm },
  list: { flex: 1, paddingHorizontal: spacing.snug },
  cards: { flexDirection: 'row', flexWrap: 'wrap' },
  gone: { height: CARD_HEIGHT, margin: CARD_MARGIN },
});
