/*
 * Imports small documents into a fresh store and reads back what became of them: whole registers,
 * single values, operators with their PINs and rights, and options with the groups that list them.
 * The hooks set `realm` anew for each test, so nothing carries over from one to the next. Within a
 * test it often does: one record is imported several times, and an expectation then rests on what
 * the imports before it have stored, so their order matters.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { fillRestaurant } from '../../fakes/restaurant/fillRestaurant';
import { BackupService } from '../backup/BackupService';
import { RealmService } from '../data/RealmService';
import type { ObjectStore } from '../data/store/ObjectStore';
import { UNREADABLE_PIN } from '../operators/UNREADABLE_PIN';
import { platform } from '../platform/platform';
import { addArticle } from '../testing/addArticle';
import { expectConsole } from '../testing/expectConsole';
import { freshRegister, type TestRegister } from '../testing/freshRegister';
import { sellVente } from '../testing/sellVente';
import { EXPORT_TABLES } from './EXPORT_TABLES';

const { importData, exportAllData } = BackupService;
const now = new Date();
/**
 * Without an id, so that a test can add one or try a record that has none.
 */
const named = { nom: 'A', prenom: 'B', actif: true, dateCreation: now.toISOString() };
const groupe = { choixMin: 0, choixMax: 0, forcerPrix: false, actif: true, dateCreation: now.toISOString() };

let register: TestRegister;
let realm: ObjectStore;
beforeEach(async () => {
  register = await freshRegister();
  realm = RealmService.getRealm();
});
afterEach(async () => {
  vi.restoreAllMocks();
  await register.close();
});

const ids = (records: readonly { readonly id: unknown }[]) => records.map(({ id }) => id);
/**
 * Each name is both id and label. The import opens a transaction only if none is running, so this
 * also works inside `realm.write`.
 */
const addGroupes = (...names: string[]) =>
  importData(realm, { groupeoptions: names.map((id) => ({ id, libelle: id, ...groupe })) });

test('a whole register is read back as the same register', async () => {
  await fillRestaurant({ weeks: 1 });
  // Once over itself, which gives each operator the link beside the id of the group.
  importData(realm, exportAllData(realm));
  const before = exportAllData(realm);
  // Emptied first, so that whatever is found afterwards can only come from the import.
  realm.write(() => realm.deleteAll(...EXPORT_TABLES));
  // A trip through JSON leaves only what a saved file could hold, and the reversed keys show that
  // the result doesn't hang on the order in which a document names its tables.
  const backwards = Object.entries(JSON.parse(JSON.stringify(before))).toReversed();
  expect(importData(realm, Object.fromEntries(backwards))).toEqual([]);
  const after = exportAllData(realm);
  // The key is compared too, so that a failure names its table.
  for (const [key, records] of Object.entries(before)) expect([key, after[key]]).toEqual([key, records]);
});

test('texts become the values that they stand for, and members that are absent stay as they are', () => {
  addArticle('a', 3);
  const values = {
    prix: '12.50',
    stock: '-3.9',
    actif: '1',
    dateCreation: '2024-05-01T12:00:00Z',
    codesBarre: [7, null],
  };
  // Both keys mean one table, and the longer list wins: the empty `article` doesn't hide the
  // record under `Article`. Whole numbers are rounded down, so '-3.9' becomes -4, and the null
  // among the bar codes is dropped.
  importData(realm, { Article: [{ id: 'a', ...values, famille: 'none', unknown: 1 }], article: [] });
  expect(realm.find('Article', 'a')).toMatchObject({
    libelle: 'a',
    prix: 12.5,
    stock: -4,
    actif: true,
    dateCreation: new Date('2024-05-01T12:00:00Z'),
    codesBarre: ['7'],
  });
  // Text without a number reads as 0, whereas null empties a single value but leaves a list as it
  // was.
  importData(realm, { article: [{ id: 'a', prix: 'abc', stock: null, codesBarre: null }] });
  expect(realm.find('Article', 'a')).toMatchObject({ prix: 0, stock: null, codesBarre: ['7'] });
});

