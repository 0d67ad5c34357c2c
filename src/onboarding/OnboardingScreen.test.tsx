// @vitest-environment jsdom
import { act, cleanup, fireEvent, render, screen, waitFor } from '@testing-library/react';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { SYNC_COMPLETE_EVENT } from '../cloud/sync/SYNC_COMPLETE_EVENT';
import { ConfigurationManagerService } from '../data/ConfigurationManagerService';
import { InitializationService } from '../data/InitializationService';
import { DeviseService } from '../data/money/DeviseService';
import { RealmService } from '../data/RealmService';
import { TaxeService } from '../data/taxes/TaxeService';
import { UserInitializationService } from '../operators/UserInitializationService';
import { UserService } from '../operators/UserService';
import { deviceEvents } from '../platform/deviceEvents';
import { platform } from '../platform/platform';
import { SerialCommunicationService } from '../printing/SerialCommunicationService';
import { AroundScreen } from '../testing/AroundScreen';
import { expectConsole } from '../testing/expectConsole';
import { findButton } from '../testing/findButton';
import { freshRegister, type TestRegister } from '../testing/freshRegister';
import { OnboardingScreen } from './OnboardingScreen';

let register: TestRegister;
/**
 * Every navigation in its order, so comparing the whole list also shows that nothing was called
 * twice.
 */
let went: string[];

beforeEach(async () => {
  register = await freshRegister();
  went = [];
});
// The screen is unmounted before the register under it closes. The platform is put back because
// one test below turns it into iOS.
afterEach(async () => {
  cleanup();
  platform.os = 'android';
  await register.close();
});

/**
 * What the register offers is found out after the first render, so a test may only click once the
 * awaited title is there.
 */
async function open(title = 'Nouveau') {
  render(
    <OnboardingScreen
      onNavigateToCashier={() => went.push('cashier')}
      onNavigateToLoadConfig={() => went.push('load')}
    />,
    { wrapper: AroundScreen },
  );
  await screen.findByText(title);
}

/** Answers the questions of a new configuration up to the one about the terminal. */
async function choose(pays: 'Suisse' | 'France') {
  // Returns right after the click on the country, not when the configuration is stored; callers
  // wait for whatever they expect next.
  fireEvent.click(screen.getByText('Nouveau'));
  fireEvent.click(await screen.findByText(pays));
}
const arrived = () => waitFor(() => expect(went).toEqual(['cashier']));

const START = 'Commencer à utiliser la caisse';
const article = { libelle: 'Café', prix: 4.5, prixType: 'fixe', typeArticle: 'article', actif: true };
const sale = { numero: '1', statut: 'finalise', totalHT: 5, totalTVA: 0, totalTTC: 5 };
/**
 * The id is fixed, so a test can add one record of each type. Fields given by the caller come last
 * and win over the defaults.
 */
const addRecord = (type: 'Article' | 'Ticket', fields: object) => {
  const realm = RealmService.getRealm();
  realm.write(() => void realm.create(type, { id: '1', dateCreation: new Date(), ...fields } as never));
};

test('a register for France gets euros, francs to take besides, French VAT and a manager', async () => {
  await open();
  await choose('France');
  // The answer for a machine without known built-in devices: the counts at the end show that it
  // creates neither a printer nor a display.
  fireEvent.click(await screen.findByText('Autres'));
  await arrived();
  expect(ConfigurationManagerService.getGeneralSettings()).toMatchObject({
    pays: 'FR',
    devise_defaut: 'EUR',
  });
  expect(DeviseService.getAllDevises().map(({ code, tauxChange }) => [code, tauxChange])).toEqual([
    ['EUR', 1],
    ['CHF', 0.95],
  ]);
  expect(TaxeService.getAllTaxes().map(({ taux }) => taux)).toEqual([20, 10, 5.5, 2.1, 0]);
  expect(UserService.getAllUsers().map(({ nom, hasPin }) => [nom, hasPin])).toEqual([['Manager', false]]);
  const realm = RealmService.getRealm();
  expect([realm.all('Imprimante').count(), realm.all('AfficheurClient').count()]).toEqual([0, 0]);
});

