import { i18n } from '../../i18n/i18n';
import { remiseDeFusion } from '../../tickets/orders/mergeOrders';
import { pendingTickets } from '../../tickets/orders/pendingTickets';

/** Asks whether a table's order joins that of another table, and says whose discount both will have. */
export function mergeQuestion(source: string, number: string): string {
  const question = i18n.t('modals.cartActions.mergeTables.message', { number });
  const kept = pendingTickets.findPendingTicketForTable(number);
  const absorbed = pendingTickets.findPendingTicketForTable(source);
  const remise = kept && absorbed && remiseDeFusion(kept, absorbed)?.libelle;
  return remise ? `${question}\n\n${i18n.t('modals.cartActions.mergeTables.remise', { remise })}` : question;
}
