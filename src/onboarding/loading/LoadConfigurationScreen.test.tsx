// @vitest-environment jsdom
import { mkdir, writeFile } from 'node:fs/promises';
import { join } from 'node:path';
import { cleanup, fireEvent, render, screen, waitFor } from '@testing-library/react';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { startCloudBackup } from '../../../fakes/cloud_backup/startCloudBackup';
import { type Configurator, startConfigurator } from '../../../fakes/configurator/startConfigurator';
import { BackupService } from '../../backup/BackupService';
import { BackupSyncService } from '../../backup/BackupSyncService';
import { DeviseService } from '../../data/money/DeviseService';
import { RealmService } from '../../data/RealmService';
import { UserService } from '../../operators/UserService';
import { platform } from '../../platform/platform';
import { PrintRelayService } from '../../printing/PrintRelayService';
import { AroundScreen } from '../../testing/AroundScreen';
import { expectConsole } from '../../testing/expectConsole';
import { findButton } from '../../testing/findButton';
import { freshRegister, type TestRegister } from '../../testing/freshRegister';
import { LoadConfigurationScreen } from './LoadConfigurationScreen';

expectConsole('Aucune sauvegarde trouvée', 'Code appareil non enregistre');

let register: TestRegister;
let configurator: Configurator;
let cloud: Awaited<ReturnType<typeof startCloudBackup>>;
let stick: string;
const left = vi.fn();

// The fake services start first because the addresses put into the environment are known only once
// they run.
beforeEach(async () => {
  left.mockReset();
  configurator = await startConfigurator();
  cloud = await startCloudBackup();
  vi.stubEnv('QUILLORA_CONFIGURATOR_ADDRESS', configurator.address);
  vi.stubEnv('QUILLORA_CLOUD_BACKUP_ADDRESS', cloud.address);
  stick = '';
  register = await freshRegister({
    // Read at each call, not once: the stick's path lies inside the register's folder, which is
    // known only after freshRegister has returned.
    volumes: async () => (stick ? [{ path: stick, label: 'Clé', ownFolder: null }] : []),
  });
  stick = join(register.folder, 'stick');
  await mkdir(join(stick, 'backups'), { recursive: true });
});
// Unmounting comes first, so that the screen aborts its loads and discounts its searches while the
// register and the fake services are still open.
afterEach(async () => {
  cleanup();
  vi.unstubAllEnvs();
  await register.close();
  await configurator.close();
  await cloud.close();
});

const open = () => render(<LoadConfigurationScreen onNavigateToCashier={left} />, { wrapper: AroundScreen });
/**
 * Sets the whole text in one change event, as a paste does, and replaces what the field held
 * before.
 */
const typeIn = (label: string, text: string) =>
  fireEvent.change(screen.getByLabelText(label), { target: { value: text } });
/**
 * Asks the database itself, so a test can compare what is stored with what the dialog claims.
 */
const count = (type: 'Article' | 'Famille' | 'Ecran' | 'BoutonEcran' | 'Ticket') =>
  RealmService.getRealm().all(type).count();
const LOAD = 'Charger Configuration';
const LOAD_CLOUD = 'Charger la sauvegarde cloud';

/**
 * Stores a finished ticket. With it in the register, the configuration card asks before it
 * replaces anything; without it, the first press of the button loads at once, as the test below
 * relies on.
 */
function sell(): void {
  const realm = RealmService.getRealm();
  const sale = { id: 't', numero: '1', statut: 'finalise', totalHT: 5, totalTVA: 0, totalTTC: 5 };
  realm.write(() => void realm.create('Ticket', { ...sale, dateCreation: new Date() }));
}

// Three articles name a screen, and their paths share the root "Bar" with "Chaud" and "Midi"
// beneath it. That fits one screen and five buttons: three for articles and two for the lower
// levels. The message speaks of one family, as many as the file lists, while two are stored, since
// "Cuisine" is named by an article alone.
test('a pasted code programs the register, and what was stored is counted', async () => {
  configurator.files.set('AB12-CD34', {
    familles: [{ nom: 'Boissons', profilTaxe: 'NORMAL' }],
    articles: [
      {
        id: 1,
        libelle: 'Café',
        prix: 3.5,
        famille: 'Boissons',
        codesBarre: ['=(123)', ' 456 ', ''],
        ecran: 'Bar',
      },
      { id: 2, libelle: 'Thé', prix: 3.5, famille: ' Boissons ', ecran: 'Bar##Chaud' },
      { id: 3, libelle: 'Soupe', prix: 6, famille: 'Cuisine', actif: false, ecran: 'Bar##Chaud##Midi' },
      { id: 4, libelle: 'Sac', prix: 0.2 },
    ],
  });
  open();
  expect(findButton(LOAD).disabled).toBe(true);
  // Hyphen and space drop out, letters become capitals and what follows the eighth character is
  // cut: "ab-12 cd34xyz" ends as AB12CD34, shown as "AB12-CD34", the key under which the fake
  // holds the file.
  typeIn('Code de configuration', 'ab-12 cd34xyz');
  fireEvent.click(findButton(LOAD));
  const text = await screen.findByText(/^Configuration "AB12-CD34" chargée avec succès !/);
  // The first two lines are the success sentence and the one after it; the counts begin at the
  // third.
  expect(text.textContent!.split('\n').slice(2)).toEqual([
    '- 4 articles',
    '- 1 familles',
    '- 1 écrans',
    '- 5 boutons',
    '- 3 codes-barres',
  ]);
  expect([count('Famille'), count('Article'), count('Ecran'), count('BoutonEcran')]).toEqual([2, 4, 1, 5]);

  // Continuing doesn't lead straight to the cashier here: on a platform other than iOS the choice
  // of a model comes in between, and completing that choice calls the navigation once.
  fireEvent.click(findButton('Continuer'));
  fireEvent.click(await screen.findByText('Autres'));
  await waitFor(() => expect(left).toHaveBeenCalledOnce());
});

