/*
 * Checks how a register is programmed from a configuration file, from the code sent to the
 * configurator service to the records that are stored. Each test gets a fake configurator and a
 * fresh register, then goes in through ConfigurationService: by a code, or by an object passed to
 * imported when the download doesn't matter. Many tests compare snapshots from everything() to
 * show that a refused or failed import changes nothing. Expected console messages are announced
 * with expectConsole before the step that causes them.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { type Configurator, startConfigurator } from '../../../fakes/configurator/startConfigurator';
import { ConfigurationManagerService } from '../../data/ConfigurationManagerService';
import { InitializationService } from '../../data/InitializationService';
import { DeviseService } from '../../data/money/DeviseService';
import { CashierPreloadService } from '../../data/preload/CashierPreloadService';
import { RealmService } from '../../data/RealmService';
import { schemas } from '../../data/schema/schemas';
import type { SettingKey } from '../../data/settings/SETTINGS';
import { TaxeService } from '../../data/taxes/TaxeService';
import { ModePaiementService } from '../../payment_modes/ModePaiementService';
import { platform } from '../../platform/platform';
import { expectConsole } from '../../testing/expectConsole';
import { freshRegister, type TestRegister } from '../../testing/freshRegister';
import { loseNextAnswer } from '../../testing/loseNextAnswer';
import type { ConfigurationFile } from './ConfigurationFile';
import { ConfigurationService } from './ConfigurationService';
import { readConfigurationFile } from './readConfigurationFile';
import { VentesEnregistrees } from './VentesEnregistrees';

let register: TestRegister;
let configurator: Configurator;

beforeEach(async () => {
  configurator = await startConfigurator();
  // The address exists only once the fake has started, so the start has to come first.
  vi.stubEnv('QUILLORA_CONFIGURATOR_ADDRESS', configurator.address);
  register = await freshRegister();
});
afterEach(async () => {
  vi.unstubAllEnvs();
  await register.close();
  await configurator.close();
});

const setting = (cle: SettingKey) => ConfigurationManagerService.getConfiguration(cle);
const settings = (...keys: SettingKey[]) => keys.map(setting);
/**
 * In percent, as in 8.1. The rate on an article is a fraction, so the same tax reads 0.081 there.
 */
const taux = () => TaxeService.getAllTaxes().map((taxe) => taxe.taux);
const rates = () => Object.fromEntries(DeviseService.getAllDevises().map((d) => [d.code, d.tauxChange]));

/** Everything that is stored, as text. */
const everything = () =>
  JSON.stringify(schemas.map(({ name }) => [name, ...RealmService.getRealm().all(name).toArray()]));

/**
 * Stores one finalised ticket, which is enough for the register to count as having sold something;
 * its totals of zero don't matter.
 */
function sell(): void {
  const realm = RealmService.getRealm();
  const amounts = { totalHT: 0, totalTVA: 0, totalTTC: 0 };
  realm.write(() =>
    realm.create('Ticket', {
      id: 't',
      numero: '1',
      dateCreation: new Date(),
      statut: 'finalise',
      ...amounts,
    }),
  );
}

/**
 * Skips the download but not the validation, as saving reads the content through
 * readConfigurationFile again.
 */
const imported = (file: ConfigurationFile) => ConfigurationService.saveConfigurationToRealm(file);

