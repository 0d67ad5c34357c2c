/*
 * Duplicates a stored line as new records, its infos and options included, so that the original
 * can be changed or deleted without touching the copy. Amounts are taken over unchanged; resizing
 * is left to the caller.
 */
import { copyFields } from '../../data/copyFields';
import { generateUUID } from '../../data/generateUUID';
import { RealmService } from '../../data/RealmService';
import type { LigneTicket, Ticket } from '../../data/records';

/** The same line once more, at the end of another order, inside the caller's write transaction. */
export function copyLine(ligne: LigneTicket, ticket: Ticket, dateCreation: Date): LigneTicket {
  const realm = RealmService.getRealm();
  const { article, tva, infos, sousArticles } = ligne;
  // The copied fields come first, so that the new id and the target ticket override them.
  const copy = realm.create('LigneTicket', {
    ...copyFields('LigneTicket', ligne),
    id: generateUUID(),
    ticket,
    article,
    tva,
  });
  copy.infos = infos.map((info) =>
    realm.create('InfosLigne', {
      ...copyFields('InfosLigne', info),
      id: generateUUID(),
      ligneTicket: copy,
      dateCreation,
    }),
  );
  copy.sousArticles = sousArticles.map((option) =>
    realm.create('SousArticle', {
      ...copyFields('SousArticle', option),
      id: generateUUID(),
      ligneTicket: copy,
      dateCreation,
    }),
  );
  ticket.lignes = [...ticket.lignes, copy];
  return copy;
}