// Each row holds a name, a step that brings the failure about, and the sentence the operator must
// read.
test.each([
  ['an unknown code', () => {}, 'Configuration introuvable. Vérifiez le code.'],
  [
    'a file that can’t be read',
    () => configurator.files.set('AB12-CD34', '<html>'),
    'Format de configuration invalide.',
  ],
  [
    'no network',
    () => Object.assign(platform, { settings: { configuratorAddress: 'http://127.0.0.1:1' } }),
    'Erreur de connexion. Vérifiez votre connexion internet.',
  ],
  [
    'an address on whose way others can read',
    () => Object.assign(platform, { settings: { configuratorAddress: 'http://config.example' } }),
    "L'adresse du service de configuration doit commencer par « https: ».",
  ],
])('%s is told', async (_, prepare, text) => {
  expectConsole('Erreur lors du chargement');
  // Has to run before the screen is drawn, because the screen reads the configurator address while
  // rendering.
  prepare();
  open();
  // This text appears when the search for local backups has ended, so its late state change can't
  // fall between the steps below.
  await screen.findByText('Aucune sauvegarde trouvée sur cette unité.');
  typeIn('Code de configuration', 'AB12CD34');
  fireEvent.click(findButton(LOAD));
  await screen.findByText(text);
});

// Goes through the same load three times: declined, confirmed but abandoned by leaving, and
// confirmed to the end. The first two must leave the ticket where it is.
test('what was sold is only replaced on demand, and not once the screen was left', async () => {
  sell();
  const { unmount } = open();
  typeIn('Code de configuration', 'REST2025');
  fireEvent.click(findButton(LOAD));
  // The code was typed without a hyphen, and the question shows it grouped: "REST2025" becomes
  // "REST-2025".
  await screen.findByText(/remplacées par le contenu de REST-2025/);
  fireEvent.click(findButton('Annuler'));
  expect(count('Ticket')).toBe(1);
  // The dialog's confirm button bears the same label as the card's button, so the next press has
  // to wait until the dialog is gone.
  await waitFor(() => expect(screen.queryByText('Annuler')).toBeNull());

  // The array fills as matching messages arrive, which lets the test wait for the abort itself.
  // useLoads logs nothing once its signal is aborted, so the entry comes from further down.
  const logged = expectConsole('This operation was aborted');
  fireEvent.click(findButton(LOAD));
  await screen.findByText(/remplacées par le contenu de REST-2025/);
  // The second press answers the question and starts the load; unmounting right after it aborts
  // the signal before anything is written.
  fireEvent.click(findButton(LOAD));
  unmount();
  await waitFor(() => expect(logged).not.toEqual([]));
  expect([count('Ticket'), count('Article')]).toEqual([1, 0]);

  // A new mount makes its own AbortController, so the abort of the previous one doesn't carry over
  // to this load.
  open();
  typeIn('Code de configuration', 'REST2025');
  fireEvent.click(findButton(LOAD));
  await screen.findByText(/remplacées par le contenu de REST-2025/);
  fireEvent.click(findButton(LOAD));
  await screen.findByText(/^Configuration "REST-2025" chargée/);
  expect([count('Ticket'), count('Article') > 50]).toEqual([0, true]);
});

