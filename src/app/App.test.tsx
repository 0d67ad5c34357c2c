// @vitest-environment jsdom
import { readFileSync, writeFileSync } from 'node:fs';
import { join } from 'node:path';
import { act, cleanup, fireEvent, render, screen, waitFor } from '@testing-library/react';
import Database from 'better-sqlite3';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { ownAddress } from '../../fakes/ownNetwork';
import { BackupService } from '../backup/BackupService';
import { ticketActions } from '../cart/ticketActions';
import { ticketStore } from '../cart/ticketStore';
import { BL_CHANGED_WIPED_EVENT } from '../cloud/BL_CHANGED_WIPED_EVENT';
import { REMOTE_UNPAIR_EVENT } from '../cloud/REMOTE_UNPAIR_EVENT';
import { SorvakCloudService } from '../cloud/SorvakCloudService';
import { RealmService } from '../data/RealmService';
import { AuthService } from '../operators/AuthService';
import { DallasBadgeService } from '../operators/readers/DallasBadgeService';
import { UserService } from '../operators/UserService';
import { deviceEvents } from '../platform/deviceEvents';
import { platform } from '../platform/platform';
import { addArticle } from '../testing/addArticle';
import { expectConsole } from '../testing/expectConsole';
import { findButton } from '../testing/findButton';
import { freshRegister, type TestRegister } from '../testing/freshRegister';
import { resizeWindow } from '../testing/resizeWindow';
import { writeSettings } from '../testing/writeSettings';
import { App } from './App';
import { resetRegister } from './resetRegister';

// The last is of a check that a closed register has left under way.
expectConsole('Code appareil non enregistre', 'Cannot open database because the directory does not exist');

/**
 * One text from each screen, by which the tests recognise where the register has arrived.
 */
const ONBOARDING = 'Choisissez comment démarrer avec Quillora';
const LOGIN = 'Liste des utilisateurs';
const MAIN = 'Paramètres';

const anne = { nom: 'Durand', prenom: 'Anne' };
const luc = { nom: 'Morel', prenom: 'Luc' };

let register: TestRegister;

// Each test gets a register of its own. The language is set before anything is rendered, because
// the tests find what they look for by its French text.
beforeEach(async () => {
  register = await freshRegister({ own: { network: ownAddress() } });
  await platform.keyValue.set('@language', 'fr');
  resizeWindow(1280, 800);
});
// The page is unmounted before cart, operator and register go, so no component is left to react to
// their end. The register is closed last, since emptying the cart and logging out come before it
// and may still need its data.
afterEach(async () => {
  vi.restoreAllMocks();
  cleanup();
  await ticketActions.clearCart();
  await AuthService.logout();
  await register.close();
});

// Each row gives the title, the operators to create and the text of the expected screen. Inactive
// operators don't count: Anne without a PIN beside an inactive Luc is alone, and is logged in
// without being asked.
test.each([
  ['nobody', [], ONBOARDING],
  ['nobody any more', [{ ...anne, actif: false }], ONBOARDING],
  ['one without a PIN', [anne, { ...luc, actif: false }], MAIN],
  ['one with a PIN', [{ ...anne, pin: '4711' }], LOGIN],
  ['two', [anne, luc], LOGIN],
])('the first screen when %s works here', async (_, operators, first) => {
  for (const operator of operators) UserService.createUser(operator);
  render(<App />);
  expect(screen.getByText('Initialisation en cours...')).toBeTruthy();
  expect(await screen.findByText(first)).toBeTruthy();
  expect(AuthService.isLoggedIn()).toBe(first === MAIN);
});

