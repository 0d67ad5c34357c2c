import { ticketStore } from '../../cart/ticketStore';
import { i18n } from '../../i18n/i18n';
import { remiseDeFusion } from '../../tickets/orders/mergeOrders';
import { pendingTickets } from '../../tickets/orders/pendingTickets';
import { remiseGlobaleDuTicket } from '../../tickets/orders/remiseGlobaleDuTicket';

function remiseDeTable(table: string) {
  const order = pendingTickets.findPendingTicketForTable(table);
  return order && remiseGlobaleDuTicket(order);
}

/**
 * Asks whether the order of the table `source`, or else the cart, joins that of another table, and says whose discount
 * both will have.
 */
export function mergeQuestion(number: string, source?: string): string {
  const { t } = i18n;
  const question = source
    ? t('modals.cartActions.mergeTables.message', { number })
    : t('ticket.components.mergeTickets.message', { tableNumber: number });
  const joining = source ? remiseDeTable(source) : ticketStore.getSnapshot().remiseGlobale;
  const remise = remiseDeFusion(remiseDeTable(number), joining)?.libelle;
  return remise ? `${question}\n\n${t('modals.cartActions.mergeTables.remise', { remise })}` : question;
}