// Runs through the refusals in order: unknown code, password missing, password wrong, and right
// password with unusable data. The identity must outlast all four and change only with the load
// that succeeds.
test('a machine takes the name and password of a register only with its data', async () => {
  expectConsole('Erreur chargement sauvegarde cloud', 'Erreur lors de la restauration');
  await BackupSyncService.setDeviceCode('AB2CD3EF');
  // The print relay's id is read alongside the device code because both have to change together.
  const identity = async () => [
    await BackupSyncService.getDeviceCode(),
    await PrintRelayService.getMyDeviceId(),
    await BackupSyncService.getCloudPassword(),
  ];
  // Sends the form, waits for the answer and closes its dialog. A string stands for a failure,
  // closed with "OK"; a pattern stands for success, closed with "Continuer". Waiting for the text
  // to vanish keeps the next call from finding the old answer.
  const submit = async (password: string, answer: string | RegExp) => {
    typeIn("Mot de passe (si l'appareil en a un)", password);
    fireEvent.click(findButton(LOAD_CLOUD));
    const { textContent } = await screen.findByText(answer);
    fireEvent.click(findButton(typeof answer === 'string' ? 'OK' : 'Continuer'));
    await waitFor(() => expect(screen.queryByText(answer)).toBeNull());
    return textContent;
  };
  open();
  // The cloud card is drawn only after mayLoadFromCloud has answered, so its field isn't there on
  // the first render.
  await screen.findByText('Code appareil');
  typeIn('Code appareil', ' ZX98YW76 ');
  await submit('', 'Appareil ou sauvegarde introuvable. Vérifiez le code.');
  // The fake holds this same object, so replacing copy.backup further down changes what it serves
  // without another set.
  const copy = { password: 'pw', backup: { data: {} } as { data: object; metadata?: object } };
  cloud.copies.set('ZX98YW76', copy as never);
  await submit('', 'Un mot de passe est requis pour cet appareil.');
  await submit('other', 'Mot de passe incorrect.');
  await submit('pw', 'Données de sauvegarde invalides');
  expect(await identity()).toEqual(['AB2CD3EF', 'AB2CD3EF', null]);

  UserService.createUser({ nom: 'Rochat', prenom: 'Claire', pin: '4711' });
  // The metadata claims 3 articles although none was put into the register. The message must
  // therefore quote the metadata, not count the data.
  copy.backup = {
    data: BackupService.exportAllData(RealmService.getRealm()),
    metadata: { totalArticles: 3, totalTickets: 0 },
  };
  const text = await submit('pw', /^Sauvegarde cloud chargée avec succès/);
  expect(text!.split('\n').slice(2)).toEqual(['Code appareil : ZX98YW76', '- 0 ticket(s)', '- 3 article(s)']);
  expect(await identity()).toEqual(['ZX98YW76', 'ZX98YW76', 'pw']);
});

// One backup goes to the machine's disk and a later one to the stick, by way of the custom path,
// which is then reset. The sale comes after both, so a restore has to make the ticket disappear.
test('a stick goes before the machine’s own disk, and its newest backup comes back', async () => {
  DeviseService.initializeDefaultDevises();
  const own = await BackupService.createBackup();
  BackupService.setCustomBackupPath(stick);
  const saved = await BackupService.createBackup();
  BackupService.setCustomBackupPath(null);
  // Also narrows the types: filename can be read below because both results are known to be
  // successes.
  if (!own.success || !saved.success) throw new Error('No backup');
  await writeFile(join(stick, 'backups', 'notes.txt'), '');
  sell();

  open();
  await screen.findByText(saved.filename);
  expect(screen.getByRole('radio', { name: 'Clé' }).getAttribute('aria-checked')).toBe('true');
  // One match means that neither the text file in the same folder nor the backup on the machine's
  // disk is listed.
  expect(screen.getAllByRole('radio', { name: /backup/i })).toHaveLength(1);
  // A local backup is restored only after a question, even on an empty register, so the same label
  // is pressed twice: on the card, then in the dialog.
  fireEvent.click(findButton('Restaurer cette sauvegarde'));
  await screen.findByText(new RegExp(`remplacées par le contenu de ${saved.filename}`));
  fireEvent.click(findButton('Restaurer cette sauvegarde'));
  const text = await screen.findByText(/restaurée avec succès/);
  expect(text.textContent).toMatch(/- 0 article\(s\)\n- 0 ticket\(s\)$/);
  expect(count('Ticket')).toBe(0);
  fireEvent.click(findButton('Continuer'));
  // Closing the model dialog without a choice leads to the cashier just as completing it does.
  fireEvent.click(await screen.findByLabelText('Fermer'));
  expect(left).toHaveBeenCalledOnce();
});

test('a list of backups that comes late is not that of another volume', async () => {
  const saved = await BackupService.createBackup();
  if (!saved.success) throw new Error(saved.error);
  const { list } = platform.files;
  let goOn: (() => void) | undefined;
  open();
  await screen.findByText(saved.filename);
  // Replaced only after the first search has ended, so that search isn't held up. For the
  // machine's disk the files are read at once but handed over when goOn is called: the answer is
  // right, merely late.
  platform.files.list = async (folder) => {
    if (folder.startsWith(stick)) return list(folder);
    const files = await list(folder);
    await new Promise<void>((resolve) => {
      goOn = resolve;
    });
    return files;
  };
  // The volumes are drawn above the backups, so the first two radios are the disk and the stick.
  const [internal, key] = screen.getAllByRole('radio');
  fireEvent.click(internal!);
  // Once goOn is set, the disk's list is on its way, and choosing the stick now overtakes it.
  await waitFor(() => expect(goOn).toBeDefined());
  fireEvent.click(key!);
  await screen.findByText('Aucune sauvegarde trouvée sur cette unité.');
  goOn?.();
  // A discarded answer leaves no trace to wait for, so the test gives it 50 ms to do harm before
  // looking.
  await new Promise((next) => setTimeout(next, 50));
  expect(screen.queryByText(saved.filename)).toBeNull();
});
