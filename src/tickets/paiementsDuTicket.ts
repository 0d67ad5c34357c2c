import type { PaymentEntry } from '../cart/paiements/PaymentEntry';
import type { TicketLu } from './readTicket';

/** The payments of a stored ticket as the payment store takes them, card receipts included. */
export function paiementsDuTicket({ paiements }: Pick<TicketLu, 'paiements'>): PaymentEntry[] {
  return paiements.map(({ ticketId: _, ...paiement }) => paiement);
}
