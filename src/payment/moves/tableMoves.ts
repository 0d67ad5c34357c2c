import type { CartItem } from '../../cart/CartItem';
import { errorText } from '../../data/errorText';
import { RealmService } from '../../data/RealmService';
import type { LigneTicket, Ticket } from '../../data/records';
import { i18n } from '../../i18n/i18n';
import { MultiCaisseSyncService } from '../../mesh/MultiCaisseSyncService';
import { ProductionPrintService } from '../../printing/ProductionPrintService';
import { plafonner } from '../../printing/plafonner';
import { itemOfDish } from '../../printing/slips/announceDishes';
import type { ProductionItem } from '../../printing/slips/ProductionItem';
import { dishOfLine, kitchenKey } from '../../tickets/copies/Dish';
import { followTickets } from '../../tickets/copies/followTickets';
import { waitingDishes } from '../../tickets/copies/knownCourses';
import { orderOfTicket } from '../../tickets/copies/storedOrders';
import { createOrderOnTable, touchOrder } from '../../tickets/orders/changeOrder';
import { aucuneCommande, findMatchingLine, LIGNE_INTROUVABLE } from '../../tickets/orders/findMatchingLine';
import { absorbOrder, choisirTicketConserve } from '../../tickets/orders/mergeOrders';
import { moveLine } from '../../tickets/orders/moveLine';
import { normaliserCode } from '../../tickets/orders/normaliserCode';
import { pendingTickets, type Table } from '../../tickets/orders/pendingTickets';
import { readyToChange } from './changeOrders';

type Refus = { readonly success: false; readonly error: string; readonly requiresMergeConfirmation?: false };

/** The other table has an order too: nothing was written, the operator must be asked. */
type Question = {
  readonly success: false;
  readonly requiresMergeConfirmation: true;
  readonly sourceTicketId: string;
  readonly destinationTicketId: string;
};

type Tables = {
  readonly sourceTableNumber: Table | null | undefined;
  readonly destinationTableNumber: Table | null | undefined;
  /** The operator has agreed that the orders of both tables become one. */
  readonly mergeIfDestinationOccupied?: boolean;
};

/** As its order names it: so it is locked, too. */
function tableText(table: Table | null | undefined): string {
  const text = String(table ?? '').trim();
  return (text && pendingTickets.findPendingTicketForTable(text)?.table) || text;
}

function fail(message: string, error: unknown): Refus {
  console.error(message, error);
  return { success: false, error: errorText(error) };
}

/** Why nothing can move between these tables now. */
function refusal(source: string, destination: string): string | null {
  for (const table of [source, destination]) {
    const { locked, deviceName } = MultiCaisseSyncService.isTableLocked(table);
    if (locked)
      return i18n.t('ticket.components.doublonTable.tableVerrouillee', { table, device: deviceName ?? '' });
  }
  const orders = pendingTickets.findPendingTicketsForTable(source).length;
  if (orders > 1) return i18n.t('ticket.components.doublonTable.fusionnerDabord', { table: source });
  return orders === 0 ? aucuneCommande(source) : null;
}

/** The orders of both tables; the newest one of the destination, if it has any. */
function ordersOf(source: string, destination: string) {
  return {
    order: pendingTickets.findPendingTicketForTable(source)!,
    occupant: pendingTickets.findPendingTicketForTable(destination),
  };
}

const ask = (order: Ticket, occupant: Ticket): Question => ({
  success: false,
  requiresMergeConfirmation: true,
  sourceTicketId: order.id,
  destinationTicketId: occupant.id,
});

/** The order has moved already: nobody waits for the notice, and one that isn't printed changes nothing. */
async function notify(failure: string, print: () => Promise<void>): Promise<void> {
  try {
    await plafonner(print);
  } catch (error) {
    console.warn(failure, error);
  }
}

/** So much of a line, for those who have such dishes of the order on paper. */
function transfere(order: Ticket, ligne: LigneTicket, quantity: number): ProductionItem {
  const { article } = ligne;
  const key = kitchenKey(dishOfLine(ligne));
  const same = orderOfTicket(RealmService.getReadable(), order).portions.filter(
    ({ dish }) => dish && kitchenKey(dish.value) === key,
  );
  return {
    article: { id: article?.id ?? '', nom: article?.libelle ?? 'Article' },
    quantity,
    centres: same.flatMap(({ course }) => course?.value.centres ?? []),
  };
}

/** What was paid before its course was called: the kitchen still has it under the old table. */
const paidInAdvance = (order: Ticket): ProductionItem[] =>
  waitingDishes(orderOfTicket(RealmService.getReadable(), order))
    .filter(({ isPaid }) => isPaid)
    .map(({ dish, niveau, quantity, centres }) => ({ ...itemOfDish(dish, niveau, centres), quantity }));

/**
 * Stored orders that become one or change their table. A slip that is still being printed is written to its order at
 * its end: all wait for that first.
 */
