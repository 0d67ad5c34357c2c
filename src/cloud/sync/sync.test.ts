/*
 * Runs whole syncs of a paired register against a fake back office and checks what both sides hold
 * afterwards and what went over the wire. A test puts rows into the register with here() and into
 * the house with there() or house().write(), lets sync() or settle() run, and reads the outcome
 * with ids(), thereNow() and sent(). The tests share `running`, which is made anew before each
 * one. sent() empties the list of heard requests, so what it answers depends on when it was last
 * called. Lost or odd answers are ordered beforehand with running.office.fail().
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import type { Fault } from '../../../fakes/back_office/startBackOffice';
import { CalculTvaService } from '../../cart/vat/CalculTvaService';
import { ConfigAuthorityService } from '../../data/ConfigAuthorityService';
import { RealmService } from '../../data/RealmService';
import type { TypeName } from '../../data/schema/schemas';
import { STAND_IN } from '../../data/standIns';
import { UNREADABLE_PIN } from '../../operators/UNREADABLE_PIN';
import { UserInitializationService } from '../../operators/UserInitializationService';
import { UserService } from '../../operators/UserService';
import { ModePaiementService } from '../../payment_modes/ModePaiementService';
import { platform } from '../../platform/platform';
import { exportAllData } from '../../records/exportRecords';
import { importData } from '../../records/importData';
import { serializeForExport } from '../../records/serializeForExport';
import { addArticle } from '../../testing/addArticle';
import { addPlan } from '../../testing/addPlan';
import { addPrinter } from '../../testing/addPrinter';
import { expectConsole } from '../../testing/expectConsole';
import { pairedRegister } from '../../testing/pairedRegister';
import { seedManager } from '../../testing/seedManager';
import { sellVente } from '../../testing/sellVente';
import { syncFully as sync } from '../../testing/syncFully';
import { changeCatalogMaps } from '../client/catalogMaps';
import { SEEDING_OPEN } from '../client/deviceState';
import { CatalogCloudEditGateway } from '../edits/CatalogCloudEditGateway';
import { switchByProfile } from '../profile/profileFlags';
import { replaceBase } from '../replaceBase';
import { SorvakCloudService } from '../SorvakCloudService';
import { SeedingService } from '../seeding/SeedingService';
import { seedingRecord } from '../seeding/seedingRecord';
import type { CatalogPushOperation } from './buildPushOperations';
import { CATALOG_TYPES, type CatalogEntity } from './REALM_EXPORT_KEYS';

const PUSH = 'POST catalog/push';
const PULL = 'GET catalog/pull';
const DATE = new Date('2024-01-01T00:00:00.000Z');
const dates = { dateCreation: DATE, dateModification: DATE };

let running: Awaited<ReturnType<typeof pairedRegister>>;
// The payment modes go so that ids('ModePaiement') names just what a test has stored itself. The
// manager, whom the tests know as chef, is needed because a pull after which nobody could manage
// is stored without its operators.
beforeEach(async () => {
  running = await pairedRegister();
  const realm = RealmService.getRealm();
  realm.write(() => {
    realm.deleteAll('ModePaiement');
    seedManager(realm, { pin: '4711', ...dates });
  });
});
// A test that makes the back office master leaves the catalogue locked in a service that outlives
// the register, so the lock is taken off here before the next one starts.
afterEach(async () => {
  vi.restoreAllMocks();
  ConfigAuthorityService.setCatalogLocked(false);
  await running.close();
});

const house = () => running.office.house;
/**
 * Sorted, so that the expectations don't depend on the order in which the store keeps its rows.
 */
const ids = (type: TypeName) => Array.from(RealmService.getRealm().all(type), ({ id }) => String(id)).sort();

/**
 * The code is the id unless a test says otherwise. mergeDoubleSeeds looks for doubles by their
 * code, so taxes made without one don't count as doubles of each other.
 */
const taxe = (id: string, taux = 8.1, code = id) => ({
  ...{ id, code, libelle: id, taux, actif: true, ordre: 0, inclureDansPrix: true },
  ...dates,
});
const ecran = (id: string) => ({
  ...{ id, nomEcran: id, ecranVisible: true, idMenuKiosk: '1', ordre: 0, couleur: '#fff' },
  ...dates,
});
/**
 * The second argument ties the button to its screen: by this field removeCatalogRow finds the
 * buttons that go with a screen.
 */
const bouton = (id: string, idEcranMenuKiosk: string) => ({
  ...{
    id,
    idEcranMenuKiosk,
    libelleBouton: id,
    visibiliteBouton: true,
    typeBouton: 1,
    ordre: 0,
    couleur: '#f00',
  },
  ...dates,
});
const salle = (id: string) => ({ id, nom: id, ordre: 0, actif: true, largeur: 10, hauteur: 10, ...dates });

/** Stores a row here. */
function here(entity: CatalogEntity, ...rows: object[]): void {
  // For a row that exists already, the id and the changed fields are enough: createOrUpdate leaves
  // the others as they are, and many tests count on that.
  const realm = RealmService.getRealm();
  realm.write(() => {
    for (const row of rows) realm.createOrUpdate(CATALOG_TYPES[entity], row as { id: string });
  });
}
/** Stores a row in the back office, as another register would have sent it. */
function there(entity: CatalogEntity, ...rows: { readonly id: string }[]): void {
  // The way through JSON turns dates into strings, so the house holds what would have come over
  // the wire and not objects that the test still has in hand.
  for (const row of rows)
    house().write(
      `${entity}:${row.id}`,
      JSON.parse(JSON.stringify(serializeForExport(row, CATALOG_TYPES[entity]))),
    );
}
/**
 * Undefined for a row that was deleted there as well as for one that the house never had.
 */
const thereNow = (key: string) => house().rows.get(key)?.payload;
/** What the register has sent since this was last asked. */
function sent(): string[] {
  // splice(0) takes out everything heard so far, the pulls too. Call it before the step that is to
  // be watched if earlier pushes shouldn't count. A deletion reads "delete taxe:t2", any other
  // operation "taxe:t2", also when the house has refused it.
  const pushes = running.office.heard.splice(0).filter(({ request }) => request === PUSH);
  return pushes.flatMap(({ body }) =>
    (body.operations as CatalogPushOperation[]).map(
      ({ entityType, id, deleted }) => `${deleted ? 'delete ' : ''}${entityType}:${id}`,
    ),
  );
}

/** Both sides have the same, and the register knows it. */
async function settle(): Promise<void> {
  // Twice, because a first sync may only listen, and what it leaves open goes with the second. The
  // last line throws away what was heard meanwhile, so that the next sent() starts from nothing.
  await sync();
  await sync();
  sent();
}