test('a code programs an empty register, ready to sell', async () => {
  const { nom, articles, boutonsEcran } = await ConfigurationService.loadAndSaveConfiguration('REST-2025');
  const realm = RealmService.getRealm();
  expect(nom).toBe('Auberge du Débarcadère');
  expect(realm.all('Article').count()).toBe(articles?.length);
  // Compares the ids in order, so the result has to list the very buttons that were stored,
  // folders included.
  expect(
    realm
      .all('BoutonEcran')
      .toArray()
      .map(({ id }) => id),
  ).toEqual(boutonsEcran.map(({ id }) => id));
  expect(setting('nom_entreprise')).toBe(nom);
  expect(rates()).toEqual({ CHF: 1, EUR: 0.95 });
  expect(ModePaiementService.getAllModes().map(({ libelle }) => libelle)).toEqual([
    'Espèces',
    'Carte Bancaire',
    'Pourboire Espèces',
    'Pourboire TPE',
  ]);
  // The file brings its own manager with a PIN, so no manager without one is added beside it.
  expect(realm.all('Utilisateur').where({ groupeId: 'manager' }).toArray()).toMatchObject([{ pin: '4711' }]);
  expect(realm.find('GroupeUtilisateur', 'manager')?.permissions.length).toBeGreaterThan(0);

  // Saving ends by loading the sale screen's data anew; without that step the screen would still
  // have the former catalogue.
  expect(CashierPreloadService.isDataPreloaded()).toBe(true);
  const preloaded = CashierPreloadService.getPreloadedData();
  const names = preloaded.ecrans.map((ecran) => ecran.nom);
  expect(names).toEqual(['Midi', 'Cuisine', 'Desserts', 'Boissons', 'Vins', 'Hôtel']);
  expect(preloaded.articles.find((article) => article.libelle === 'Chasselas 7 dl')).toMatchObject({
    famille: { libelle: 'Vins' },
    tva: { id: 'tva-standard', taux: 0.081 },
    codesBarre: ['2000000001012'],
    stock: 48,
  });
});

test('a French file makes a French register of a Swiss one', async () => {
  await ConfigurationService.loadAndSaveConfiguration('REST-2025');
  ConfigurationManagerService.updateConfiguration('code_caisse', '7');
  // Set before the second import, because saving looks up the lock before it writes. That is why
  // code_caisse is still 7 after the register was filled anew.
  await platform.keyValue.set('@quillora_code_caisse_cloud_locked', '1');
  await ConfigurationService.loadAndSaveConfiguration('CAFE-2025');

  expect(settings('pays', 'devise_defaut', 'tva_entreprise')).toEqual(['FR', 'EUR', 'TVA 20 %']);
  expect(taux()).toEqual([20, 10, 5.5, 2.1, 0]);
  // Rates are relative to the register's own currency, which is always 1: EUR is 0.95 in a Swiss
  // register, and CHF is 1.05 in a French one.
  expect(rates()).toEqual({ CHF: 1.05, EUR: 1 });
  expect(setting('code_caisse')).toBe('7');
  const realm = RealmService.getRealm();
  expect(realm.all('Utilisateur').count()).toBe(2);
  expect(realm.all('Famille').where({ libelle: 'Bières et vins' }).first()?.profilTaxe?.nom).toBe('Alcool');

  // A file that names no country is for the one where the register stands.
  await imported({ familles: [{ nom: 'Plats', profilTaxe: 'Normal' }] });
  expect(settings('pays', 'devise_defaut', 'code_caisse')).toEqual(['FR', 'EUR', '7']);
  expect(taux()).toEqual([20, 10, 5.5, 2.1, 0]);
  // Nor does it name anybody who could let the others in.
  expect(realm.all('Utilisateur').toArray()).toMatchObject([{ nom: 'Manager', actif: true }]);
});

test('a new configuration keeps the chosen country', async () => {
  await ConfigurationService.loadAndSaveConfiguration('REST-2025');
  // Accepted because nothing has been sold yet. It changes the country only; the Swiss articles
  // are still there until the next call.
  await InitializationService.appliquerPaysEtDevise('FR');
  expect(await ConfigurationService.createNewConfiguration()).toMatchObject({ boutonsEcran: [] });

  const realm = RealmService.getRealm();
  expect(realm.all('Article').exists()).toBe(false);
  // No PIN is made up for the manager who comes with an empty configuration.
  expect(realm.all('Utilisateur').toArray()).toMatchObject([{ nom: 'Manager', pin: null }]);
  expect(settings('pays', 'devise_defaut', 'tva_entreprise')).toEqual(['FR', 'EUR', 'TVA FR']);
  expect(settings('nom_entreprise', 'message_accueil')).toEqual(['', 'Merci de votre visite !']);
  expect(rates()).toEqual({ CHF: 1.05, EUR: 1 });
  expect(taux()).toEqual([20, 10, 5.5, 2.1, 0]);

  // Chosen anew before anything was programmed.
  await InitializationService.appliquerPaysEtDevise('CH');
  await ConfigurationService.createNewConfiguration();
  expect(taux()).toEqual([8.1, 2.6, 3.8, 0]);
});

