import type { PaymentEntry } from '../cart/paiements/PaymentEntry';
import { copyFields } from '../data/copyFields';
import { RealmService } from '../data/RealmService';
import type { TicketLu } from './readTicket';

/** The payments of a stored ticket as the payment store takes them, with their modes and card receipts. */
export function paiementsDuTicket({ paiements }: Pick<TicketLu, 'paiements'>): PaymentEntry[] {
  const realm = RealmService.getReadable();
  return paiements.map(({ ticketId: _, ...paiement }) => {
    const mode = realm.find('ModePaiement', paiement.modePaiementId ?? '');
    return { ...paiement, modePaiement: mode && copyFields('ModePaiement', mode) };
  });
}