// Rows with the STAND_IN values exist here merely so that a sale can name them. If they were sent,
// the house would get articles and operators made of little more than a name.
test('an article and an operator that are only known by what another register sold are never sent, and the fetched ones take their place', async () => {
  const article = { id: 'plat', libelle: 'Plat', prix: 9, prixType: 'unique', ...dates };
  await settle();
  here('article', { ...article, ...STAND_IN.Article, actif: false });
  const anna = { id: 'anna', nom: 'Rochat', prenom: '', ...dates };
  here('utilisateur', { ...anna, ...STAND_IN.Utilisateur, actif: false });
  // Even a full push leaves the two out. That it would otherwise send them, changed or not, shows
  // at the end of the test, where it names both.
  await sync({ forceFullPush: true });
  expect(sent()).not.toEqual(expect.arrayContaining([expect.stringMatching(/plat|anna/)]));
  there('article', {
    ...article,
    libelle: 'Plat du midi',
    typeArticle: 'normal',
    actif: true,
  } as typeof article);
  house().write('utilisateur:anna', { ...anna, prenom: 'Anna', actif: true });
  await sync();
  // storePulled calls endStandIn before it looks at what is known already, so the fetched row
  // replaces the placeholder instead of being passed over as old.
  const stored = RealmService.getReadable().find('Article', 'plat');
  expect(stored).toMatchObject({ libelle: 'Plat du midi', typeArticle: 'normal', actif: true });
  expect(RealmService.getReadable().find('Utilisateur', 'anna')).toMatchObject({
    ...{ prenom: 'Anna', actif: true, groupeId: null },
  });
  await sync({ forceFullPush: true });
  expect(sent()).toEqual(expect.arrayContaining(['article:plat', 'utilisateur:anna']));
});

test('an article that was deleted there and had been sold here isn’t sent as a new one', async () => {
  // The house takes new rows here, so nothing but the register's own judgement keeps the deleted
  // article from going back there.
  house().takesCreations = true;
  there('taxe', taxe('t1'));
  const article = { id: 'plat', libelle: 'Plat', prix: 9, prixType: 'unique', actif: true, ...dates };
  const plat = { ...article, typeArticle: 'normal' };
  there('article', plat);
  await settle();
  // Another register has sold one that this one never had.
  here('article', { ...article, id: 'theirs', ...STAND_IN.Article, actif: false });
  sellVente({ lignes: [{ article: 'plat' }, { article: 'theirs' }] });
  // A write without a payload is a deletion. Both articles were sold, so removeCatalogRow switches
  // them off instead of deleting them, and both ids are still here after the sync.
  for (const id of ['plat', 'theirs']) house().write(`article:${id}`);
  await sync();
  expect(ids('Article')).toEqual(['plat', 'theirs']);
  // As when its category goes, too.
  for (const id of ['plat', 'theirs']) here('article', { id, dateModification: new Date() });
  await sync();
  expect(sent()).toEqual([]);
  // An earlier version had left it like this.
  here('article', { id: 'plat', typeArticle: 'normal' });
  // The noted fingerprint no longer fits the row, which makes the article look like one that was
  // pushed before and then edited here. It still mustn't go out.
  await changeCatalogMaps(({ fingerprints }) => Object.assign(fingerprints, { 'article:plat': 'former' }));
  await sync();
  expect(sent()).toEqual([]);
  there('article', plat);
  await sync();
  // Once the house has the article again, it is on sale here again, too: having been switched off
  // doesn't stick to it.
  expect(RealmService.getRealm().find('Article', 'plat')).toMatchObject({
    typeArticle: 'normal',
    actif: true,
  });
});

// Builds the register's notes by hand, so that each row stands for one case: t1 is unchanged, t2
// has no fingerprint and counts as changed, a9 has a version but no row here and counts as
// deleted, and e1 is of a type that is pulled whole.
test('what has changed here is sent with the version that it had, and since then the rest is asked for', async () => {
  there('taxe', taxe('t1'));
  await settle();
  here('taxe', taxe('t1'), taxe('t2'));
  here('ecran', ecran('e1'));
  await SorvakCloudService.setCatalogPushFingerprints({});
  const local = await import('./localCatalogue').then(({ readLocalCatalogue }) => readLocalCatalogue());
  // The fingerprints are those that the register reckons itself, so the rows that have one are
  // sure to look unchanged. Leaving out t2 is what makes it the one row to send.
  const known = [...local]
    .map(([key, row]) => [key, row.fingerprint] as const)
    .filter(([key]) => key !== 'taxe:t2');
  await SorvakCloudService.setCatalogPushFingerprints(Object.fromEntries(known));
  await SorvakCloudService.setCatalogVersions({
    'taxe:t1': '2024-05-01T09:30:00.000Z',
    'taxe:t2': 7,
    'article:a9': '2024-05-02T08:00:00.000Z',
    'ecran:e1': '2024-05-03T00:00:00.000Z',
  });
  const results = [
    { entityType: 'taxe', id: 't2', ok: true },
    { entityType: 'article', id: 'a9', ok: true, deleted: true },
  ];
  // This answer confirms both operations without giving new versions, so the since_map of the pull
  // that follows comes from the dates set above.
  running.office.fail(PUSH, { says: { results } });
  running.office.heard.splice(0);
  await sync();

  // The pattern wants "push" at the end and so passes over push-creates-context, which would
  // otherwise shift the two requests.
  const [push, pull] = running.office.heard.filter(({ request }) => /push$|pull/.test(request));
  // The kind of version decides the field: the number 7 goes as expected_version, a date as
  // expected_updated_at.
  expect(push!.body.operations).toEqual([
    { entityType: 'taxe', id: 't2', payload: expect.objectContaining({ taux: 8.1 }), expected_version: 7 },
    { entityType: 'article', id: 'a9', deleted: true, expected_updated_at: '2024-05-02T08:00:00.000Z' },
  ]);
  // For taxe, sinceMapOf takes the latest of t1's date and 7, which read as a date is 7
  // milliseconds after 1970, so t1's date wins. The screen's type is mirrored and isn't named,
  // which means that it is pulled whole. The confirmed deletion of a9 leaves no date for article.
  expect(pull!.request).toBe(`${PULL}?since_map=%7B%22taxe%22%3A%222024-05-01T09%3A30%3A00.000Z%22%7D`);
});

test.each([
  ['names what it has none of', false],
  ['leaves it out', true],
])(
  'a catalogue adopted from a house that %s replaces this one, and what was sold keeps its name',
  async (_, leavesOutEmptyLists) => {
    // A house can answer with an empty list for a type or not name the type at all. An adoption
    // has to come to the same result either way.
    Object.assign(house(), { leavesOutEmptyLists });
    // The house has no operators. Taking that over would remove the last manager, so storePulled
    // writes a second time without the operators and warns.
    expectConsole('[ProgrammationSync] Operators left out');
    for (const id of ['a1', 'a2', 'a3']) addArticle(id, 3);
    for (const article of ['a1', 'a2']) sellVente({ lignes: [{ article }] });
    here('ecran', ecran('e1'));
    here('salle', salle('s1'));
    here('taxe', taxe('own'));
    there('article', { ...RealmService.getRealm().find('Article', 'a1')!, id: 'a1', prix: 9 } as {
      id: string;
    });
    there('ecran', ecran('e9'));
    await seedingRecord.begin('adopt_bo');
    await sync();

    const realm = RealmService.getRealm();
    // a1 was sold and is in the house, so it takes the price 9 from there. a2 was sold but isn't
    // there, so it is switched off and stays. a3 was never sold and goes.
    expect(ids('Article')).toEqual(['a1', 'a2']);
    expect(realm.find('Article', 'a1')).toMatchObject({ prix: 9, actif: true });
    expect(realm.find('Article', 'a2')).toMatchObject({ actif: false });
    // The house has no taxes, without which nobody can sell.
    expect([ids('Ecran'), ids('Salle'), ids('Taxe')]).toEqual([['e9'], [], ['own']]);
    // The lines of the old tickets must still find their articles, which is why a2 couldn't simply
    // be deleted.
    expect(Array.from(realm.all('LigneTicket'), ({ article }) => article?.id)).toEqual(['a1', 'a2']);
    expect(sent()).toEqual([]);
    // The note of the adoption goes once everything is stored. The sync after it shows that a2 and
    // the tax, which the house doesn't have, aren't offered there as new rows.
    expect(await seedingRecord.read()).toBeNull();
    await sync();
    expect(sent()).toEqual([]);
  },
);