test('sales are only deleted with permission', async () => {
  expectConsole('VentesEnregistrees');
  await ConfigurationService.loadAndSaveConfiguration('CAFE-2025');
  sell();
  // Taken after the sale, so the comparison also covers the ticket.
  const before = everything();
  await expect(ConfigurationService.loadAndSaveConfiguration('REST-2025')).rejects.toThrow(
    VentesEnregistrees,
  );
  // Starting from nothing deletes sales just as a file does, so it needs the same permission.
  await expect(ConfigurationService.createNewConfiguration()).rejects.toThrow(/ventes/);
  expect(everything()).toBe(before);

  // The same call as the refused one, now with consent: the ticket goes, and the French register
  // becomes Swiss.
  await ConfigurationService.loadAndSaveConfiguration('REST-2025', { deletesSales: true });
  expect(RealmService.getRealm().all('Ticket').exists()).toBe(false);
  expect(setting('pays')).toBe('CH');
});

/**
 * The smallest article that is accepted. It has no code, but its id is enough; the cases below
 * spoil one thing at a time.
 */
const good = { id: 1, libelle: 'Café', prix: 4 };
// The third column is what the operator gets to read. Mistakes in an article name the article and
// the field, with the id standing in for a missing name, as in « 2 ». Other mistakes only mention
// JSON.
test.each<[string, object | null, RegExp]>([
  ['an article without a name', { articles: [good, { id: 2, prix: 4 }] }, /« 2 ».*« libelle »/],
  ['a price in words', { articles: [{ ...good, prix: '4.-' }] }, /« Café ».*« prix »/],
  ['an article without any number', { articles: [{ libelle: 'Café', prix: 4 }] }, /« Café ».*« code »/],
  ['half a piece in stock', { articles: [{ ...good, stock: 1.5 }] }, /« Café ».*« stock »/],
  ['a date that is none', { articles: [{ ...good, dateCreation: 'hier' }] }, /« Café ».*« dateCreation »/],
  ['a family without a name', { familles: [{ profilTaxe: 'Normal' }] }, /JSON/],
  ['a PIN that is a number', { utilisateurs: [{ nom: 'Rochat', pin: 471147 }] }, /JSON/],
  ['nothing', null, /JSON/],
])('%s in a file changes nothing, and no secret is logged', async (_, file, reason) => {
  const logged = expectConsole('Erreur lors de la sauvegarde dans Realm');
  // Gives the register something to lose; on an empty one, an import that emptied it first and
  // then failed could pass unnoticed.
  await imported({ articles: [good] });
  const before = everything();
  await expect(imported(file as ConfigurationFile)).rejects.toThrow(reason);
  expect(everything()).toBe(before);
  // Exactly one message is logged, and it doesn't repeat the value that was refused. A PIN has to
  // be text, so 471147 fails as a number.
  expect(logged).toEqual([expect.not.stringContaining('471147')]);
});

test('what a spreadsheet has made of an article’s cells is read as it was meant', async () => {
  // Each row overrides fields of the good article. An empty actif counts as active, 1 and "true"
  // as true, and "FAUX", 0 and "Non" as false, whatever their case. "4,50" becomes 4.5, the name
  // 1664 becomes text, and "=(761)" loses its spreadsheet wrapping.
  const cells = [
    { actif: '', codesBarre: '' },
    { actif: 1, codesBarre: '=(761)', prix: '4,50' },
    { actif: 'true', codesBarre: [], libelle: 1664 },
    { actif: 'FAUX', code: 101, stock: '12' },
    { actif: 0 },
    { actif: 'Non' },
  ];
  await imported({ articles: cells.map((cell) => ({ ...good, ...cell })) } as object);
  const articles = RealmService.getRealm().all('Article').toArray();
  expect(articles.map(({ actif }) => actif)).toEqual([true, true, true, false, false, false]);
  expect(articles.map(({ codesBarre }) => codesBarre.join())).toEqual(['', '761', '', '', '', '']);
  expect(articles[1]?.prix).toBe(4.5);
  expect(articles[2]?.libelle).toBe('1664');
  expect(articles[3]).toMatchObject({ code: '101', stock: 12 });
});

