import { copyFields } from '../../data/copyFields';
import { generateUUID } from '../../data/generateUUID';
import { exactAmount } from '../../data/money/roundToStep';
import { RealmService } from '../../data/RealmService';
import type { LigneTicket, Ticket } from '../../data/records';

/**
 * Gives a stored line another quantity and total, inside the caller's write transaction. Its discount, its VAT and
 * what its options take of it follow in proportion.
 */
export function resizeLine(ligne: LigneTicket, quantite: number, prixTotal: number): void {
  const ofQuantity = ligne.quantite ? quantite / ligne.quantite : 0;
  const ofTotal = ligne.prixTotal ? prixTotal / ligne.prixTotal : ofQuantity;
  ligne.quantite = exactAmount(quantite);
  ligne.prixTotal = exactAmount(prixTotal);
  ligne.remise = (ligne.remise ?? 0) * ofQuantity;
  ligne.montantTVA *= ofTotal;
  for (const option of ligne.sousArticles) {
    option.montantTVA *= ofTotal;
    option.montantTTC *= ofTotal;
  }
}

/** The same line once more, at the end of another order, inside the caller's write transaction. */
export function copyLine(ligne: LigneTicket, ticket: Ticket, dateCreation: Date): LigneTicket {
  const realm = RealmService.getRealm();
  const { article, tva, infos, sousArticles } = ligne;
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

/** Deletes a stored line with all that belongs to it, inside the caller's write transaction. */
export function deleteLine(ligne: LigneTicket): void {
  const realm = RealmService.getRealm();
  realm.delete(ligne.sousArticles);
  realm.delete(ligne.infos);
  realm.delete(ligne);
}
