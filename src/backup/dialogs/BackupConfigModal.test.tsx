// @vitest-environment jsdom
import { act, cleanup, fireEvent, render, screen, waitFor } from '@testing-library/react';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { temporaryFolder } from '../../../device/testing/temporaryFolder';
import { startCloudBackup } from '../../../fakes/cloud_backup/startCloudBackup';
import { platform } from '../../platform/platform';
import { AroundScreen } from '../../testing/AroundScreen';
import { expectConsole } from '../../testing/expectConsole';
import { freshRegister, type TestRegister } from '../../testing/freshRegister';
import { sellVente } from '../../testing/sellVente';
import { AutoBackupService } from '../AutoBackupService';
import { BackupService } from '../BackupService';
import { BackupSyncService } from '../BackupSyncService';
import { BackupConfigModal } from './BackupConfigModal';

/**
 * Renewed before each test, so that no sale, upload or stored setting is carried into the next
 * one.
 */
let register: TestRegister;
let cloud: Awaited<ReturnType<typeof startCloudBackup>>;
let stick: string;
beforeEach(async () => {
  // The cloud has to run first, as its address goes into the settings below.
  cloud = await startCloudBackup();
  stick = temporaryFolder();
  const volume = { path: stick, label: 'Clé de Claire', ownFolder: null };
  register = await freshRegister({ volumes: async () => [volume] });
  Object.assign(platform, { settings: { cloudBackupAddress: cloud.address } });
});
afterEach(async () => {
  // The dialog is unmounted and the automatic backups are stopped before the register closes under
  // them.
  cleanup();
  AutoBackupService.stop();
  // The last test chooses the stick, and that choice would otherwise outlive its folder.
  BackupService.setCustomBackupPath(null);
  vi.restoreAllMocks();
  await cloud.close();
  await register.close();
});

async function open() {
  render(<BackupConfigModal visible onClose={() => {}} />, { wrapper: AroundScreen });
  await screen.findByLabelText('Stockage interne');
}
const press = (text: string) => fireEvent.click(screen.getByText(text));
/**
 * Waits for the text, then lets pending updates finish, so that the next press isn't lost.
 */
const reads = async (text: string | RegExp) => {
  const found = await screen.findByText(text);
  // A button that was busy takes presses only a moment after it looks free.
  await act(async () => {});
  return found;
};
const password = () =>
  screen.getByPlaceholderText<HTMLInputElement>('Mot de passe pour accéder au dashboard');

test('the cloud is chosen with a password, and then gets the sales', async () => {
  sellVente({});
  await open();
  press('Cloud');
  // Without a password each of the three buttons refuses in words of its own.
  for (const [button, refusal] of [
    ['Enregistrer la configuration', 'Veuillez saisir un mot de passe pour le dashboard.'],
    ['Synchroniser maintenant', 'Saisissez un mot de passe et enregistrez la configuration.'],
    ['Sauvegarder configuration', 'Saisissez un mot de passe pour le dashboard.'],
  ] as const) {
    press(button);
    await reads(refusal);
  }
  // The refused save has stored nothing, although the form already shows the cloud.
  expect(await BackupSyncService.getBackupType()).toBe('local');

  fireEvent.change(password(), { target: { value: 'pw' } });
  press('Enregistrer la configuration');
  await reads('Configuration enregistrée.');
  press('Synchroniser maintenant');
  await reads('1 ticket(s) synchronisé(s) avec le cloud.');
  // The first upload marked the sale as sent, so the second press finds none and the count of
  // uploads stays at 1.
  press('Synchroniser maintenant');
  await reads('Aucun ticket à synchroniser');
  expect(cloud.uploads).toHaveLength(1);

  // Mounted anew, the form can know the password only from what was stored.
  cleanup();
  await open();
  await waitFor(() => expect(password().value).toBe('pw'));
  press('Local');
  press('Enregistrer la configuration');
  await reads('Configuration enregistrée.');
  // Saving with the local type also removes the stored password.
  expect(await BackupSyncService.getCloudPassword()).toBeNull();
});

test('when the sales can’t leave, the whole backup is tried, and its failure told', async () => {
  expectConsole('sync', 'Synchronisation cloud', 'Envoi des tickets impossible');
  await BackupSyncService.setBackupType('cloud');
  await BackupSyncService.setCloudPassword('pw');
  sellVente({});
  await open();
  // The stored password comes in after the first render; a press before that would meet an empty
  // field.
  await waitFor(() => expect(password().value).toBe('pw'));
  // The sales are turned down with this, yet the whole backup that follows gets through.
  cloud.refusal = { status: 500, body: '' };
  press('Synchroniser maintenant');
  await reads('Backup complet envoyé sur le cloud.');
  // With no service listening the whole backup fails too, and its error is what the user reads.
  // The clean-up closes the cloud a second time.
  await cloud.close();
  sellVente({});
  press('Synchroniser maintenant');
  await reads(/^Pas de réponse/);
});

test('the stick and the automatic backups hold as soon as they are chosen', async () => {
  sellVente({});
  await open();
  fireEvent.click(await screen.findByLabelText('Clé de Claire'));
  await reads('Destination des sauvegardes : Clé de Claire.');
  // Holds without a press on the save button.
  expect(BackupService.getPersistedVolumePath()).toBe(stick);
  fireEvent.click(screen.getByLabelText('Activer'));
  fireEvent.click(await reads('6h'));
  await waitFor(async () => expect(await AutoBackupService.getInterval()).toBe(6));
  // Nobody asked for a backup here: switching on the automatic ones makes the first, and choosing
  // 6h adds no second.
  await waitFor(async () => expect(await BackupService.listBackups(stick)).toHaveLength(1));
});