test('a printer is set up inside a terminal that has one; chosen again, one more display', async () => {
  UserService.createUser({ nom: 'Durand', prenom: 'Anne' });
  await open(START);
  const realm = RealmService.getRealm();
  // The count is the total since the test began, as the list of navigations is never emptied in
  // between: 1 after the first round, 2 after the second.
  const again = async (count: number) => {
    fireEvent.click(screen.getByText(START));
    fireEvent.click(await screen.findByLabelText('Quillora'));
    await waitFor(() => expect(went).toHaveLength(count));
  };
  await again(1);
  await screen.findByText(/^Aucune imprimante intégrée n'a été trouvée/);
  expect(realm.all('Imprimante').exists()).toBe(false);
  // Only from here on is there a serial port to find, so the first round leaves no printer and the
  // second creates one.
  vi.spyOn(SerialCommunicationService, 'getAvailablePorts').mockResolvedValue(['/dev/ttyS1']);
  await again(2);
  expect(realm.all('Imprimante').toArray()).toMatchObject([
    { libelle: 'Imprimante intégrée Quillora', typeConnexion: 'COM', adresse: '/dev/ttyS1', port: 2_000_000 },
  ]);
  // Both rounds added a display, even the one that found no printer. Only one of the two is
  // active.
  expect(realm.all('AfficheurClient').toArray()).toMatchObject([
    { nom: 'Afficheur Client Quillora', modele: 'LCD', port: 'COM1', isActif: false },
    { messageAttente: 'En attente...', isActif: true },
  ]);
});

test.each([
  ['an article', 'Article', article],
  ['a sale', 'Ticket', sale],
] as const)('%s is only deleted on demand; then the chosen country holds', async (_, type, fields) => {
  const realm = RealmService.getRealm();
  // The register starts out Swiss, so a French configuration that went ahead despite the refusal
  // would show in the country.
  await InitializationService.appliquerPaysEtDevise('CH');
  addRecord(type, fields);
  await open();
  await choose('France');
  fireEvent.click(await screen.findByText('Annuler'));
  expect(realm.all(type).count()).toBe(1);
  expect(ConfigurationManagerService.getConfiguration('pays')).toBe('CH');
  // The first question has to be gone, or the next search could find its buttons instead of those
  // of the second one.
  await waitFor(() => expect(screen.queryByText('Annuler')).toBeNull());
  await choose('France');
  fireEvent.click(await screen.findByText('Supprimer'));
  // Closing the question about the terminal without an answer leads to the cashier too.
  fireEvent.click(await screen.findByLabelText('Fermer'));
  expect(went).toEqual(['cashier']);
  expect(realm.all(type).count()).toBe(0);
  expect(ConfigurationManagerService.getConfiguration('devise_defaut')).toBe('EUR');
});

test('where operators have PINs, only one who may manage them replaces what the register holds', async () => {
  // The groups have to exist before an operator can be put into the one for managers.
  await UserInitializationService.initializeGroupsAndPermissionsOnly();
  UserService.createUser({ nom: 'Durand', prenom: 'Anne', pin: '4711', groupeId: 'manager' });
  // This operator has a PIN but is given no manager's group, so the PIN is refused although it
  // belongs to somebody.
  UserService.createUser({ nom: 'Morel', prenom: 'Luc', pin: '1234' });
  await open(START);
  const type = async (pin: string) => {
    await screen.findByText('Saisissez votre PIN');
    for (const digit of pin) fireEvent.click(screen.getByLabelText(`Chiffre ${digit}`));
    fireEvent.click(screen.getByText('Confirmer'));
  };
  fireEvent.click(screen.getByText('Charger'));
  await type('1234');
  expect(await screen.findByText('PIN incorrect')).toBeTruthy();
  // A wrong PIN goes nowhere and leaves the question open, so the right one can be typed without
  // another tap on the card.
  expect(went).toEqual([]);
  await type('4711');
  expect(went).toEqual(['load']);
  // A proven PIN counts for one choice only: the next card asks again.
  fireEvent.click(screen.getByText('Nouveau'));
  await type('4711');
  await screen.findByText('Suisse');
});

test('a catalogue that arrives from the back office leaves one way: to the cashier', async () => {
  await open();
  // Added once the screen is open, as a sync would do it; the screen looks again when the event
  // below is sent.
  addRecord('Article', article);
  await platform.keyValue.set('@quillora_bo_sync_tier', 'full');
  // A tablet has nothing inside that could be set up.
  platform.os = 'ios';
  act(() => deviceEvents.emit(SYNC_COMPLETE_EVENT));
  await screen.findByText(START);
  expect([screen.queryByText('Nouveau'), screen.queryByText('Charger')]).toEqual([null, null]);
  // On iOS no question about the terminal follows, so the navigation has happened by the time the
  // click returns.
  fireEvent.click(screen.getByText(START));
  expect(went).toEqual(['cashier']);
  // The house has no staff yet.
  expect(UserService.getAllUsers().map(({ nom, hasPin }) => [nom, hasPin])).toEqual([['Manager', false]]);
});

test('a new configuration that can’t be stored says so, and can be tried again', async () => {
  expectConsole('Erreur lors de');
  await open();
  const { database } = platform;
  // Kept so that the same database object gets its own function back before the second attempt.
  const { write } = database;
  database.write = () => {
    throw new Error('disk I/O error');
  };
  await choose('Suisse');
  await screen.findByText(/Impossible de créer la nouvelle configuration/);
  database.write = write;
  fireEvent.click(findButton('OK'));
  await choose('Suisse');
  // This question only opens after the configuration has been stored, so seeing it proves that the
  // second attempt went through.
  await screen.findByText('Choisissez votre modèle POS');
});