/** A category with its dish, its prep station, that one's printer, and its VAT, all of this name. */
const carte = (id: string) => {
  const centre = { ...{ libelle: id, imprimanteId: id, espacementEntete: 0, nombreTickets: 1 }, ...dates };
  const no = { unArticleParBon: false, imprimerNomCentre: false, imprimerDateHeure: false };
  const plain = {
    imprimerQuantitesSousArticles: false,
    imprimerNomVendeur: false,
    neParCumulerArticles: false,
  };
  const printer = { libelle: id, modele: 'EPSON', largeurCaracteres: 42, typeConnexion: 'IP', actif: true };
  const article = { libelle: id, prix: 9, prixType: 'unique', typeArticle: 'normal', actif: true };
  const profil = { id, nom: id, description: '', actif: true, ordre: 0, ...dates };
  const regle = { id, profilId: id, taxeId: id, condition: 'tous', actif: true, ordre: 0, ...dates };
  // The order counts: other tests take the printer as carte(id)[3] and the dish as the last entry.
  // Each row also comes after those that it names by their ids, except for the prep station's
  // place in the category, which is a list of ids.
  return [
    ['taxe', taxe(id)],
    ['profil_taxe', profil],
    ['profil_taxe_regle', regle],
    ['imprimante', { id, ...printer, ...dates }],
    ['centre_production', { id, ...centre, ...no, ...plain, imprimerSeparateurPlats: false, actif: true }],
    ['famille', { id, libelle: id, centresProduction: [id], profilTaxe: { id } }],
    ['article', { id, ...article, ...dates, famille: { id } }],
  ] as const;
};
/**
 * The dish is left out on purpose: it is the one whose end the tests wait for, and these six types
 * are what has to stay until then.
 */
const OF_CATEGORY = [
  ...(['taxe', 'profil_taxe', 'profil_taxe_regle', 'imprimante', 'centre_production', 'famille'] as const),
];
/**
 * Joins the ids of each type and drops equal results. ['new,old'] therefore says that all six
 * types hold the same two rows; if just the printer "old" were gone, a second entry "new" would
 * stand beside it.
 */
const cartes = () => [...new Set(OF_CATEGORY.map((entity) => ids(CATALOG_TYPES[entity]).join()))];

async function deleteThere(): Promise<void> {
  for (const [type, row] of carte('old')) there(type, row);
  await settle();
  // Everything goes there but the dish. As that still needs its category, removeRows has to keep
  // the whole chain here, from the category to the printer and the tax.
  for (const type of OF_CATEGORY) house().write(`${type}:old`);
}

// Each case gives a way to take the category "old" away from the house and a way to end its dish.
// Between the two the register must go on selling the dish with its VAT and its kitchen.
test.each<[string, () => Promise<unknown>, () => unknown]>([
  [
    'was deleted there with its kitchen, while its dish is sold',
    deleteThere,
    () => house().write('article:old'),
  ],
  [
    'was deleted there, and named by its dish no more',
    async () => {
      // The house has sent the dish without a category after deleting that. inItsCategory takes
      // the empty famille out of the payload, so the import leaves the dish in "old" and its VAT
      // can still be found.
      await deleteThere();
      const withoutCategory = { ...carte('old').at(-1)![1], famille: null };
      there('article', withoutCategory);
    },
    () => house().write('article:old'),
  ],
  [
    'gives way to the house’s, while its dish is on a table',
    async () => {
      // This time the rows are imported here and the house never had them, so the adoption is what
      // wants them gone. Each type's name in lower case is the key under which its rows are handed
      // to importData.
      const rows = carte('old').map(([type, row]) => {
        const name = CATALOG_TYPES[type];
        return [name.toLowerCase(), [serializeForExport(row, name)]] as const;
      });
      importData(RealmService.getRealm(), Object.fromEntries(rows));
      sellVente({ id: 'order', termine: 0, lignes: [{ article: 'old' }] });
      await seedingRecord.begin('adopt_bo');
    },
    () => {
      // The house has no such dish to delete, so here it is the closing of the order, with termine
      // going from 0 to 1, that lets it go.
      const realm = RealmService.getRealm();
      realm.write(() => realm.createOrUpdate('Ticket', { id: 'order', termine: 1 }));
    },
  ],
])('a category that %s goes with its last dish', async (_, arrange, endDish) => {
  // No operators were ever written to the house, so the adoption among these cases would leave
  // nobody who can manage.
  expectConsole('[ProgrammationSync] Operators left out');
  for (const [type, row] of carte('new')) there(type, row);
  await arrange();
  // The second round matters: what was kept the first time was reported as not removed and comes
  // up again, and it must be kept again while the dish is there.
  for (const _again of [1, 2]) {
    await sync();
    expect(cartes()).toEqual(['new,old']);
    // Works just as long as dish, category, profile, rule and tax are all still linked; a break
    // anywhere on that way would show in the rate.
    expect(CalculTvaService.calculerTauxTva('old')).toBe(8.1);
  }
  endDish();
  await sync();
  // With the dish gone nothing needs the chain any more, and all six rows go in one sync. None of
  // it goes out as a deletion of this register's.
  expect(cartes()).toEqual(['new']);
  expect(sent()).toEqual([]);
});

// The house has something already, so its 7.7 wins over the 8.1 that stood here. The register's
// own rows aren't sent, neither by the first sync nor by the second.
test('a register that doesn’t know the house yet only listens, and learns what stands there', async () => {
  there('taxe', taxe('t1', 7.7));
  here('taxe', taxe('t1', 8.1), taxe('own'));
  here('ecran', ecran('own'));
  await settle();
  expect(thereNow('taxe:t1')).toMatchObject({ taux: 7.7 });
  expect(RealmService.getRealm().find('Taxe', 't1')).toMatchObject({ taux: 7.7 });
  expect([...house().rows.keys()]).toEqual(['taxe:t1']);
});

