/*
 * Checks what leaves the register as an export: the full one, a single form, the unsent tickets
 * with their parts, and the failures. Each test works on a fresh register and goes through
 * `BackupService`. Expected values are mostly compared with the live store or the schema, so a new
 * property that isn't exported makes a test fail.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { BackupService } from '../backup/BackupService';
import { RealmService } from '../data/RealmService';
import { type TypeName, types } from '../data/schema/schemas';
import type { RegisterStore } from '../data/store/RegisterStore';
import { expectConsole } from '../testing/expectConsole';
import { freshRegister, type TestRegister } from '../testing/freshRegister';
import { sellExampleDay } from '../testing/sellExampleDay';
import { sellVente } from '../testing/sellVente';
import { EXPORT_TABLES } from './EXPORT_TABLES';

let register: TestRegister;
beforeEach(async () => {
  register = await freshRegister();
});
afterEach(async () => {
  vi.restoreAllMocks();
  await register.close();
});

test('every record leaves the register with all its properties, ids for links and ISO texts for dates', () => {
  sellExampleDay();
  const realm = RealmService.getRealm();
  const bar = realm.write(() => {
    const article = realm.find('Article', 'JUS')!;
    // The quotes belong to the first code and must come out unchanged, as must the order of the
    // two.
    article.codesBarre = ['"7601"', '7600'];
    const now = { actif: true, dateCreation: new Date(0) };
    // 0.1 + 0.2 is 0.30000000000000004, which shows whether a price is rounded on its way out.
    const groupe = { libelle: 'Glaçons', choixMin: 0, choixMax: 1, forcerPrix: false, prixForce: 0.1 + 0.2 };
    // Created as b, then a, so that a list sorted by id would be noticed.
    article.groupesOptions = ['b', 'a'].map((id) => realm.create('GroupeOptions', { id, ...groupe, ...now }));
    // This type has a number as its id, which must not become a text.
    realm.create('TypeBouton', { id: 7, libelle: 'Article', ...now });
    return article.famille!.id;
  });

  const exported = BackupService.exportAllData(realm);
  // Compares arrays, so the order of the tables counts as well as their names.
  expect(Object.keys(exported)).toEqual(EXPORT_TABLES.map((type) => type.toLowerCase()));
  expect(exported.article!.find(({ id }) => id === 'JUS')).toMatchObject({
    famille: bar,
    tva: null,
    codesBarre: ['"7601"', '7600'],
    groupesOptions: ['b', 'a'],
    dateCreation: expect.stringMatching(/^\d{4}-\d\d-\d\dT\d\d:\d\d:\d\d\.\d{3}Z$/),
  });
  expect(exported.groupeoptions![0]).toMatchObject({
    prixForce: 0.1 + 0.2,
    forcerPrix: false,
    sousArticles: [],
  });
  expect(exported.typebouton![0]).toMatchObject({ id: 7, icone: null });
  for (const type of EXPORT_TABLES) {
    const records = exported[type.toLowerCase()]!;
    const live = realm.all(type as TypeName).toArray();
    expect(records).toEqual(live.map((record) => BackupService.serializeForExport(record, type)));
    // Properties must come in the order of the schema, too, and none may be missing because it is
    // empty.
    for (const record of records) expect(Object.keys(record)).toEqual(Object.keys(types[type]));
  }
});

test('the data of a form is written like a record', () => {
  // Two hours ahead of UTC, so 14:34 must be written as 12:34 with its milliseconds kept.
  const dateCreation = new Date('2024-05-01T14:34:56.789+02:00');
  const form = {
    id: 'a',
    _isNew: true,
    prix: 2,
    dateCreation,
    famille: { id: 'f' },
    groupesOptions: ['g', { id: 'h' }],
  };
  // The form lacks `tva` and `codesBarre`: a missing link is written as null, a missing list as an
  // empty one. Elements of a list may be ids or objects with an id.
  expect(BackupService.serializeForExport(form, 'Article')).toMatchObject({
    id: 'a',
    prix: 2,
    dateCreation: '2024-05-01T12:34:56.789Z',
    famille: 'f',
    tva: null,
    groupesOptions: ['g', 'h'],
    codesBarre: [],
  });
  expect(BackupService.serializeForExport(form, 'Article')).not.toHaveProperty('_isNew');
  // Without a schema only plain values are kept: the list and the object are dropped, and
  // undefined becomes null.
  expect(BackupService.serializeForExport({ a: 1, b: [1], c: { id: 2 }, d: undefined }, 'Nothing')).toEqual({
    a: 1,
    d: null,
  });
});

test('the final tickets that were never sent are exported with their own lines and payments', () => {
  const realm = RealmService.getRealm();
  // Without any sale the answer has no `ticketIds`, which tells the caller that there is nothing
  // to send.
  expect(BackupService.exportIncrementalTickets(realm)).not.toHaveProperty('ticketIds');
  const ligne = { article: 'a', sousArticles: [{ libelle: 'Citron' }] };
  const sale = { lignes: [ligne, ligne], paiements: [{ montant: 5 }] };
  const [sent, ...unsent] = [1, 2, 3].map(() => sellVente(sale));
  // A pending ticket, with register code 0, which must not turn up among the unsent ones.
  sellVente({ ...sale, codecaisse: 0, termine: 0 });
  realm.write(() => {
    realm.find('Ticket', sent!)!.exporte = true;
    // Null counts as not sent, just like false.
    realm.find('Ticket', unsent[0]!)!.exporte = null;
  });

  const { data, ticketIds } = BackupService.exportIncrementalTickets(realm);
  expect(ticketIds).toEqual(unsent);
  expect(data!.ticket!.map(({ id }) => id)).toEqual(unsent);
  // Two lines for each of the two unsent tickets; those of the sent and the pending ticket are
  // left out.
  expect(data!.ligneticket!.map(({ ticket }) => ticket)).toEqual([
    unsent[0],
    unsent[0],
    unsent[1],
    unsent[1],
  ]);
  expect(data!.paiementticket!.map(({ ticket }) => ticket)).toEqual(unsent);

  // A snapshot is made of any ticket asked for, even one already sent. Its two lines have one
  // option each, hence two options.
  const snapshot = BackupService.exportTicketSnapshotForSorvak(realm, sent!)!;
  const counts = Object.entries(snapshot.data).map(([key, records]) => [key, records.length]);
  expect(Object.fromEntries(counts)).toMatchObject({
    ticket: 1,
    ligneticket: 2,
    paiementticket: 1,
    sousarticle: 2,
  });
  expect(snapshot.data.modepaiement).toEqual(data!.modepaiement);
  expect(BackupService.exportTicketSnapshotForSorvak(realm, 'none')).toBeNull();
});

test('what can’t be read fails, and an unknown type is empty', () => {
  const realm = RealmService.getRealm() as RegisterStore;
  const warn = expectConsole("Impossible d'exporter Nothing");
  // The unknown type still gets its key, with an empty list and one warning, and the types after
  // it are exported.
  expect(BackupService.exportAllData(realm, ['Nothing', 'Remise'])).toEqual({ nothing: [], remise: [] });
  expect(warn).toHaveLength(1);

  const error = expectConsole("Erreur lors de l'export");
  // A table that can't be read must make the whole export throw. An empty list in its place would
  // read as if all its records had been deleted.
  realm.memory.run('DROP TABLE "Remise"');
  expect(() => BackupService.exportAllData(realm)).toThrow('Remise');
  expect(error).toHaveLength(1);
});
