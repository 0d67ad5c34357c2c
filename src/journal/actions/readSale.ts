import { i18n } from '../../i18n/i18n';
import { readTicket, type TicketLu } from '../../tickets/readTicket';

/** The sale as it is stored now: another register may have cancelled it meanwhile. Fails unless it can be changed so. */
export function readSale(id: string, wanted: { readonly annule: boolean }): TicketLu {
  const ticket = readTicket(id);
  if (!ticket) throw new Error(i18n.t('modals.ticketActions.errors.ticketGone'));
  if (Boolean(ticket.annule) === wanted.annule) return ticket;
  throw new Error(
    i18n.t(
      wanted.annule
        ? 'modals.ticketActions.dialogs.notCancelled'
        : 'modals.ticketActions.errors.alreadyCancelled',
    ),
  );
}