test('an empty house gets the whole catalogue, and a base that was replaced deletes nothing there', async () => {
  here('taxe', taxe('t1'), taxe('t2'));
  here('salle', salle('s1'));
  await sync();
  expect(thereNow('taxe:t1')).toMatchObject({ taux: 8.1 });
  // Rooms aren't sent, not even to a house that has nothing yet.
  expect(thereNow('salle:s1')).toBeUndefined();
  expect(thereNow('utilisateur:chef')).toMatchObject({ pin: '4711' });
  await settle();
  expect(sent()).toEqual([]);

  const realm = RealmService.getRealm();
  // A row that is missing after the base was replaced says nothing about what somebody wanted
  // deleted. So t2 is fetched again instead of being deleted in the house.
  await replaceBase(() => realm.write(() => realm.delete(realm.find('Taxe', 't2')!)));
  await settle();
  expect(ids('Taxe')).toEqual(['t1', 't2']);
  expect(thereNow('taxe:t2')).toBeDefined();

  // The same deletion, but outside replaceBase: now it is meant and goes out.
  realm.write(() => realm.delete(realm.find('Taxe', 't2')!));
  await sync();
  expect(sent()).toEqual(['delete taxe:t2']);
  expect(thereNow('taxe:t2')).toBeUndefined();
});

// t1 stays in the house's list and t2 doesn't. The second sync makes sure that t2 isn't brought
// back by what the register still remembers of it.
test.each([false, true])(
  'a whole fetch leaves nothing that was deleted there; master: %s',
  async (locked) => {
    there('taxe', taxe('t1'), taxe('t2'));
    await settle();
    house().locked = locked;
    house().write('taxe:t2');
    there('taxe', taxe('t1', 9));
    await sync({ forceFullCatalogPull: true });
    await sync();
    expect(ids('Taxe')).toEqual(['t1']);
  },
);

test('a log-in sends and fetches nothing, and whoever is deleted there goes, also when a whole list no longer names them', async () => {
  const realm = RealmService.getRealm();
  realm.write(() => seedManager(realm, { id: 'anna' }));
  realm.write(() => seedManager(realm, { id: 'luc' }));
  await settle();
  // The log-in writes derniereConnexion into the operator's row. If that counted as an edit, each
  // log-in would send the operator to the house.
  UserService.noteLogin('chef');
  expect(realm.find('Utilisateur', 'chef')!.derniereConnexion).not.toBeNull();
  await sync();
  expect(sent()).toEqual([]);

  house().locked = true;
  house().write('utilisateur:anna');
  UserService.noteLogin('chef');
  await sync();
  expect(ids('Utilisateur')).toEqual(['chef', 'luc']);
  // luc is deleted while chef has an edit here that a master house doesn't accept. Afterwards one
  // operator is left, with the first name that the house has, so both the deletion and the house's
  // own version have arrived.
  house().write('utilisateur:luc');
  here('utilisateur', { id: 'chef', prenom: 'Changed here' });
  await sync();
  expect(Array.from(realm.all('Utilisateur'), ({ prenom }) => prenom)).toEqual(['Claire']);
});

// r1 is the one discount of the house. Once it is deleted there, the list is missing or empty, and
// that alone isn't taken as word that the row here has to go.
test.each([
  ['leaves out', true],
  ['has emptied', false],
])('rows of a list that the back office %s stay', async (_, leavesOutEmptyLists) => {
  Object.assign(house(), { leavesOutEmptyLists });
  const remise = { id: 'r1', libelle: 'Happy hour', type: 'pourcentage', valeur: 10, actif: true, ordre: 0 };
  there('remise', { ...remise, ...dates } as { id: string });
  await settle();
  house().locked = true;
  house().write('remise:r1');
  here('remise', { id: 'r1', valeur: 20 });
  await sync();
  expect(ids('Remise')).toEqual(['r1']);
});

test('a printer that is made anew here after it was deleted there stays, also when the back office refuses it', async () => {
  // Its id tells its address.
  const printer = (id: string) => ({ ...carte(id)[3][1], dateCreation: new Date() });
  there('imprimante', printer('bar'), printer('kitchen'));
  await settle();
  house().write('imprimante:bar');
  await sync();
  expect(ids('Imprimante')).toEqual(['kitchen']);
  // The same id as the deleted printer, but a new row with a dateCreation of now. The earlier
  // deletion must not be applied to it, nor must the house's refusal to take it remove it here.
  here('imprimante', printer('bar'));
  for (const _ of [1, 2]) await sync();
  expect(ids('Imprimante')).toEqual(['bar', 'kitchen']);
  house().takesCreations = true;
  await sync();
  expect(thereNow('imprimante:bar')).toBeDefined();
});

test('each register chooses its own receipt printer, and finds out itself which ones it reaches', async () => {
  const printer = (id: string, values: object) => ({ ...carte(id)[3][1], ...values });
  // Which printer prints receipts and whether it can be reached depend on the register that asks.
  // In "bar" the house has values for all three fields, and none of them may arrive here.
  const theirs = { isImprimanteCaisse: true, statutConnexion: 'connectee', dateTestConnexion: DATE };
  there('imprimante', printer('bar', theirs), printer('kitchen', {}));
  await settle();
  const realm = RealmService.getRealm();
  const known = (id: string) => {
    const { isImprimanteCaisse, statutConnexion, dateTestConnexion } = realm.find('Imprimante', id)!;
    return [isImprimanteCaisse, statutConnexion, dateTestConnexion];
  };
  expect(known('bar')).toEqual([null, null, null]);

  const own = { isImprimanteCaisse: true, statutConnexion: 'hors_ligne', dateTestConnexion: new Date() };
  here('imprimante', { id: 'kitchen', ...own });
  await sync();
  // Own values in these fields aren't an edit of the printer, so nothing goes out.
  expect(sent()).toEqual([]);
  there('imprimante', printer('bar', theirs), printer('kitchen', { libelle: 'Cuisine' }));
  await sync();
  // The pull brought a new name for "kitchen" and left the three own values beside it untouched.
  expect([known('bar'), known('kitchen')]).toEqual([[null, null, null], Object.values(own)]);
  here('imprimante', { id: 'kitchen', libelle: 'Grill' });
  await sync();
  expect(thereNow('imprimante:kitchen')).toMatchObject({ libelle: 'Grill' });
  // An edit of the name does go out, but its payload has none of the three fields, so no other
  // register learns this one's choice from the house.
  for (const name of Object.keys(own)) expect(thereNow('imprimante:kitchen')).not.toHaveProperty(name);
});

// The house has deleted e1 already when the register sends its own deletion. After that the
// register must forget the row, or it would send the deletion with each sync. e2 keeps the list
// from being empty.
test('a screen that was deleted on both sides is no news any more', async () => {
  there('ecran', ecran('e1'), ecran('e2'));
  await settle();
  house().write('ecran:e1');
  const realm = RealmService.getRealm();
  realm.write(() => realm.delete(realm.find('Ecran', 'e1')!));
  await sync();
  expect(sent()).toEqual(['delete ecran:e1']);
  await sync();
  expect(sent()).toEqual([]);
});

test('a row that the back office lists without its content stays', async () => {
  there('ecran', ecran('e1'), ecran('e2'));
  there('taxe', taxe('t1'), taxe('t2'));
  await settle();
  house().locked = true;
  here('taxe', taxe('t1', 5));
  const [e1, t1] = [
    { id: 'e1', payload: ecran('e1') },
    { id: 't1', payload: taxe('t1') },
  ];
  // The answer lists e2 without a payload and t2 with null. Neither is a new version, and neither
  // is a deletion, so both rows keep what they have here.
  running.office.fail(PULL, {
    says: { data: { ecran: [e1, { id: 'e2' }], taxe: [t1, { id: 't2', payload: null }] } },
  });
  await sync();
  expect([ids('Ecran'), ids('Taxe')]).toEqual([
    ['e1', 'e2'],
    ['t1', 't2'],
  ]);
});

