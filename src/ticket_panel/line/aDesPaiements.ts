import { hasDoubtfulPayment } from '../../cart/paiements/hasUnstoredMoney';
import { paiementStore } from '../../cart/paiements/paiementStore';
import { ticketStore } from '../../cart/ticketStore';
import { readTicket } from '../../tickets/readTicket';

/** Whether money was taken for the open cart, or is recorded on an order that it came from. */
export function aDesPaiements(): boolean {
  const { currentPendingTicketId, absorbedTicketIds } = ticketStore.getSnapshot();
  return (
    paiementStore.getSnapshot().paiements.length > 0 ||
    hasDoubtfulPayment() ||
    [currentPendingTicketId, ...absorbedTicketIds].some((id) => readTicket(id ?? '')?.paiements.length)
  );
}
