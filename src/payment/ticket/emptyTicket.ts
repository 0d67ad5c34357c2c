import type { Ticket } from '../../data/records';
import type { ObjectStore } from '../../data/store/ObjectStore';

/** Deletes everything that belongs to a ticket, inside the caller's write transaction. */
export function emptyTicket(realm: ObjectStore, ticket: Ticket): void {
  const { lignes } = ticket;
  realm.delete(lignes.flatMap((ligne) => ligne.sousArticles));
  realm.delete(lignes.flatMap((ligne) => ligne.infos));
  realm.delete(lignes);
  // Some payments are only known by the id that they carry.
  const paiements = new Map(
    [...ticket.paiements, ...realm.all('PaiementTicket').where({ ticketId: ticket.id })].map((paiement) => [
      paiement.id,
      paiement,
    ]),
  );
  realm.delete([...paiements.values()].flatMap((paiement) => paiement.recusCB));
  realm.delete(paiements.values());
}