test('a base that could not be replaced after all keeps what was changed in it', async () => {
  there('taxe', taxe('t1'));
  await settle();
  here('taxe', taxe('t1', 5));
  const wrongFile = () => Promise.reject(new Error('wrong file'));
  // replaceBase fails, so the base is still the one that was edited. Were it treated as replaced,
  // the house's rate would come back over the 5 instead of the 5 going out.
  await expect(replaceBase(wrongFile)).rejects.toThrow('wrong file');
  await settle();
  expect(RealmService.getRealm().find('Taxe', 't1')).toMatchObject({ taux: 5 });
  expect(thereNow('taxe:t1')).toMatchObject({ taux: 5 });
});

// Whatever becomes of the request or its answer, the register can't know which of its three edits
// have arrived. It has to find that out without undoing newer changes on either side.
test.each<Fault>(['request lost', 'half taken', 'answer lost', 'HTML page'])(
  'after a push with "%s" nothing older comes back on either side',
  async (fault) => {
    there('taxe', taxe('t1'), taxe('t2'), taxe('t3'));
    await settle();
    here('taxe', taxe('t1', 1), taxe('t2', 1), taxe('t3', 1));
    running.office.fail(PUSH, fault);
    await expect(sync()).rejects.toThrow();

    // Meanwhile somebody goes on here, and somebody else there.
    here('taxe', taxe('t1', 2));
    there('taxe', taxe('t3', 3));
    await settle();
    const rates = (of: (id: string) => unknown) =>
      ['t1', 't2', 't3'].map((id) => (of(id) as { taux: number }).taux);
    // t1 was edited again here and ends at 2. t2 has just the edit whose push failed and ends at
    // 1. t3 was changed there meanwhile and ends at 3. Both sides must agree on all three.
    expect(rates((id) => RealmService.getRealm().find('Taxe', id))).toEqual([2, 1, 3]);
    expect(rates((id) => thereNow(`taxe:${id}`))).toEqual([2, 1, 3]);
  },
);

// After half a push the house is no longer empty. If that half were mistaken for a catalogue of
// its own, adopting it would delete here whatever hadn't arrived there yet.
test('an empty house that has taken only half, and takes no more, is never offered as a catalogue to adopt', async () => {
  here('taxe', taxe('t1'), taxe('t2'));
  here('ecran', ecran('e1'), ecran('e2'), ecran('e3'), ecran('e4'));
  await seedingRecord.begin('push_virgin');
  running.office.fail(PUSH, 'half taken');
  await expect(sync()).rejects.toThrow();
  // Shows that the fault really has cut the push in two: the first tax is there and the last
  // screen isn't.
  expect([thereNow('taxe:t1') !== undefined, thereNow('ecran:e4')]).toEqual([true, undefined]);
  for (const _ of [1, 2, 3]) {
    await sync();
    expect(await seedingRecord.read()).toMatchObject({ mode: 'push_virgin' });
  }
  expect(ids('Ecran')).toEqual(['e1', 'e2', 'e3', 'e4']);
  // What the house changes meanwhile, and changes back, isn't this register's own copy.
  const first = thereNow('taxe:t1');
  // First the rate 5, then exactly the payload that this register had sent itself. The second must
  // be stored as well, though it looks like the register's own copy: otherwise the 5 would stay
  // here.
  for (const payload of [{ ...first, taux: 5 }, first]) {
    house().write('taxe:t1', payload);
    await sync();
    expect(RealmService.getRealm().find('Taxe', 't1')!.taux).toBe(payload!.taux);
  }
  expect(thereNow('taxe:t1')).toEqual(first);
  house().takesCreations = true;
  await sync();
  // When the house takes new rows again, the rest arrives, and then the house is locked as master.
  expect([thereNow('ecran:e4') !== undefined, house().locked]).toEqual([true, true]);
});

test('a house that was filled from here goes on with this register, though its lock and the next change were lost', async () => {
  here('ecran', ecran('e1'));
  await seedingRecord.begin('push_virgin');
  // The request that makes the house master is lost. This is logged and doesn't fail the sync, so
  // the register has to ask again later.
  running.office.fail('POST catalog/confirm-bo-master', 'request lost');
  expectConsole('[ProgrammationSync] confirmBoMasterCatalogLock');
  await sync();
  here('ecran', { ...ecran('e1'), ordre: 1 });
  running.office.fail(PUSH, 'request lost');
  await expect(sync()).rejects.toThrow();
  await sync();
  // The edit has survived the lost push: had the register adopted the house's copy, ordre would be
  // 0 again. The lock has been made up for as well.
  expect([thereNow('ecran:e1'), house().locked]).toMatchObject([{ ordre: 1 }, true]);
});

test('only a catalogue may be long: read as JSON, an answer takes many times its length of the memory', async () => {
  // The same five million characters are let through in a pull and turned down in another answer.
  // That other one says virgin: true beside them, so its length is all that is wrong with it.
  const filler = 'x'.repeat(5_000_000);
  there('taxe', { ...taxe('t1'), ...{ libelle: filler } });
  await sync();
  expect(ids('Taxe')).toEqual(['t1']);
  running.office.fail('GET catalog/push-creates-context', { doesAndSays: { virgin: true, filler } });
  await expect(sync()).rejects.toThrow('too long');
});

test('a catalogue that trickles in for ever fails the sync', async () => {
  running.office.fail(PULL, 'trickle');
  // Just the timeouts are faked. The clock that trickle() reads and setImmediate stay real, as the
  // answer's pieces still have to come through a real connection.
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'] });
  let failure: unknown = null;
  // Caught at once, so that the rejection isn't unhandled while the loop runs, and kept so that
  // the loop can end on it.
  const ended = sync().catch((error) => (failure = error));
  const trickle = async () => {
    for (const end = Date.now() + 100; Date.now() < end; ) await new Promise(setImmediate);
  };
  // The clock mustn't be moved before the pull is under way, or the time would run out for an
  // earlier request.
  await vi.waitFor(() => expect(running.office.heard.at(-1)!.request).toBe(PULL));
  // At most four rounds of 30 seconds. Before each one, real time passes in which pieces of the
  // answer arrive, so that a limit that starts again with each piece wouldn't be enough to end it.
  for (let minutes = 0; minutes < 2 && !failure; minutes += 0.5) {
    await trickle();
    await vi.advanceTimersByTimeAsync(30_000);
  }
  vi.useRealTimers();
  await ended;
  expect(String(failure)).toContain('Network request failed: the answer has no end');
});

// The house doesn't take new rows until takesCreations is set. Until then "own" has to stay here
// and to count as not yet sent.
test('what the back office doesn’t take stays here and is offered again', async () => {
  there('ecran', ecran('e1'));
  await settle();
  here('ecran', ecran('own'));
  await sync();
  expect(ids('Ecran')).toEqual(['e1', 'own']);
  house().takesCreations = true;
  await settle();
  expect(thereNow('ecran:own')).toBeDefined();
});