export const tableMoves = {
  /** Orders that several registers have taken on one table become one: the oldest takes in the others. */
  async fusionnerTicketsDeTable(
    table: Table,
  ): Promise<
    | { readonly success: true; readonly ticketId: string | null; readonly fusionnes: readonly string[] }
    | { readonly success: false; readonly error: string; readonly deviceName?: string | null }
  > {
    try {
      const changeOrders = await readyToChange(table);
      const { locked, deviceName = null } = MultiCaisseSyncService.isTableLocked(table);
      if (locked) return { success: false, error: 'table_verrouillee', deviceName };
      const orders = pendingTickets.findPendingTicketsForTable(table);
      const kept = choisirTicketConserve(orders);
      if (!kept || orders.length < 2) return { success: true, ticketId: kept?.id ?? null, fusionnes: [] };
      const { id } = kept;
      const absorbed = orders.filter((order) => order.id !== id);
      const fusionnes = absorbed.map((order) => order.id);
      await changeOrders('[MultiCaisse] Erreur sync fusion de tickets:', [...absorbed, kept], (now) => {
        for (const order of absorbed) absorbOrder(order, kept, now);
        return kept;
      });
      return { success: true, ticketId: id, fusionnes };
    } catch (error) {
      return fail('Erreur lors de la fusion des tickets de la table:', error);
    }
  },

  /** A table's order moves to another table, and into that table's order if it has one. */
  async transferPendingTicketToTable({
    sourceTableNumber,
    destinationTableNumber,
    mergeIfDestinationOccupied = false,
  }: Tables): Promise<
    | {
        readonly success: true;
        readonly merged: boolean;
        /** The order that is on the destination now. */
        readonly ticketId: string;
        readonly sourceTicketId: string;
        /** The order that was there before. */
        readonly destinationTicketId: string | null;
      }
    | Question
    | Refus
  > {
    const [source, destination] = [tableText(sourceTableNumber), tableText(destinationTableNumber)];
    if (!source || !destination) return { success: false, error: 'Tables source/destination invalides' };
    if (normaliserCode(source) === normaliserCode(destination))
      return { success: false, error: 'La table destination doit être différente' };
    try {
      const changeOrders = await readyToChange(source, destination);
      const error = refusal(source, destination);
      if (error) return { success: false, error };
      const { order, occupant } = ordersOf(source, destination);
      if (occupant && !mergeIfDestinationOccupied) return ask(order, occupant);

      const sourceTicketId = order.id;
      const destinationTicketId = occupant?.id ?? null;
      const items = [
        ...order.lignes.map((ligne) => transfere(order, ligne, ligne.quantite)),
        ...paidInAdvance(order),
      ];
      const orders = occupant ? [order, occupant] : [order];
      await changeOrders('[MultiCaisse] Erreur sync transfert table:', orders, (now) => {
        if (occupant) absorbOrder(order, occupant, now);
        else
          followTickets([order], () => {
            order.table = destination;
            touchOrder(order, now);
          });
        return occupant;
      });
      const merged = destinationTicketId !== null;
      const ticketId = destinationTicketId ?? sourceTicketId;
      const tables = { sourceTableNumber: source, destinationTableNumber: destination };
      void notify('⚠️ Notification centres de production (transfert) échouée:', () =>
        ProductionPrintService.printTableTransferNotice({ ticketId, ...tables, merged, items }),
      );
      return { success: true, merged, ticketId, sourceTicketId, destinationTicketId };
    } catch (error) {
      return fail('Erreur lors du transfert de table:', error);
    }
  },

  /** Units of one line move to another table's order, which is made if there is none. */
  async transferPendingTicketItemToTable({
    sourceTableNumber,
    destinationTableNumber,
    selectedItem,
    quantityToTransfer = 1,
    mergeIfDestinationOccupied = false,
  }: Tables & {
    /** As the cart holds it. */
    readonly selectedItem: CartItem | null | undefined;
    readonly quantityToTransfer?: number;
  }): Promise<
    | { readonly success: true; readonly destinationTicketId: string; readonly sourceTicketDeleted: boolean }
    | Question
    | Refus
  > {
    const [source, destination] = [tableText(sourceTableNumber), tableText(destinationTableNumber)];
    if (!source || !destination || !selectedItem?.article.id)
      return { success: false, error: 'Paramètres de transfert invalides' };
    if (normaliserCode(source) === normaliserCode(destination))
      return { success: false, error: 'La table destination doit être différente' };
    if (!(quantityToTransfer > 0 && Number.isFinite(quantityToTransfer)))
      return { success: false, error: 'Quantité de transfert invalide' };
    try {
      const changeOrders = await readyToChange(source, destination);
      const error = refusal(source, destination);
      if (error) return { success: false, error };
      const { order, occupant } = ordersOf(source, destination);
      const ligne = findMatchingLine(order, selectedItem, quantityToTransfer);
      if (!ligne) return { success: false, error: LIGNE_INTROUVABLE };
      if (occupant && !mergeIfDestinationOccupied) return ask(order, occupant);

      const sourceTicketId = order.id;
      const moved = transfere(order, ligne, quantityToTransfer);
      const paid = paidInAdvance(order);
      const orders = occupant ? [order, occupant] : [order];
      let destinationTicketId = '';
      await changeOrders('[MultiCaisse] Erreur sync transfert article:', orders, (now) => {
        const target = occupant ?? createOrderOnTable(order, destination, now);
        destinationTicketId = target.id;
        moveLine(order, ligne, quantityToTransfer, target, now);
        return target;
      });
      const sourceTicketDeleted = !RealmService.getReadable().find('Ticket', sourceTicketId);
      // It goes along with the last line.
      const items = sourceTicketDeleted ? [moved, ...paid] : [moved];
      const tables = { sourceTableNumber: source, destinationTableNumber: destination };
      void notify('⚠️ Notification centres production (transfert article) échouée:', () =>
        ProductionPrintService.printItemTransferNotice({ items, ...tables }),
      );
      return { success: true, destinationTicketId, sourceTicketDeleted };
    } catch (error) {
      return fail("Erreur lors du transfert d'article:", error);
    }
  },
};
