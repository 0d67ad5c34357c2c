/*
 * Checks what the upgrade steps do to stored data. Each test writes records with values that the
 * steps should replace, sets the version number of the database back and restarts the register, so
 * that the steps run while it opens. The first test starts from version 3 and expects each later
 * change; the second starts from 17 and then 45, and expects the earlier changes to stay away.
 */
import { afterEach, beforeEach, expect, test } from 'vitest';
import { platform } from '../../platform/platform';
import { freshRegister, type TestRegister } from '../../testing/freshRegister';
import { RealmService } from '../RealmService';

let register: TestRegister;
beforeEach(async () => {
  register = await freshRegister();
});
afterEach(() => register.close());

const created = new Date('2021-06-01T12:00:00Z');
const dates = { dateCreation: created, dateModification: created };

/**
 * Written with today's tables, so the tests cover what the steps do to the data, not how tables
 * are altered.
 */
function writeOldData() {
  const realm = RealmService.getRealm();
  realm.write(() => {
    realm.create('Famille', { id: 'f', libelle: 'Bar', centresProduction: ['c'] });
    realm.create('Devise', {
      id: 'usd',
      code: 'USD',
      libelle: '',
      symbole: '$',
      tauxChange: 0.9,
      actif: true,
      ordre: 0,
      ...dates,
    });
    const ticket = realm.create('Ticket', {
      id: 't',
      numero: '1',
      dateCreation: created,
      statut: 'finalise',
      totalHT: 10,
      totalTVA: 1,
      totalTTC: 11,
      codecaisse: 3,
      termine: 0,
      table: '12',
    });
    // The waiting quantity of 2 and the level of 3 are there to be reset; the rate of 8.1 is there
    // to be copied to the option.
    const ligneTicket = realm.create('LigneTicket', {
      id: 'l',
      ticket,
      quantite: 1,
      quantiteEnAttente: 2,
      prixUnitaire: 11,
      prixTotal: 11,
      tauxTVA: 8.1,
      montantTVA: 1,
      ordre: 1,
      typeLigne: 'article',
      niveauSuite: 3,
    });
    const option = { quantite: 1, prixUnitaire: 0, ordre: 1, numeroGroupe: 1, dateCreation: created };
    const amounts = { tauxTVA: 5, montantTVA: 5, montantTTC: 5 };
    realm.create('SousArticle', { id: 's', libelle: 'Lait', ligneTicket, ...option, ...amounts });
    // Has no ticket line, so there is no rate to copy and the step has to fall back to 0.
    realm.create('SousArticle', { id: 'alone', libelle: 'Sucre', ...option, ...amounts });
    realm.create('PaiementTicket', { id: 'paid', montant: 0, date: created, ticketId: 't', devise: 'USD' });
    // Names a ticket that doesn't exist, and its negative amount makes it a refund.
    realm.create('PaiementTicket', { id: 'back', montant: -2, date: created, ticketId: 'gone' });
  });
}

async function reopenAsStoredAt(version: number) {
  // Changes only the version number; the records stay as they are.
  platform.database.write({
    statements: [`PRAGMA user_version = ${version}`],
    runs: [[0]],
    first: true,
    last: true,
  });
  await register.restart();
  // Asked for again after the restart, so that the records come from the reopened database.
  const realm = RealmService.getRealm();
  return {
    realm,
    ticket: realm.find('Ticket', 't')!,
    ligne: realm.find('LigneTicket', 'l')!,
    devises: realm
      .all('Devise')
      .toArray()
      .map((devise) => devise.code),
  };
}

test('a file from the first days gets everything that came later', async () => {
  writeOldData();
  const { realm, ticket, ligne, devises } = await reopenAsStoredAt(3);
  expect(realm.find('Famille', 'f')!.centresProduction).toEqual([]);
  // The dollar is gone: the step empties the currencies before it creates the first ones.
  expect(devises).toEqual(['CHF', 'EUR']);
  expect(ticket).toMatchObject({ codecaisse: 1, termine: 1, table: null, dateComptable: created });
  expect(ticket).toMatchObject({ quantitesImprimees: '{}', exporte: false, compteurImpressionsNote: 0 });
  expect(ligne).toMatchObject({ quantiteEnAttente: 0, niveauSuite: 0 });

  const [paid, back] = [realm.find('PaiementTicket', 'paid')!, realm.find('PaiementTicket', 'back')!];
  // The link was made by matching the stored `ticketId` with the id of the ticket.
  expect(paid.ticket?.id).toBe('t');
  expect([paid.typePaiement, paid.devise]).toEqual(['normal', null]);
  expect([back.typePaiement, back.ticket]).toEqual(['retour', null]);

  // The rate of 5 gives way to the 8.1 of the line, and both amounts become 0.
  expect(realm.find('SousArticle', 's')).toMatchObject({ tauxTVA: 8.1, montantTVA: 0, montantTTC: 0 });
  expect(realm.find('SousArticle', 'alone')).toMatchObject({ tauxTVA: 0, montantTVA: 0, montantTTC: 0 });

  const [taxes, profils] = [realm.all('Taxe').toArray(), realm.all('ProfilTaxe').toArray()];
  expect([taxes.length, profils.length]).toEqual([4, 5]);
  // Seeded taxes get generated ids here, unlike the fixed ones of a new register.
  expect(taxes.some((taxe) => taxe.id.startsWith('taxe-'))).toBe(false);
  const normal = profils.find((profil) => profil.nom === 'Normal')!;
  const regles = realm.all('ProfilTaxeRegle').where({ profilId: normal.id }).toArray();
  expect(
    regles.map((regle) => [regle.condition, regle.ordre, realm.find('Taxe', regle.taxeId)?.taux]),
  ).toEqual([
    ['sur_place', 1, 8.1],
    ['emporte', 2, 2.6],
  ]);
  expect(realm.all('ProfilTaxeRegle').count()).toBe(6);
});

test('a file only gets what came after it', async () => {
  writeOldData();
  const at17 = await reopenAsStoredAt(17);
  // Version 17 isn't below 17, so that step is skipped and the table stays 12; the step for 18
  // still fills in the accounting date.
  expect(at17.ticket).toMatchObject({ codecaisse: 3, termine: 0, table: '12', dateComptable: created });
  expect(at17.devises).toEqual(['USD']);
  expect(at17.realm.all('Taxe').count()).toBe(0);

  // The restart above has just reset the first two values, so they are set anew to see which
  // survive the next one.
  at17.realm.write(() => {
    at17.ligne.niveauSuite = 2;
    at17.realm.find('SousArticle', 's')!.montantTTC = 4;
    at17.ticket.compteurImpressionsTicket = 7;
  });
  // Only the step for 46 applies now: the option's amount goes from 4 back to 0, while the level
  // of 2 and the counter of 7 stay.
  const at45 = await reopenAsStoredAt(45);
  expect(at45.ligne.niveauSuite).toBe(2);
  expect(at45.realm.find('SousArticle', 's')!.montantTTC).toBe(0);
  expect(at45.ticket.compteurImpressionsTicket).toBe(7);
});