test('a house without screens leaves this register its own, and takes back only what it has had', async () => {
  there('taxe', taxe('t1'));
  here('ecran', ecran('e1'), ecran('e2'));
  here('bouton_ecran', bouton('b1', 'e1'));
  // The house has no screens at all, and even a full fetch mustn't read that as an order to delete
  // the ones made here.
  for (const options of [{}, {}, { forceFullCatalogPull: true }]) {
    await sync(options);
    expect([ids('Ecran'), ids('BoutonEcran')]).toEqual([['e1', 'e2'], ['b1']]);
  }
  there('ecran', ecran('e3'));
  await sync();
  // A button made here on the house's screen. It goes with e3, as removeCatalogRow also deletes
  // the buttons that name a screen; e1, e2 and b1 were never the house's and stay.
  here('bouton_ecran', bouton('own', 'e3'));
  house().write('ecran:e3');
  await sync({ forceFullCatalogPull: true });
  expect([ids('Ecran'), ids('BoutonEcran')]).toEqual([['e1', 'e2'], ['b1']]);
});

test('the floor plan stays until the house has drawn a room, as nobody can draw one at the register', async () => {
  addPlan({ Salle: ['7'] });
  // Copied now, since the row itself goes as soon as the house's own plan arrives, and the copy is
  // needed after that to draw a table there.
  const table = { ...RealmService.getRealm().all('ElementPlan').first()! };
  const plan = () => [ids('Salle'), ids('ElementPlan')];
  const own = plan();
  // An empty house, which gets this register's catalogue; one that owns it; and a register that was restored.
  await settle();
  house().locked = true;
  for (const options of [{}, {}, { forceFullCatalogPull: true }]) await sync(options);
  await seedingRecord.begin('adopt_bo', null);
  await settle();
  expect(plan()).toEqual(own);

  there('salle', salle('terrasse'));
  there('plan_element', { ...table, ...{ id: 't1', salleId: 'terrasse' } });
  await sync();
  // The first room drawn in the house replaces the register's whole plan, room and tables.
  expect(plan()).toEqual([['terrasse'], ['t1']]);
  for (const key of ['salle:terrasse', 'plan_element:t1']) house().write(key);
  await sync();
  // From then on the plan is the house's alone: when that deletes it, nothing is left, and the
  // register's former plan doesn't come back.
  expect(plan()).toEqual([[], []]);
});

// Without a result for it, or with a refusal, the screen isn't in the house. The register must not
// note it as sent, or the full fetch, which doesn't list it, would take it for deleted there.
test.each([
  ['is answered without a result', () => running.office.fail(PUSH, { says: { results: [] } })],
  ['was refused', () => {}],
])('a new screen whose push %s is offered again, whatever is fetched meanwhile', async (_, arrange) => {
  there('taxe', taxe('t1'));
  await settle();
  here('ecran', ecran('own'));
  arrange();
  await sync();
  await sync({ forceFullCatalogPull: true });
  expect(ids('Ecran')).toEqual(['own']);
  house().takesCreations = true;
  await sync();
  expect(thereNow('ecran:own')).toBeDefined();
});

// An answer without any lists isn't an empty catalogue. Adopting it would clear the register, so
// the sync fails, and the adoption stays open until the next one gets a real answer.
test.each([{ says: {} }, { says: { data: {} } }])(
  'an adoption that is answered with %j goes on with the next sync',
  async (answer) => {
    expectConsole('[ProgrammationSync] Operators left out');
    there('taxe', taxe('t1'));
    here('taxe', taxe('own'));
    await seedingRecord.begin('adopt_bo');
    running.office.fail(PULL, answer);
    await expect(sync()).rejects.toThrow('Pull catalogue');
    await sync();
    expect(ids('Taxe')).toEqual(['t1']);
  },
);

test('a restored register adopts the catalogue of its master anew, and keeps its printers', async () => {
  here('taxe', taxe('t1'), taxe('old'));
  here('utilisateur', {
    ...RealmService.getRealm().find('Utilisateur', 'chef')!,
    id: 'former',
    groupe: null,
  });
  // With this tier the first sync both fills the house and makes it master, as the next line
  // checks.
  house().tier = 'full';
  await sync();
  expect(house().locked).toBe(true);
  // From here on the backup grows old: the house goes on to the rate 9 and deletes a tax and an
  // operator that the backup still has.
  const backup = exportAllData(RealmService.getRealm());
  there('taxe', taxe('t1', 9));
  for (const key of ['taxe:old', 'utilisateur:former']) house().write(key);
  await sync();

  await replaceBase(() => {
    importData(RealmService.getRealm(), backup);
    addPrinter('own', { host: '127.0.0.1', port: 1 });
  });
  // The adoption can't even begin, and the restored rows stay as they are until a sync gets
  // through.
  running.office.fail('GET catalog/push-creates-context', 'request lost');
  expectConsole('[SeedingService] Network request failed');
  await expect(SeedingService.resumePendingSeeding()).rejects.toThrow('Network');
  expect(ids('Taxe')).toEqual(['old', 't1']);
  await sync();
  expect(RealmService.getRealm().find('Taxe', 't1')).toMatchObject({ taux: 9 });
  // What the backup had brought back, the tax and the operator, goes again. The printer was added
  // on this register and stays, though the house doesn't have it.
  expect([ids('Taxe'), ids('Utilisateur'), ids('Imprimante')]).toEqual([['t1'], ['chef'], ['own']]);
});

test('the back office becomes master once nothing waits here, and then its rows take the place of these', async () => {
  there('taxe', taxe('t1'));
  await settle();
  house().tier = 'full';
  await sync();
  // Neither an earlier version's missing note nor an open decision hands the catalogue over.
  await platform.keyValue.remove(SEEDING_OPEN);
  await sync();
  expect(house().locked).toBe(false);
  // It was decided, and the back office didn't take it over then.
  await platform.keyValue.set(SEEDING_OPEN, '0');
  // Two changes wait here: the edit of t1 is taken, but the house accepts no new rows, so "own"
  // stays open. As long as something is open, the handover doesn't happen.
  here('taxe', taxe('t1', 5), taxe('own'));
  await sync();
  expect(house().locked).toBe(false);
  expect(thereNow('taxe:t1')).toMatchObject({ taux: 5 });
  const realm = RealmService.getRealm();
  realm.write(() => realm.delete(realm.find('Taxe', 'own')!));
  await sync();
  // With "own" deleted nothing waits any more. The lock is then known on both sides.
  expect([house().locked, ConfigAuthorityService.isCatalogLocked()]).toEqual([true, true]);

  here('taxe', taxe('t1', 6));
  sent();
  await sync();
  // Under a master an edit made here isn't sent. The pull puts back the 5 that the house has.
  expect(sent()).toEqual([]);
  expect(realm.find('Taxe', 't1')).toMatchObject({ taux: 5 });
});

