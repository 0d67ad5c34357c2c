import { generateUUID } from '../src/data/generateUUID';
import type { ObjectStore } from '../src/data/store/ObjectStore';

/**
 * A sale of fifty records: the ticket, its lines with an option each second time, and two payments. Their ids are made
 * like real ones: in sequence they would hide a part of what the indexes cost.
 */
export function sell(realm: ObjectStore): void {
  const dateCreation = new Date();
  const articles = realm.all('Article').limit(31).toArray();
  realm.write(() => {
    const totals = { totalHT: 90, totalTVA: 10, totalTTC: 100 };
    const ticket = realm.create('Ticket', {
      id: generateUUID(),
      numero: '01-0001',
      dateCreation,
      statut: 'termine',
      codecaisse: 1,
      ...totals,
    });
    ticket.lignes = articles.map((article, ordre) => {
      const amounts = {
        quantite: 1,
        quantiteEnAttente: 0,
        prixUnitaire: 5,
        prixTotal: 5,
        tauxTVA: 8.1,
        montantTVA: 0.4,
      };
      const ligne = realm.create('LigneTicket', {
        id: generateUUID(),
        ticket,
        article,
        ordre,
        typeLigne: 'article',
        niveauSuite: 0,
        ...amounts,
      });
      if (ordre % 2 === 0) {
        const free = { prixUnitaire: 0, tauxTVA: 8.1, montantTVA: 0, montantTTC: 0 };
        ligne.sousArticles = [
          realm.create('SousArticle', {
            id: generateUUID(),
            ligneTicket: ligne,
            libelle: 'Sans glace',
            quantite: 1,
            ordre: 0,
            numeroGroupe: 0,
            dateCreation,
            ...free,
          }),
        ];
      }
      return ligne;
    });
    ticket.paiements = [60, 40].map((montant) =>
      realm.create('PaiementTicket', { id: generateUUID(), montant, date: dateCreation, ticket }),
    );
  });
}
