/*
 * Builds a waiting ticket and its single line in one Realm write, so that neither is stored
 * without the other. The price carries no tax, which keeps the totals of ticket and line equal.
 */
import { generateUUID } from '../data/generateUUID';
import { RealmService } from '../data/RealmService';
import type { Ticket } from '../data/records';

type More = Partial<
  Pick<
    Ticket,
    | 'dateModification'
    | 'compteurImpressionsNote'
    | 'caissier'
    | 'utilisateur'
    | 'codecaisse'
    | 'termine'
    | 'commentaire'
  >
>;

/** Stores an order of one line that waits to be paid, and gives its id. */
export function addWaitingOrder(
  table: string | null,
  totalTTC: number,
  dateCreation = new Date(),
  more: More = {},
): string {
  const realm = RealmService.getRealm();
  const id = generateUUID();
  realm.write(() => {
    // The count is read before the ticket exists, so the first one in an empty Realm gets 00-0001.
    // `more` comes last and replaces defaults such as `caissier`.
    const ticket = realm.create('Ticket', {
      id,
      numero: `00-${String(realm.all('Ticket').count() + 1).padStart(4, '0')}`,
      dateCreation,
      dateComptable: dateCreation,
      statut: 'en_attente',
      totalHT: totalTTC,
      totalTVA: 0,
      totalTTC,
      caissier: 'Vendeur',
      codecaisse: 0,
      termine: 0,
      table,
      exporte: false,
      ...more,
    });
    const prix = { prixUnitaire: totalTTC, prixTotal: totalTTC, tauxTVA: 0, montantTVA: 0 };
    const place = { ordre: 0, typeLigne: 'article', niveauSuite: 0 };
    // The line points back to its ticket, so the ticket has to be created first and receives its
    // lines afterwards.
    ticket.lignes = [
      realm.create('LigneTicket', {
        ...{ id: generateUUID(), ticket, article: null, quantite: 1, quantiteEnAttente: 0 },
        ...prix,
        ...place,
      }),
    ];
  });
  return id;
}