test('a row that can’t be stored is asked for again, and doesn’t go out as an edit', async () => {
  expectConsole('Éléments non importés');
  there('taxe', taxe('t1'));
  await settle();
  // An object can't be stored as a rate, so importData reports the row, and storePulled gives its
  // key back as left out. The other row of the same pull is stored all the same.
  const broken = { id: 't1', taux: {} };
  house().write('taxe:t1', broken);
  there('taxe', taxe('t2'));
  await sync();
  expect(ids('Taxe')).toEqual(['t1', 't2']);
  here('taxe', taxe('t1', 4));
  await sync();
  // The register has never stored what the house has now. If its edit went out, it would overwrite
  // a version that nobody here has seen.
  expect(thereNow('taxe:t1')).toEqual(broken);
  there('taxe', taxe('t1', 9));
  await sync();
  expect(RealmService.getRealm().find('Taxe', 't1')).toMatchObject({ taux: 9 });
});

// The house sends a manager whose PIN can't be read and switches off the one who can log in.
// Storing both would lock everybody out, so the operators are left out and the rest of the pull is
// stored.
test('operators whose PINs can’t be read don’t replace the last manager who can log in', async () => {
  expectConsole('[ProgrammationSync] Operators left out: no manager could log in any more');
  const pinEncrypted = { v: 1, alg: 'aes-256-cbc', iv: '', d: '' };
  const chef = {
    id: 'boss',
    nom: 'B',
    prenom: '',
    actif: true,
    groupeId: 'manager',
    dateCreation: DATE.toISOString(),
  };
  house().write('utilisateur:boss', { ...chef, pinEncrypted });
  house().write('utilisateur:chef', { ...chef, id: 'chef', actif: false });
  there('taxe', taxe('t1'));
  await sync();
  const realm = RealmService.getRealm();
  expect(Array.from(realm.all('Utilisateur'), ({ id, actif }) => [id, actif])).toEqual([['chef', true]]);
  expect(ids('Taxe')).toEqual(['t1']);

  house().write('utilisateur:chef', { ...chef, id: 'chef' });
  await sync();
  // With chef active again the operators can be stored. boss comes too, with a mark in place of
  // the PIN.
  expect(realm.find('Utilisateur', 'boss')).toMatchObject({ pin: UNREADABLE_PIN });
  here('utilisateur', { id: 'boss', prenom: 'Anna' });
  await sync();
  expect(thereNow('utilisateur:boss')).toMatchObject({ prenom: 'Anna' });
  // An edit of boss goes out without a pin field, as the mark would otherwise replace the real PIN
  // in the house.
  expect(thereNow('utilisateur:boss')).not.toHaveProperty('pin');
});

test.each([
  ['is deleted there', false],
  ['isn’t in the catalogue that was adopted', true],
])('the last manager, who %s, stays until another one can log in', async (_, isAdopted) => {
  expectConsole('[ProgrammationSync] Operators left out');
  const chef = JSON.parse(
    JSON.stringify(serializeForExport(RealmService.getRealm().find('Utilisateur', 'chef')!, 'Utilisateur')),
  );
  there('taxe', taxe('t1'));
  if (isAdopted) {
    // luc is a cashier, so he can't take the manager's place, and the adopted catalogue has nobody
    // else.
    house().write('utilisateur:luc', { ...chef, id: 'luc', groupeId: 'caissier' });
    await seedingRecord.begin('adopt_bo');
  } else house().write('utilisateur:chef', chef);
  await settle();
  house().locked = true;
  if (!isAdopted) house().write('utilisateur:chef');
  await settle();
  // When operators are left out, all of them are: luc isn't stored either, although nothing is
  // wrong with his row.
  expect(ids('Utilisateur')).toEqual(['chef']);
  house().write('utilisateur:next', { ...chef, id: 'next' });
  await sync();
  // "next" is a manager who can log in. Now the postponed changes are made up for: chef goes, and
  // luc, who was left out before, arrives.
  expect(ids('Utilisateur')).toEqual(isAdopted ? ['luc', 'next'] : ['next']);
});

test('the manager who was made for want of staff goes once the house’s own can log in', async () => {
  const realm = RealmService.getRealm();
  const chef = JSON.parse(
    JSON.stringify(serializeForExport(realm.find('Utilisateur', 'chef')!, 'Utilisateur')),
  );
  realm.write(() => realm.deleteAll('Utilisateur'));
  there('taxe', taxe('t1'));
  house().locked = true;
  UserInitializationService.createFirstManager();
  await settle();
  house().write('utilisateur:luc', { ...chef, id: 'luc', groupeId: 'caissier' });
  await sync();
  // The cashier is stored, but the manager made here stays beside him, because without that one
  // nobody could manage.
  expect(ids('Utilisateur')).toEqual(['luc', 'ql-default-utilisateur-manager']);
  house().write('utilisateur:chef', chef);
  await sync();
  // The house is master and doesn't have the made manager, so storePulled drops that one as soon
  // as chef has come.
  expect(ids('Utilisateur')).toEqual(['chef', 'luc']);
});

test('doubles are merged only into what the back office has, and never there', async () => {
  // Has to be one of the default ids that begin with "taxe-", as mergeDoubleSeeds starts from
  // those alone and merges others into them.
  const plein = 'taxe-TAUX_PLEIN';
  there('taxe', taxe(plein, 8.1, 'TVA'), taxe('theirs', 8.1, 'TVA'));
  here('taxe', taxe('own', 8.1, 'TVA'));
  const regle = (id: string, taxeId: string) => ({
    ...{ id, profilId: 'p', taxeId, condition: 'always', ordre: 0, actif: true },
    ...dates,
  });
  here('profil_taxe_regle', regle('r1', 'own'), regle('r2', 'theirs'));
  await settle();
  expect(ids('Taxe')).toEqual([plein, 'theirs']);
  const rules = Array.from(RealmService.getRealm().all('ProfilTaxeRegle'), ({ taxeId }) => taxeId);
  // All three taxes have the code TVA. "own" is unknown to the house, so it is merged and r1 now
  // names the default tax. "theirs" is a double, too, but the house has it, so it stays and r2
  // still names it.
  expect(rules).toEqual([plein, 'theirs']);
  expect(thereNow('taxe:theirs')).toBeDefined();
});

test('a changed payment mode leaves the house’s others of its type alone', async () => {
  const mode = (id: string, libelle = id) => ({
    ...{ id, libelle, type: 'carte', actif: true, ordre: 0, icone: 'card' },
    ...dates,
  });
  here('mode_paiement', mode('own'));
  there('mode_paiement', mode('visa'), mode('twint'));
  await settle();
  // This pull lists visa alone. modesThere adds the modes that the house is known to have, so
  // twint isn't taken for a local mode that has to make room for visa.
  there('mode_paiement', mode('visa', 'Visa'));
  await settle();
  expect(ids('ModePaiement')).toEqual(['twint', 'visa']);
});

