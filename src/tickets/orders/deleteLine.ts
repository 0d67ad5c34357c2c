import { RealmService } from '../../data/RealmService';
import type { LigneTicket } from '../../data/records';

/** Deletes a stored line with all that belongs to it, inside the caller's write transaction. */
export function deleteLine(ligne: LigneTicket): void {
  const realm = RealmService.getRealm();
  realm.delete(ligne.sousArticles);
  realm.delete(ligne.infos);
  realm.delete(ligne);
}
