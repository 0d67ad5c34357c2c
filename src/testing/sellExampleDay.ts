/*
 * Fills the open register with a small catalogue and six tickets whose amounts fit together, so
 * that totals worked out from them can be checked by hand. The catalogue goes in first, as the
 * tickets name its articles and payment modes by id. Each ticket is then stored in a transaction
 * of its own. The times carry no offset, so they are read in the time zone of the process.
 */
import { RealmService } from '../data/RealmService';
import { addArticle } from './addArticle';
import { sellVente } from './sellVente';

const FAMILLES = { PIZZA: 'Cuisine', BANQUET: 'Cuisine', JUS: 'Boissons', CAFÉ: 'Boissons' };

/**
 * The articles are there before the transaction that gives them their families and adds the
 * payment modes.
 */
function fillCatalogue(): void {
  const realm = RealmService.getRealm();
  for (const article of Object.keys(FAMILLES)) addArticle(article, 10);
  realm.write(() => {
    for (const [article, libelle] of Object.entries(FAMILLES)) {
      // The label is also the id, so the second article of a family meets the same record instead
      // of making another one.
      const famille = realm.createOrUpdate('Famille', { id: libelle, libelle });
      realm.createOrUpdate('Article', { id: article, famille });
    }
    const now = new Date();
    const modes = [
      ['carte', 'Carte', 'carte'],
      ['especes', 'Espèces', 'especes'],
      ['tip', 'Pourboire TPE', 'pourboire_tpe'],
    ] as const;
    // The place in the list becomes ordre: 0 for carte, 1 for especes, 2 for tip.
    for (const [ordre, [id, libelle, type]] of modes.entries())
      realm.createOrUpdate('ModePaiement', {
        id,
        libelle,
        type,
        icone: 'card',
        actif: true,
        ordre,
        dateCreation: now,
        dateModification: now,
      });
  });
}

/** 5 March 2025 in a restaurant of Zurich: three sales, and around them three tickets that don't count. */
export function sellExampleDay(): void {
  fillCatalogue();
  const noon = new Date('2025-03-05T12:00:00');
  // 38 + 12 - 5 = 45. The salad's 5 inside the pizza line is taxed at 2.6%, so 33 at 8.1% and 17
  // at 2.6% include 2.90 of tax, and a tenth less after the discount gives 2.61. The tip of 2
  // comes on top of the 45.
  sellVente({
    dateCreation: new Date('2025-03-05T12:10:00'),
    caissier: 'Marie',
    totalTTC: 45,
    totalTVA: 2.61,
    remise: 5,
    lignes: [
      {
        article: 'PIZZA',
        quantite: 2,
        prixTotal: 38,
        tauxTVA: 8.1,
        sousArticles: [{ libelle: 'SALADE', montantTTC: 5, tauxTVA: 2.6 }],
      },
      { article: 'JUS', quantite: 1, prixTotal: 12, tauxTVA: 2.6, remise: 1 },
    ],
    paiements: [
      { montant: 45, modePaiementId: 'carte', marques: ['', ' visa '] },
      { montant: 2, modePaiementId: 'tip', typePaiement: 'pourboire' },
    ],
  });
  // 28.5 taken in euros less 3.5 given back makes the 25 of the sale.
  sellVente({
    dateCreation: new Date('2025-03-05T13:00:00'),
    caissier: 'Paul',
    totalTTC: 25,
    totalTVA: 1.87,
    lignes: [{ article: 'CAFÉ', quantite: 5, prixTotal: 25, tauxTVA: 8.1 }],
    paiements: [
      { montant: 28.5, modePaiementId: 'especes', devise: 'EUR', montantDevise: 30 },
      { montant: -3.5, modePaiementId: 'especes', typePaiement: 'retour' },
    ],
  });
  // After midnight, yet one of the three sales of 5 March; the ticket of 05:00 below no longer is.
  sellVente({
    dateCreation: new Date('2025-03-06T00:30:00'),
    caissier: 'Paul',
    totalTTC: 1234.5,
    totalTVA: 92.5,
    lignes: [{ article: 'BANQUET', quantite: 12, prixTotal: 1234.5, tauxTVA: 8.1 }],
    paiements: [{ montant: 1234.5, modePaiementId: 'carte', marques: ['Mastercard'] }],
  });
  sellVente({ dateCreation: noon, totalTTC: 18, annule: true });
  // These zeros replace the register number and the finished state that sellVente would fill in.
  sellVente({ dateCreation: noon, totalTTC: 99, codecaisse: 0, termine: 0 });
  sellVente({ dateCreation: new Date('2025-03-06T05:00:00'), totalTTC: 7 });
}