test('a failure while writing leaves the register as it was', async () => {
  expectConsole('with the id same already');
  await imported({ articles: [good] });
  const before = everything();
  // Makes all new ids equal, so the import runs into a duplicate after writing has begun.
  // Validation can't catch this, which makes it a test of the rollback.
  const sameId = vi.spyOn(RealmService, 'generateUUID').mockReturnValue('same');
  await expect(imported({ articles: [good, good] })).rejects.toThrow('same');
  sameId.mockRestore();
  expect(everything()).toBe(before);
});

test('a configuration that was stored counts as loaded, also when the answer was lost', async () => {
  // The article matters: once one is stored, the next import has to empty the register first and
  // so takes the rebuild path.
  await imported({
    familles: [{ nom: 'Bar', profilTaxe: 'Normal' }],
    articles: [{ id: 1, libelle: 'Bière', prix: 5, famille: 'Bar' }],
  });
  loseNextAnswer({ stored: true });
  // Not awaited yet, because the test has to act while the import is still waiting: the store
  // stops taking writes, and init then brings it back.
  const loaded = imported({ familles: [{ nom: 'Vins', profilTaxe: 'Normal' }], articles: [] });
  await vi.waitFor(() => expect(RealmService.takesWrites()).toBe(false));
  await RealmService.init();
  // The import reports success although its answer was lost, and Bar has given way to Vins, so it
  // was stored and not merely assumed.
  expect(await loaded).toBe(true);
  expect(Array.from(RealmService.getRealm().all('Famille'), ({ libelle }) => libelle)).toEqual(['Vins']);
});

test('buttons go where their paths lead; a label is one folder on its screen', async () => {
  // The index serves as id and label. The fifth path is empty, so article 4 gets no button.
  // "constructor" is a name that plain objects inherit, so folders must not be looked up in one by
  // label.
  const paths = [
    'Bar',
    'Bar##Vins##Rouges',
    'Cuisine##Rouges',
    'Bar##Bières##Rouges',
    '',
    'Bar##constructor',
  ];
  // Only article 3 is inactive. It still gets a button, but a hidden one.
  const articles = paths.map((ecran, id) => ({ id, libelle: `${id}`, prix: 1, ecran, actif: id !== 3 }));
  await imported({ articles });
  const realm = RealmService.getRealm();
  // Climbs from a button through its parents to the screen. For article 1 that gives Bar, then
  // Vins:1, then Rouges:2, where the number is the folder's ordre.
  const place = (bouton: { idParent: string | null; idEcranMenuKiosk: string }): string => {
    const folder = realm.find('BoutonEcran', bouton.idParent ?? '');
    return folder
      ? `${place(folder)}/${folder.libelleBouton}:${folder.ordre}`
      : `${realm.find('Ecran', bouton.idEcranMenuKiosk)?.nomEcran}`;
  };
  const boutons = realm.all('BoutonEcran').where({ typeBouton: 1 }).toArray();
  // Article 3 asks for Rouges under Bières but lands in the one under Vins, since Bar already has
  // a folder of that label; Cuisine has its own. A button's ordre is its article's place in the
  // file, so skipping article 4 leaves a gap at 5.
  expect(boutons.map((b) => [b.libelleBouton, b.ordre, b.visibiliteBouton, place(b)])).toEqual([
    ['0', 1, true, 'Bar'],
    ['1', 2, true, 'Bar/Vins:1/Rouges:2'],
    ['2', 3, true, 'Cuisine/Rouges:1'],
    ['3', 4, false, 'Bar/Vins:1/Rouges:2'],
    ['5', 6, true, 'Bar/constructor:1'],
  ]);
});

