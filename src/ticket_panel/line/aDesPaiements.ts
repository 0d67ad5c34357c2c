import { paiementStore } from '../../payment/collected/paiementStore';
import { readTicket } from '../../payment/readTicket';
import { ticketStore } from '../../sale/cart/ticketStore';

/** Whether money was taken for the open cart, or is recorded on an order that it came from. */
export function aDesPaiements(): boolean {
  const { currentPendingTicketId, absorbedTicketIds } = ticketStore.getSnapshot();
  return (
    paiementStore.getSnapshot().paiements.length > 0 ||
    [currentPendingTicketId, ...absorbedTicketIds].some((id) => readTicket(id ?? '')?.paiements.length)
  );
}
