import type { Ticket } from '../data/records';
import type { ObjectStore } from '../data/store/ObjectStore';
import { paiementsEnregistres } from './paiementsEnregistres';

/** Deletes everything that belongs to a ticket, inside the caller's write transaction. */
export function emptyTicket(realm: ObjectStore, ticket: Ticket): void {
  const { lignes } = ticket;
  realm.delete(lignes.flatMap((ligne) => ligne.sousArticles));
  realm.delete(lignes.flatMap((ligne) => ligne.infos));
  realm.delete(lignes);
  const paiements = paiementsEnregistres(realm, ticket);
  realm.delete(paiements.flatMap((paiement) => paiement.recusCB));
  realm.delete(paiements);
}