test('families, rates and barcodes as files write them', async () => {
  const warned = expectConsole('Profil de taxe non reconnu "__proto__"');
  // Three of these survive: the first loses its wrapping and spaces and becomes "761", "(1" stays
  // because its bracket isn't closed, and "222" is plain. The bare "=", the empty text and the
  // number 12 are dropped.
  const codesBarre = [' =( 761 ) ', '=', '', 12, '(1', '222'];
  const emptyCells: object = { prixSurPlace: '', stock: '', dateCreation: '' };
  await imported({
    tva: { taux1: 7.7, taux2: 0 },
    familles: [
      { nom: ' Plats ', profilTaxe: 'taux_reduit' },
      { nom: 'Chambres', profilTaxe: 'HEBERGEMENT' },
      { nom: 'Tabac', profilTaxe: '__proto__' },
    ],
    articles: [
      { ...good, famille: 'Plats', tva: 'taux2', codesBarre },
      { ...good, famille: 'Bar ', tva: 'taux9', code: 'B1' },
      { ...good, tva: 'toString', ...emptyCells },
    ],
  });
  const realm = RealmService.getRealm();
  const familles = realm.all('Famille').toArray();
  // Names are compared without outer spaces, yet " Plats " is stored as written. Bar isn't in the
  // list, so it is created from its article with the profile Normal. An unknown profile leaves the
  // family without one and warns once.
  expect(familles.map(({ libelle, profilTaxe }) => [libelle, profilTaxe?.nom])).toEqual([
    [' Plats ', 'Taux Réduit'],
    ['Chambres', 'Hébergement'],
    ['Tabac', undefined],
    ['Bar', 'Normal'],
  ]);
  expect(warned).toHaveLength(1);
  const articles = realm.all('Article').toArray();
  // The file's 7.7 is stored as 0.077. A rate of 0 in the file doesn't replace the standard one,
  // so taux2 stays at 0.026. Names that are none of the three rates, "toString" included, fall
  // back to the first.
  expect(articles.map((a) => [a.famille?.libelle, a.tva?.taux, a.code])).toEqual([
    [' Plats ', 0.026, '1'],
    ['Bar', 0.077, 'B1'],
    [undefined, 0.077, '1'],
  ]);
  expect(articles[0]?.codesBarre).toEqual(['761', '(1', '222']);
  expect(articles[2]).toMatchObject({ prixSurPlace: null, stock: null });
});

test('what the service may answer, and codes that never reach it', async () => {
  expectConsole('Erreur lors du chargement de la configuration');
  configurator.files.set('TEXT-0000', '<html>');
  await expect(ConfigurationService.loadConfiguration('NONE-0000')).rejects.toThrow('Erreur HTTP: 404');
  await expect(ConfigurationService.loadConfiguration('TEXT-0000')).rejects.toThrow('JSON');
  // None of these fits the pattern, so they are refused before a request is made. The trailing
  // line break counts too: without the m flag, $ matches only at the very end.
  for (const code of ['../../x', 'REST2025', 'rest-2025', 'REST-2025\n', '']) {
    await expect(ConfigurationService.loadConfiguration(code)).rejects.toThrow('XXXX-XXXX');
  }
  // Hands out a signal that is already aborted, which stands for a timeout without waiting ten
  // seconds. It applies once, so the next request has a real one.
  vi.spyOn(AbortSignal, 'timeout').mockReturnValueOnce(AbortSignal.abort());
  await expect(ConfigurationService.loadConfiguration('REST-2025')).rejects.toThrow('Network');
  await configurator.close();
  await expect(ConfigurationService.loadConfiguration('REST-2025')).rejects.toThrow('Network');
  // Loading alone stores nothing, whether or not it succeeds.
  expect(RealmService.getRealm().all('Configuration').exists()).toBe(false);
});

test.each([
  [' fr ', 'FR'],
  ['France', 'FR'],
  ['suisse', 'CH'],
  ['', 'CH'],
  [null, 'CH'],
])('a file from "%s" makes a register in %s', async (pays, expected) => {
  // Outer spaces and case don't matter, and the two French names become codes. An empty or null
  // country names none, so the fresh register stays Swiss.
  await imported(readConfigurationFile({ enteteTicket: { pays } }));
  expect(settings('pays', 'devise_defaut')).toEqual([expected, expected === 'FR' ? 'EUR' : 'CHF']);
});

// "Frankreich" is neither two letters nor one of the known names. The refused PINs are well-formed
// text, so the message can name the operator, with the first name if there is one.
test.each([
  [{ enteteTicket: { pays: 'Frankreich' } }, 'JSON'],
  [{ utilisateurs: [{ nom: 'Rochat', prenom: 'Claire', pin: 'abcd', role: 'manager' }] }, 'Rochat Claire'],
  [{ utilisateurs: [{ nom: 'Rochat', pin: '12345678', role: 'manager' }] }, 'Rochat'],
])('%j is refused', (file, reason) => {
  expect(() => readConfigurationFile(file)).toThrow(reason);
});
