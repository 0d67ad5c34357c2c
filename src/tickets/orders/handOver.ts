import { RealmService } from '../../data/RealmService';
import type { Ticket } from '../../data/records';
import { paiementsEnregistres } from '../paiementsEnregistres';
import { fusionnerCommentaires } from './mergeRules';

/** The note and the payments of an order go to another one, inside the caller's write transaction. */
export function handOver(from: Ticket, to: Ticket): void {
  const paiements = paiementsEnregistres(RealmService.getRealm(), from);
  for (const paiement of paiements) {
    paiement.ticket = to;
    paiement.ticketId = to.id;
  }
  to.paiements = [...to.paiements, ...paiements];
  to.commentaire = fusionnerCommentaires(to.commentaire, from.commentaire);
}
