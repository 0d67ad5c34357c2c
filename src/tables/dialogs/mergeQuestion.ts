import { ticketStore } from '../../cart/ticketStore';
import type { Ticket } from '../../data/records';
import { i18n } from '../../i18n/i18n';
import { texteDeRemise } from '../../payment_modes/texteDeRemise';
import { remiseDeFusion } from '../../tickets/orders/mergeOrders';
import { nameOfOrder } from '../../tickets/orders/nameOfOrder';
import { pendingTickets } from '../../tickets/orders/pendingTickets';
import { remiseGlobaleDuTicket } from '../../tickets/orders/remiseGlobaleDuTicket';

const { findPendingTicketById, findPendingTicketForTable } = pendingTickets;
const remiseDe = (order: Ticket | null) => order && remiseGlobaleDuTicket(order);

/**
 * Asks whether the order of the table `source`, or else the cart, joins that of another table, and says whose discount
 * both will have. An order without a table is known by its `id` alone.
 */
export function mergeQuestion(number: string, source?: string, id?: string): string {
  const { t } = i18n;
  const order = id ? findPendingTicketById(id) : findPendingTicketForTable(number);
  const question = source
    ? t('modals.cartActions.mergeTables.message', { number })
    : number
      ? t('ticket.components.mergeTickets.message', { tableNumber: number })
      : `${order ? `${nameOfOrder(order)}\n\n` : ''}${t('ticket.components.mergeTickets.messageTicket')}`;
  const joining = source
    ? remiseDe(findPendingTicketForTable(source))
    : ticketStore.getSnapshot().remiseGlobale;
  const kept = remiseDeFusion(remiseDe(order), joining);
  if (!kept) return question;
  const remise = `${kept.libelle} (${texteDeRemise(kept)})`;
  return `${question}\n\n${t('modals.cartActions.mergeTables.remise', { remise })}`;
}