test('a payment mode that was deleted there still names what was paid with it, and is never on again', async () => {
  const mode = (id: string, libelle = id, type = 'carte') => ({
    ...{ id, libelle, type, actif: true, ordre: 0, icone: 'card' },
    ...dates,
  });
  there('mode_paiement', mode('visa'), mode('twint'));
  there('mode_paiement', mode('tip', 'Pourboire', 'pourboire_tpe'));
  await settle();
  const realm = RealmService.getRealm();
  const paidWith = () => realm.find('ModePaiement', realm.all('PaiementTicket').first()!.modePaiementId!);

  for (const id of ['twint', 'tip']) house().write(`mode_paiement:${id}`);
  // Another card mode changes in the same pull as the deletion. twint mustn't be merged into it,
  // or what was paid with twint would be shown as Visa.
  there('mode_paiement', mode('visa', 'Visa'));
  await sync();
  // All three rows are still here: a payment mode isn't deleted, as payments may yet come that
  // name it.
  expect(ids('ModePaiement')).toEqual(['tip', 'twint', 'visa']);
  // Another register's guests had paid with it, of which this one hears only now.
  sellVente({ paiements: [{ montant: 9, modePaiementId: 'twint' }] });
  expect(paidWith()).toMatchObject({ libelle: 'twint', actif: false });

  // Three ways in which twint might be switched on again: by the profile, by hand at the register,
  // and by a full exchange in both directions. None of them does it, and the mode isn't sent
  // either.
  realm.write(() => switchByProfile(realm, [{ type: 'ModePaiement', id: 'twint', flag: true }]));
  const typed = { libelle: 'Twint', type: 'carte', actif: true };
  expect(ModePaiementService.updateModePaiement('twint', typed)).toBe(false);
  there('mode_paiement', mode('visa', 'VISA'));
  await sync({ forceFullPush: true, forceFullCatalogPull: true });
  expect(paidWith()).toMatchObject({ libelle: 'twint', actif: false });
  expect(sent()).not.toContain('mode_paiement:twint');

  there('mode_paiement', mode('twint', 'TWINT'));
  await settle();
  // Only the house itself brings the mode back, and then with its new name.
  expect(paidWith()).toMatchObject({ libelle: 'TWINT', actif: true });
  expect(thereNow('mode_paiement:twint')).toBeDefined();
});

test('the payments of years move to the house’s own mode in small steps, between which the register sells', async () => {
  const cash = (id: string) => ({
    ...{ id, libelle: 'Espèces', type: 'especes', actif: true, ordre: 0, icone: 'cash' },
    ...dates,
  });
  here('mode_paiement', cash('own'));
  there('mode_paiement', cash('theirs'));
  const realm = RealmService.getRealm();
  const pay = (id: string) =>
    realm.create('PaiementTicket', { id, montant: 1, date: DATE, modePaiementId: 'own' });
  realm.write(() => {
    for (let i = 0; i < 500; i++) pay(`p${i}`);
  });
  const steps: number[] = [];
  const names = new Set<string | undefined>();
  // Notes how many payments each step changes and which name their mode has at that moment. A
  // payment that pointed to a missing mode would add undefined to the names.
  realm.all('PaiementTicket').listen(({ changed }) => {
    for (const { modePaiementId } of changed) names.add(realm.find('ModePaiement', modePaiementId!)?.libelle);
    // push() gives the new length, so this happens after the first step alone. The microtask lets
    // that write end before another payment with the old mode is made, as a sale between two steps
    // would do.
    if (steps.push(changed.length) === 1) queueMicrotask(() => realm.write(() => pay('meanwhile')));
  });
  await settle();
  // No step moved more than 200 of the 500 payments, and at each moment every moved one had a mode
  // with the right name.
  expect([Math.max(...steps), ...names]).toEqual([200, 'Espèces']);
  // 500 and the one made meanwhile: that one was moved as well, so the old mode could go.
  expect(realm.all('PaiementTicket').where({ modePaiementId: 'theirs' }).count()).toBe(501);
  expect(ids('ModePaiement')).toEqual(['theirs']);
  expect(realm.find('ModePaiement', 'theirs')!.actif).toBe(true);
});

test('what the profile switches off on this register stays on for the house', async () => {
  const remise = {
    id: 'r1',
    libelle: 'Happy hour',
    type: 'pourcentage',
    valeur: 10,
    actif: true,
    ordre: 0,
    ...dates,
  };
  there('remise', remise);
  await settle();
  const realm = RealmService.getRealm();
  const isActive = () => realm.find('Remise', 'r1')!.actif;
  // Switches the discount off for this register alone. It isn't an edit of the row, so the house
  // hears nothing of it.
  realm.write(() => switchByProfile(realm, [{ type: 'Remise', id: 'r1', flag: false }]));
  await sync();
  expect([isActive(), sent()]).toEqual([false, []]);

  here('remise', { id: 'r1', valeur: 20 });
  await sync();
  expect(thereNow('remise:r1')).toEqual(expect.objectContaining({ valeur: 20 }));
  // The edit of the value goes out without actif. With it, the discount would be off for all
  // registers of the house.
  expect(thereNow('remise:r1')).not.toHaveProperty('actif');
  there('remise', Object.assign({}, remise, { valeur: 30 }));
  await settle();
  // The pulled row says that the discount is on. store() lifts the profile's switches before the
  // import and sets them again after it, so the value becomes 30 and the discount stays off.
  expect([isActive(), realm.find('Remise', 'r1')!.valeur]).toEqual([false, 30]);
  realm.write(() => switchByProfile(realm, [{ type: 'Remise', id: 'r1', flag: true }]));
  await sync();
  expect([isActive(), sent()]).toEqual([true, []]);
});

test('an edit through the back office doesn’t hide what others changed there before', async () => {
  for (const id of ['a1', 'a2']) {
    const article = { id, libelle: id, prix: 3, prixType: 'unique', typeArticle: 'normal', actif: true };
    there('article', { ...article, ...dates } as { id: string });
  }
  await settle();
  // Another register's change, which this one hasn't fetched when it edits a1. The edit gives a1 a
  // newer version than a2 has there.
  house().write('article:a2', { ...thereNow('article:a2'), prix: 4 });
  const edit = { entityType: 'article', id: 'a1', payload: { prix: 5 }, withVersion: true } as const;
  expect(await CatalogCloudEditGateway.push([edit])).toMatchObject({ ok: true });
  await sync();
  // If the next pull asked for changes since a1's new version, the price 4 would never arrive.
  // That is what holdDate prevents: it keeps the type's earlier date until a pull was stored.
  expect(Array.from(RealmService.getRealm().all('Article'), ({ prix }) => prix)).toEqual([5, 4]);
});

test('a row in error fails the sync and names it', async () => {
  there('taxe', taxe('t1'));
  await settle();
  here('taxe', taxe('t1', 5));
  const error = { entityType: 'taxe', id: 't1', error: 'taux inconnu' };
  // Two rows come back with an error, but t2 is marked as a conflict. The message counts one
  // element and ends with t1's line, so a conflict doesn't fail the sync by itself.
  running.office.fail(PUSH, { says: { results: [error, { ...error, id: 't2', conflict: true }] } });
  await expect(sync()).rejects.toThrow(/1 élément.*\ntaxe t1: taux inconnu$/s);
  await sync();
  // The failed edit wasn't noted as sent, so the next sync offers it again and the house takes it.
  expect(thereNow('taxe:t1')).toMatchObject({ taux: 5 });
});
