import type { PaiementTicket, Ticket } from '../data/records';
import type { ObjectStore } from '../data/store/ObjectStore';
import { paiementsEnregistres } from './paiementsEnregistres';
import { tiroir } from './tiroir/tiroir';

/** Inside the caller's write transaction, with all that belongs to them. */
export function deleteLignes(realm: ObjectStore, { lignes }: Ticket): void {
  realm.delete(lignes.flatMap((ligne) => ligne.sousArticles));
  realm.delete(lignes.flatMap((ligne) => ligne.infos));
  realm.delete(lignes);
}

/** Inside the caller's write transaction, with their card receipts. */
export function deletePaiements(realm: ObjectStore, paiements: readonly PaiementTicket[]): void {
  tiroir.retenir(realm, paiements);
  realm.delete(paiements.flatMap((paiement) => paiement.recusCB));
  realm.delete(paiements);
}

/** Deletes everything that belongs to a ticket, inside the caller's write transaction. */
export function emptyTicket(realm: ObjectStore, ticket: Ticket): void {
  deleteLignes(realm, ticket);
  deletePaiements(realm, paiementsEnregistres(realm, ticket));
}