test('an article that is scanned before the log-in is refused aloud, and a PIN typed there isn’t shown', async () => {
  UserService.createUser({ ...anne, pin: '4711' });
  addArticle('FENDANT', 14.5);
  const realm = RealmService.getRealm();
  realm.write(() => {
    realm.find('Article', 'FENDANT')!.codesBarre = ['7610'];
  });
  render(<App />);
  await screen.findByText(LOGIN);
  // The string is played as one key press per character, with ⏎ for Enter: first the PIN, then the
  // barcode given to FENDANT above. Both arrive on the body, outside any field.
  for (const key of '4711⏎7610⏎') fireEvent.keyDown(document.body, { key: key === '⏎' ? 'Enter' : key });
  await screen.findByText(/^« FENDANT » n'est sur aucun ticket/);
  expect(screen.queryByText(/4711/)).toBeNull();
});

/**
 * Shaped like a JWT: of the three parts only the middle one carries data, the encoded JSON with
 * the device type that makes the register start as a customer display.
 */
const DISPLAY_TOKEN = `header.${btoa(JSON.stringify({ device_type: 'afficheur' }))}.signature`;

test('a customer display writes no settings, and starts as a register when it becomes one', async () => {
  // Its port is taken where a real display runs on this machine.
  expectConsole('[Afficheur] Lecture de la liaison impossible', '[Maillage] Ecoute impossible');
  await platform.secure.set('@sorvak_cloud_jwt', DISPLAY_TOKEN);
  render(<App />);
  expect(await screen.findByText("En attente d'association dans Vandrift")).toBeTruthy();
  expect(screen.queryAllByRole('button')).toEqual([]);
  // A function, since it is asked twice: there is no configuration while the device is a display,
  // and there is one after it has started as a register.
  const hasSettings = () => RealmService.getRealm().all('Configuration').exists();
  expect(hasSettings()).toBe(false);

  // The pairing goes before the event is sent, so that the way back from the pairing screen starts
  // without the display's token and ends at the onboarding.
  await SorvakCloudService.clearPairing();
  act(() => deviceEvents.emit(REMOTE_UNPAIR_EVENT));
  fireEvent.click(await screen.findByText("Retour à l'accueil"));
  expect(await screen.findByText(ONBOARDING)).toBeTruthy();
  expect(hasSettings()).toBe(true);
});

test('a register that becomes a customer display leaves nothing of itself running', async () => {
  // The register is closed before that has ended.
  expectConsole('[data] The database could not be checked');
  // Replaced so that the call can be counted without anything being restarted.
  const restart = vi.spyOn(platform, 'restart').mockReturnValue();
  // Plays a recovery that finds the device paired as a customer display. As it has already started
  // as a register, it has to restart instead of just changing its screen.
  vi.spyOn(SorvakCloudService, 'tryAutoRecoverPairing').mockImplementation(async () => {
    await platform.secure.set('@sorvak_cloud_jwt', DISPLAY_TOKEN);
    return true;
  });
  render(<App />);
  await screen.findByText(ONBOARDING);
  act(() => deviceEvents.emit(REMOTE_UNPAIR_EVENT));
  await waitFor(() => expect(restart).toHaveBeenCalledOnce());
});

test('a register whose database can’t be read says why, offers no new one, and starts when it can', async () => {
  expectConsole(
    "Erreur lors de l'initialisation de Realm",
    "❌ Erreur lors de l'initialisation ou de la vérification",
  );
  UserService.createUser({ ...anne, pin: '4711' });
  // The test opens the database file itself from here on, so the register has to let go of it
  // first.
  RealmService.close();
  const path = join(register.folder, 'register.db');
  const change = (work: (file: Database.Database) => void) => {
    const file = new Database(path);
    work(file);
    // Moves what still lies in the write-ahead log into the main file and empties the log. Without
    // it, the bytes that are read and replaced below could lack the latest change.
    file.pragma('wal_checkpoint(TRUNCATE)');
    file.close();
  };
  const version = 'user_version';
  let stored: unknown;
  change((file) => {
    stored = file.pragma(version, { simple: true });
    // A schema number above the register's own, which it takes for the work of a newer version.
    // The stored number is kept to be put back later.
    file.pragma(`${version} = 999`);
  });
  render(<App />);
  expect(await screen.findByText("La caisse n'a pas pu démarrer")).toBeTruthy();
  expect(screen.getByText(/par une version plus récente/)).toBeTruthy();
  // Retrying is the only way on: a button that began afresh would put the data at risk that are
  // still in the file.
  expect(screen.getAllByRole('button').map(({ textContent }) => textContent)).toEqual(['Réessayer']);

  change((file) => file.pragma(`${version} = ${stored}`));
  const whole = readFileSync(path);
  // The first 4096 bytes stay, and with them the SQLite header and its version number, so the file
  // still passes for a database of the right version. Everything after them becomes x: of 40960
  // bytes, 36864 are lost.
  writeFileSync(path, Buffer.concat([whole.subarray(0, 4096), Buffer.alloc(whole.length - 4096, 'x')]));
  fireEvent.click(screen.getByText('Réessayer'));
  expect(await screen.findByText(/données de la caisse sont endommagées/)).toBeTruthy();

  writeFileSync(path, whole);
  fireEvent.click(screen.getByText('Réessayer'));
  expect(await screen.findByText(LOGIN)).toBeTruthy();
});

test('a register with damage in its old data starts, and says so', async () => {
  UserService.createUser({ ...anne, pin: '4711' });
  const realm = RealmService.getRealm();
  // At 4096 bytes a page this text fills about 98 pages, which leaves room to damage one that
  // holds nothing else.
  const message = 'z'.repeat(400_000);
  const entry = { id: 'long', timestamp: new Date(), level: 'info', source: 'tpe', action: 'test', message };
  realm.write(() => void realm.create('TpeLog', entry));
  await register.restart();
  RealmService.close();
  const path = join(register.folder, 'register.db');
  const file = readFileSync(path);
  // SQLite spreads a long text over overflow pages that each begin with a page number, so the
  // search is for 4000 characters, which fit in one page, and not for the whole. Twenty pages
  // further on is still inside the text: found at byte 1000000, it gives 245 + 20 = 265, and bytes
  // 1085440 to 1089535 are overwritten.
  const page = Math.ceil(file.indexOf(message.slice(0, 4000)) / 4096) + 20;
  writeFileSync(path, file.fill('x', page * 4096, (page + 1) * 4096));

  render(<App />);
  await screen.findByText(LOGIN);
  expect(await screen.findByText(/^Une partie des données est endommagée/)).toBeTruthy();
});

test('the page can’t be reloaded by accident while the cart holds anything', async () => {
  UserService.createUser(anne);
  render(<App />);
  await screen.findByText(MAIN);
  // fireEvent returns false when a listener has prevented the default action, so true means that
  // the browser would have gone ahead with the reload.
  const leaves = () => [
    fireEvent.keyDown(document.body, { key: 'F5' }),
    fireEvent.keyDown(document.body, { key: 'r', ctrlKey: true }),
    fireEvent(window, new Event('beforeunload', { cancelable: true })),
  ];
  expect(leaves()).toEqual([true, true, true]);
  act(() => void ticketActions.addItem({ id: 'cafe', prix: 4.5 }));
  expect(leaves()).toEqual([false, false, false]);
  // Other keys keep their effect even with a full cart.
  expect(fireEvent.keyDown(document.body, { key: 'F6' })).toBe(true);
});

// Both events meet a register at its main screen. The first leads to the pairing screen, the
// second back to the onboarding.
test.each([
  ['unpaired by the back office', REMOTE_UNPAIR_EVENT, 'Associer votre caisse'],
  ['paired to another business location', BL_CHANGED_WIPED_EVENT, 'Commencer à utiliser la caisse'],
] as const)('a register %s keeps neither cart nor operator', async (_, event, shown) => {
  UserService.createUser(anne);
  render(<App />);
  await screen.findByText('Durand Anne');
  act(() => void ticketActions.addItem({ id: 'cafe', prix: 4.5 }));
  act(() => deviceEvents.emit(event));
  expect(await screen.findByText(shown)).toBeTruthy();
  expect(ticketStore.getSnapshot().hasItems).toBe(false);
  expect(AuthService.isLoggedIn()).toBe(false);
});

test('a register that starts with a backup reads badges at once, as that one did', async () => {
  UserService.createUser({ ...anne, pin: '4711' });
  writeSettings({ dallas_badge_enabled: 'true' });
  const backup = await BackupService.createBackup();
  // Fails with the backup's own message, and narrows the type so that the filename can be read
  // below.
  if (!backup.success) throw new Error(backup.error);
  // Empties the register after the backup was made, so that the operator and the badge setting
  // found later can only come from the backup.
  await resetRegister();
  render(<App />);
  fireEvent.click(await screen.findByText('Charger'));
  await screen.findByText(backup.filename);
  // Neither a configurator nor a cloud is named here.
  expect(screen.queryByText(/configuration existante|sauvegarde cloud/)).toBeNull();
  const restore = () => fireEvent.click(findButton('Restaurer cette sauvegarde'));
  // A button that has just been drawn may not take its first tap yet.
  await waitFor(() => {
    // Tapped again on each try until the question appears that the tap should bring up.
    restore();
    screen.getByText(/seront remplacées/);
  });
  // The same button, tapped once more, now confirms.
  restore();
  await screen.findByText(/restaurée avec succès/);
  // Whoever looks back first finds a register in use.
  fireEvent.click(findButton('Fermer'));
  fireEvent.click(findButton('Retour'));
  await waitFor(() => expect(screen.queryByText(/restaurée avec succès/)).toBeNull());
  fireEvent.click(await screen.findByText('Commencer à utiliser la caisse'));
  // The setting is back in the data, but the reader only follows at the next start. Leaving for
  // the till brings that start about, because the data have changed since the last one.
  expect(DallasBadgeService.isAvailable()).toBe(false);
  fireEvent.click(await screen.findByText('Autres'));
  await screen.findByText(LOGIN);
  expect(DallasBadgeService.isAvailable()).toBe(true);
});

test('a full reset also empties the cart, for good', async () => {
  await AuthService.login(UserService.createUser(anne));
  render(<App />);
  await screen.findByText(MAIN);
  act(() => void ticketActions.addItem({ id: 'cafe', prix: 4.5 }));
  // The page is still mounted and reacts to the reset, so its updates have to be finished before
  // anything is checked.
  await act(resetRegister);
  expect(RealmService.getRealm().all('Utilisateur').exists()).toBe(false);
  expect(ticketStore.getSnapshot().hasItems).toBe(false);
  // The stored ticket counts as well: a cart emptied in memory alone could come back at the next
  // start. It is written with a delay, hence the waiting.
  await waitFor(async () => expect(await platform.keyValue.get('currentTicket')).toContain('"items":[]'));
});