test('what can’t be stored is skipped and told, without its content', () => {
  const said = expectConsole('Éléments non importés');
  const ticket = sellVente({ lignes: [], totalTTC: 5 });
  const ligne = {
    ...exportAllData(realm, ['LigneTicket']).ligneticket![0],
    quantite: 1,
    quantiteEnAttente: 0,
  };
  const rest = { prixUnitaire: 1, prixTotal: 1, ordre: 0, typeLigne: 'article', niveauSuite: 0 };
  const skipped = importData(realm, {
    utilisateur: [
      { id: 'u', pin: '4711' },
      { ...named, pin: '4711' },
      { ...named, id: 'v', pin: '4711' },
    ],
    ligneticket: [
      { ...ligne, ...rest, id: 'l1', ticketId: ticket, tauxTva: '8.1', montantTva: '0.4' },
      { ...ligne, ...rest, id: 'l2', ticketId: 'none', tauxTVA: 1, montantTVA: 1 },
    ],
    paiementticket: [{ id: 'p', montant: 5, ticketId: ticket }],
    famille: { id: 'f' },
    tpelog: [{ id: 'x' }],
  });
  // The order is that of the import, not of the document, where `famille` comes fourth. It has no
  // id here because it's an object instead of a list, and `tpelog` has none because no such type
  // exists, so its records aren't looked at.
  expect(skipped.map(({ type, id }) => [type, id])).toEqual([
    ['Famille', null],
    ['Utilisateur', 'u'],
    ['Utilisateur', null],
    ['Tpelog', null],
    ['LigneTicket', 'l2'],
  ]);
  expect(said).toEqual([expect.stringContaining("id: 'l2'")]);
  // Neither the console nor the answer may repeat a PIN from a refused record.
  expect(`${said}${JSON.stringify(skipped)}`).not.toContain('4711');
  const stored = realm.find('Ticket', ticket)!;
  // The line was given as `ticketId` and `tauxTva`, and is found under its ticket with the rate as
  // a number.
  expect(stored.lignes[0]).toMatchObject({ id: 'l1', tauxTVA: 8.1 });
  // The payment came without a date and takes that of its ticket.
  expect(stored.paiements[0]!.date).toEqual(stored.dateCreation);
  expect(ids(realm.all('Utilisateur').toArray())).toEqual(['v']);
});

test('an operator whose PIN can’t be read never gets in without one', () => {
  const pinEncrypted = {
    v: 1,
    alg: 'aes-256-cbc',
    iv: 'AAECAwQFBgcICQoLDA0ODw==',
    d: '24Z088EIsWX6IcwV2Hth0Q==',
  };
  // Imports one operator as if sent by the given organization, and answers the PIN that is stored
  // then.
  const pinAfter = (id: string, record: object, organizationId: string | null = 'org-42') => {
    importData(realm, { utilisateur: [{ ...named, id, ...record }] }, null, { organizationId });
    return realm.find('Utilisateur', id)!.pin;
  };
  // The settings are shared by the whole program, so a copy is kept to put back below.
  const settings = { ...platform.settings };
  Object.assign(platform, { settings: { pinSecret: 'acceptance-secret-01' } });
  expect(pinAfter('a', { pinEncrypted })).toBe('4821');
  // This payload can't be read, so the PIN stored by the line above stays, even though the record
  // also says `pin: null`.
  expect(pinAfter('a', { pinEncrypted: { ...pinEncrypted, v: 2 }, pin: null })).toBe('4821');
  // A new operator has no earlier PIN to fall back on and gets the marker.
  expect(pinAfter('b', { pinEncrypted }, 'org-43')).toBe(UNREADABLE_PIN);
  // Without an organization the encrypted PIN is passed over and the plain one counts.
  expect(pinAfter('c', { pinEncrypted, pin: '1234' }, null)).toBe('1234');
  Object.assign(platform, { settings });
  expect(pinAfter('d', { pinEncrypted })).toBe(UNREADABLE_PIN);
});

test('an operator’s rights and group link go together', () => {
  importData(realm, { groupeutilisateur: ['g', 'h'].map((id) => ({ ...named, id })) });
  const groupAfter = (record: object) => {
    importData(realm, { utilisateur: [{ ...named, id: 'u', ...record }] });
    const { groupeId, groupe } = realm.find('Utilisateur', 'u')!;
    return [groupeId, groupe?.id];
  };
  expect(groupAfter({ groupeId: 'g' })).toEqual(['g', 'g']);
  expect(groupAfter({ groupe: 'h' })).toEqual(['h', 'h']);
  // A record that names neither member leaves both as they were.
  expect(groupAfter({})).toEqual(['h', 'h']);
  // A `groupeId` that is given decides, even when it's blank: the group named beside it is ignored
  // and both are cleared.
  expect(groupAfter({ groupeId: '', groupe: 'g' })).toEqual([null, undefined]);
});

test('a group gets the rights that its record names, and keeps them when it names none', () => {
  const rightsAfter = (record: object) => {
    importData(realm, { groupeutilisateur: [{ ...named, id: 'g', ...record }] });
    return ids(realm.find('GroupeUtilisateur', 'g')!.permissions);
  };
  const codes = ['VENTE_X', 'ARTICLES_X', 'X'];
  expect(rightsAfter({ permissionIds: codes, permissions: [] })).toEqual(codes);
  // The codes had no permissions yet, so the import created them, with a category taken from the
  // prefix.
  const created = codes.map((code) => realm.find('Permission', code)!.categorie);
  expect(created).toEqual(['VENTE', 'GESTION', 'ADMINISTRATION']);
  expect(rightsAfter({})).toEqual(codes);
  expect(rightsAfter({ permissions: null })).toEqual(codes);
  // An empty list of ids is a statement of its own and takes all rights away, unlike a missing or
  // null one.
  expect(rightsAfter({ permissionIds: [] })).toEqual([]);
});

