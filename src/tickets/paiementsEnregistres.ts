import type { PaiementTicket, Ticket } from '../data/records';
import type { ObjectStore } from '../data/store/ObjectStore';

/** All payments of a stored ticket; some are only known by the id that they carry. */
export function paiementsEnregistres(realm: ObjectStore, { id, paiements }: Ticket): PaiementTicket[] {
  const carried = realm.all('PaiementTicket').where({ ticketId: id });
  return [...new Map([...paiements, ...carried].map((paiement) => [paiement.id, paiement])).values()];
}
