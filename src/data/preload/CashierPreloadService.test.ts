/*
 * Checks the preload of the sale screen against the register that is set up before each test. The
 * helpers create tabs, articles and option groups; the tests then preload and look at the order of
 * what comes back, at its independence from the records, at the reading of settings and at when
 * the data counts as preloaded. The service keeps its data and the catalogue's state in module
 * variables that outlive a test, so these are reset each time and the catalogue's lock is undone.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { freshRegister, type TestRegister } from '../../testing/freshRegister';
import { writeSettings } from '../../testing/writeSettings';
import { ConfigAuthorityService } from '../ConfigAuthorityService';
import { ConfigurationManagerService } from '../ConfigurationManagerService';
import { RealmService } from '../RealmService';
import type { Article, GroupeOptions } from '../records';
import { CashierPreloadService } from './CashierPreloadService';
import { buildGroupesOptionsPlain } from './serializeGroupeOptions';

let register: TestRegister;
beforeEach(async () => {
  register = await freshRegister();
  // The register is new but the service isn't: without this the last test's data would still be
  // there.
  CashierPreloadService.reset();
});
afterEach(async () => {
  // The first test locks the catalogue, which would hide tabs from the tests after it.
  ConfigAuthorityService.setCatalogLocked(false);
  await register.close();
});

const dateCreation = new Date(2025, 0, 1);

function createEcran(id: string, ordre: number, ecranVisible = true): void {
  const realm = RealmService.getRealm();
  const ecran = { id, nomEcran: id, ecranVisible, idMenuKiosk: '1', ordre, couleur: '', dateCreation };
  realm.write(() => realm.create('Ecran', ecran));
}

/**
 * Opens no write of its own, unlike `createEcran`, so it is called inside a `realm.write`; this
 * way several records that refer to each other go into one commit.
 */
function createArticle(id: string, actif = true): Article {
  const article = {
    id,
    libelle: id,
    prix: 2,
    prixType: 'unique',
    typeArticle: 'normal',
    actif,
    dateCreation,
  };
  return RealmService.getRealm().create('Article', article);
}

/**
 * `articles` are those that the group is offered with, `sousArticles` the options to choose from
 * in it.
 */
function createGroupe(id: string, articles: Article[], sousArticles: Article[]): GroupeOptions {
  const numbers = { choixMin: 0, choixMax: 1, forcerPrix: false };
  const groupe = { id, libelle: id, ...numbers, actif: true, dateCreation, articles, sousArticles };
  return RealmService.getRealm().create('GroupeOptions', groupe);
}

// "x" has place 0; "b" and "a" share place 1, so the id decides and "a" comes first although it
// was created later. "a" is hidden, which counts only while the catalogue is locked.
test('screens come in their order; the back office can hide some', async () => {
  createEcran('x', 0);
  createEcran('b', 1);
  createEcran('a', 1, false);
  const ids = async () =>
    (await CashierPreloadService.preloadCashierData()).ecrans.map(({ id, couleur }) => id + couleur);
  expect(await ids()).toEqual(['x#000000', 'a#000000', 'b#000000']);
  // No record changes here: the lock alone differs from the one noted at the preload, and that is
  // enough to make the data stale.
  ConfigAuthorityService.setCatalogLocked(true);
  expect(CashierPreloadService.isDataPreloaded()).toBe(false);
  expect(await ids()).toEqual(['x#000000', 'b#000000']);
});

// Pizza lists taille and sauces, which get places 0 and 1; pâte isn't listed, gets place 2 and
// comes last. The inactive article "ancienne" is left out, while the inactive option "piquante"
// stays in its group.
test('articles on sale come with their option groups in the order that was set up, as plain copies', async () => {
  const realm = RealmService.getRealm();
  realm.write(() => {
    const [pizza, biere] = [createArticle('pizza'), createArticle('biere')];
    createArticle('ancienne', false);
    createGroupe('sauces', [pizza], [createArticle('piquante', false)]);
    const taille = createGroupe('taille', [biere, pizza], []);
    createGroupe('pâte', [pizza], []);
    // Its own order; a group that it doesn't name comes last.
    pizza.groupesOptions = [taille, realm.find('GroupeOptions', 'sauces')!];
  });
  const { articles } = await CashierPreloadService.preloadCashierData();
  // The records are deleted before anything is compared, so a copy that still read from them would
  // fail here.
  const options = realm.write(() => {
    const plain = buildGroupesOptionsPlain(realm, 'pizza');
    realm.deleteAll('Article', 'GroupeOptions');
    return plain;
  });
  expect(
    articles.map(({ id, groupesOptions }) => [id, ...groupesOptions.map((groupe) => groupe.id)]),
  ).toEqual([
    ['pizza', 'taille', 'sauces', 'pâte'],
    ['biere', 'taille'],
  ]);
  // Groups copied for the whole catalogue and those copied for one article take different paths
  // and must agree, order included.
  expect(articles[0]?.groupesOptions).toEqual(options);
  expect(options[1]?.sousArticles).toMatchObject([{ id: 'piquante', nom: 'piquante', actif: false }]);
});

const DEFAULTS = { columns: 5, rows: 4, order: 'dineIn', tables: true, position: 'right' };
// Each case gives the stored texts and what differs from the defaults. "6 colonnes" counts as 6
// and "4.7" as 4, while "0" and "abc" leave 4 rows. An unknown order type means "dineIn", and "no"
// doesn't switch the tables off as "false" does.
test.each([
  [{}, {}],
  [{ grid_columns: '6 colonnes', grid_rows: '0', default_order_type: 'livraison' }, { columns: 6 }],
  [{ grid_columns: '4.7', grid_rows: 'abc', ticket_position: '' }, { columns: 4 }],
  [{ table_management_enabled: 'no', default_order_type: 'takeAway' }, { order: 'takeAway' }],
  [{ table_management_enabled: 'false' }, { tables: false }],
])('settings %o', async (settings, expected) => {
  writeSettings(settings);
  const { gridSettings, featureSettings, ticketPosition } = CashierPreloadService.loadSettings(
    RealmService.getRealm(),
  );
  expect({
    ...gridSettings,
    order: featureSettings.defaultOrderType,
    tables: featureSettings.tableManagementEnabled,
    position: ticketPosition,
  }).toEqual({ ...DEFAULTS, ...expected });
});

test('a changed catalogue and a failed preload count as not preloaded', async () => {
  expect(CashierPreloadService.isDataPreloaded()).toBe(false);
  const first = await CashierPreloadService.preloadCashierData();
  // Settings aren't among the types that the catalogue is followed by, so this change leaves the
  // data valid; the new tab below doesn't.
  ConfigurationManagerService.updateConfiguration('grid_rows', '3');
  expect(CashierPreloadService.isDataPreloaded()).toBe(true);
  createEcran('a', 0);
  expect(CashierPreloadService.isDataPreloaded()).toBe(false);

  // The preload forgets its state before it waits for `init`, but replaces the data only
  // afterwards. A failure therefore leaves the earlier object readable, though not counted as
  // preloaded.
  const failing = vi.spyOn(RealmService, 'init').mockRejectedValue(new Error('no disk'));
  await expect(CashierPreloadService.preloadCashierData()).rejects.toThrow('no disk');
  failing.mockRestore();
  expect(CashierPreloadService.isDataPreloaded()).toBe(false);
  expect(CashierPreloadService.getPreloadedData()).toBe(first);

  await CashierPreloadService.preloadCashierData();
  expect(CashierPreloadService.isDataPreloaded()).toBe(true);
});