test('an option moves to the one group that the back office names', () => {
  addArticle('o1', 1);
  addGroupes('g1', 'g2');
  importData(realm, { groupeoptions: [{ id: 'g1', sousArticles: ['o1', 'o1'] }] });
  const record = { id: 'o1', typeArticle: 'sous_article', groupeOptionsId: ' g2 ' };
  // The second round repeats the import under the other spelling of the key, and must neither undo
  // the move nor list the option twice.
  for (const key of ['article', 'Article']) {
    importData(realm, { [key]: [record] });
    expect(realm.find('Article', 'o1')!.groupeOptions!.id).toBe('g2');
    expect(
      realm
        .all('GroupeOptions')
        .toArray()
        .map(({ sousArticles }) => ids(sousArticles)),
    ).toEqual([[], ['o1']]);
  }
  importData(realm, { article: [{ id: 'o1', groupeOptionsId: '' }] });
  expect(realm.find('Article', 'o1')!.groupeOptions).toBeNull();
  expect(realm.find('GroupeOptions', 'g2')!.sousArticles).toEqual([]);
});

test('a restored option stays in every group that lists it', () => {
  addArticle('o1', 1);
  addGroupes('g1', 'g2', 'g3');
  const listing = (id: string) => ({ id, sousArticles: ['o1'] });
  importData(realm, { groupeoptions: [listing('g3')] });
  // The article's own link to g2 takes it neither out of g1, which the same document lists, nor
  // out of g3, which listed it before.
  importData(realm, {
    article: [{ id: 'o1', typeArticle: 'sous_article', groupeOptions: 'g2' }],
    groupeoptions: [listing('g1'), listing('g2')],
  });
  expect(
    realm
      .all('GroupeOptions')
      .toArray()
      .map(({ sousArticles }) => ids(sousArticles)),
  ).toEqual([['o1'], ['o1'], ['o1']]);
});

// Every case starts with o1 linked to g1 and listed by g1 and g2; the last column is what g1, g2
// and g3 list afterwards. A changed `groupeOptions` takes it out of g1 alone, while a changed
// `groupeOptionsId` takes it out of g2 as well.
test.each([
  ['its link again', { groupeOptionsId: 'g1' }, [['o1'], ['o1'], []]],
  ['another link', { groupeOptions: 'g3' }, [[], ['o1'], ['o1']]],
  ['no link', { groupeOptions: null }, [[], ['o1'], []]],
  ['another only group', { groupeOptionsId: 'g3' }, [[], [], ['o1']]],
])('an option with a new price and %s leaves only the group that it was linked to', (_, link, groups) => {
  addArticle('o1', 1);
  addGroupes('g1', 'g2', 'g3');
  const listing = ['g1', 'g2'].map((id) => ({ id, sousArticles: ['o1'] }));
  importData(realm, { article: [{ id: 'o1', typeArticle: 'sous_article', groupeOptions: 'g1' }] });
  importData(realm, { groupeoptions: listing });
  importData(realm, { article: [{ id: 'o1', prix: 2, ...link }] });
  expect(Array.from(realm.all('GroupeOptions'), ({ sousArticles }) => ids(sousArticles))).toEqual(groups);
});

test('a group that an article no longer offers isn’t asked for at its sale', () => {
  addArticle('a', 1);
  addGroupes('g1', 'g2');
  // Looks from the side of the groups, where an article has to vanish once its own list no longer
  // names them.
  const offering = () =>
    realm
      .all('GroupeOptions')
      .toArray()
      .map(({ articles }) => ids(articles));
  importData(realm, { article: [{ id: 'a', groupesOptions: ['g1', 'g2'] }] });
  expect(offering()).toEqual([['a'], ['a']]);
  importData(realm, { article: [{ id: 'a', groupesOptions: ['g2'] }] });
  expect(offering()).toEqual([[], ['a']]);
  importData(realm, { article: [{ id: 'a', libelle: 'b' }] });
  expect(offering()).toEqual([[], ['a']]);
});

test('an import belongs to its caller’s transaction', () => {
  expectConsole("Erreur lors de l'import des données");
  expect(() =>
    realm.write(() => {
      // This joins the transaction around it, so the error below takes the group back along with
      // everything else.
      addGroupes('g1');
      throw new Error('Changed my mind');
    }),
  ).toThrow('Changed');
  expect(realm.all('GroupeOptions').exists()).toBe(false);
  // The failure is logged and still reaches the caller.
  expect(() => importData(realm, null)).toThrow();
});
