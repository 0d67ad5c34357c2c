import { SuiteService } from '../cart/courses/SuiteService';
import { RealmService } from '../data/RealmService';
import type { Imprimante } from '../data/records';
import { TextError } from '../i18n/TextError';
import { orderIdOf } from '../tickets/copies/notes';
import { tellOrder } from '../tickets/copies/tellOrder';
import { readTicket } from '../tickets/readTicket';
import { announceNow } from './slips/announceStored';
import { atEachStation, printerOf } from './slips/atEachStation';
import { callSlips } from './slips/calledDishes';
import { callsHere } from './slips/callsHere';
import { type ProductionItem, platDe, type TicketDeProduction } from './slips/ProductionItem';
import { printOnConfiguredPrinter } from './slips/printOnConfiguredPrinter';
import { slipOutbox } from './slips/slipOutbox';
import { toProductionItem } from './slips/toProductionItem';
import { itemTransferNotice, type Transfer, tableTransferNotice } from './slips/transferNotices';

type Tables = Omit<Transfer, 'date'>;

/** One notice for each station that prepares some of these dishes and has a printer. */
async function printNotices(
  items: readonly ProductionItem[],
  { sourceTableNumber, destinationTableNumber }: Tables,
  contentFor: (imprimante: Imprimante, items: readonly ProductionItem[]) => string,
): Promise<void> {
  const table = `${sourceTableNumber} > ${destinationTableNumber}`;
  const [failure] = await atEachStation(items, async (station, own) => {
    const imprimante = printerOf(station);
    const contexte = { table, numero: null, plats: own.map(platDe) };
    if (imprimante) await printOnConfiguredPrinter(imprimante, contentFor(imprimante, own), contexte);
  });
  if (failure) throw failure.error;
}

/**
 * Tells the kitchen, the bar and the other stations what to prepare. Each print goes to every station concerned; the
 * first failure is raised at the end.
 */
export const ProductionPrintService = {
  /** Announces what the stations don't know of a stored order yet. Resolves once the slips are in the printers' queues. */
  async printProductionTickets({ id }: Pick<TicketDeProduction, 'id'>): Promise<void> {
    await announceNow(id);
  },

  /**
   * Asks for a course that was announced with the order: for all that waits in it, also what was paid meanwhile. It counts
   * as called from now on, here and at the other registers, until a station is known to miss its slip. Answers whether the
   * call has come out everywhere.
   */
  async printSuiteCall(ticketId: string, niveau: number): Promise<boolean> {
    const ticket = readTicket(ticketId);
    if (!ticket) return false;
    let isOut = Promise.resolve(true);
    const isStored = await SuiteService.recordSuiteAppelee(ticketId, niveau, () => {
      isOut = slipOutbox.add(callSlips(ticket, niveau));
    });
    if (!isStored) throw new TextError('printing.callNotStored', { table: ticket.table || '?', niveau });
    const orderId = orderIdOf(RealmService.getReadable(), ticketId);
    callsHere.add(orderId, niveau);
    tellOrder(orderId);
    await slipOutbox.send();
    return isOut;
  },

  /**
   * Says that an order has moved to another table. `ticketId` is the ticket that holds it now; after a merge, `items`
   * names the dishes that came.
   */
  async printTableTransferNotice({
    ticketId,
    merged = false,
    items,
    ...tables
  }: Tables & {
    readonly ticketId?: string | null;
    readonly merged?: boolean;
    readonly items?: readonly ProductionItem[] | null;
  }): Promise<void> {
    const ticket = RealmService.getReadable().find('Ticket', ticketId ?? '');
    const moved = items?.length ? items : (ticket?.lignes.map(toProductionItem) ?? []);
    const transfer = { ...tables, date: new Date() };
    const named = ticket?.numero || ticketId || 'N/A';
    await printNotices(moved, tables, (imprimante) =>
      tableTransferNotice(imprimante, transfer, { merged, ticket: named }),
    );
  },

  /** Says that some dishes have moved to another table. */
  async printItemTransferNotice({
    items = [],
    ...tables
  }: Tables & { readonly items?: readonly ProductionItem[] }): Promise<void> {
    const transfer = { ...tables, date: new Date() };
    await printNotices(items, tables, (imprimante, own) => itemTransferNotice(imprimante, transfer, own));
  },
};
