// @vitest-environment jsdom
import { mkdirSync, rmSync, writeFileSync } from 'node:fs';
import { dirname, join } from 'node:path';
import { act, cleanup, fireEvent, render, screen, waitFor } from '@testing-library/react';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { startAppStore } from '../../fakes/app_store/startAppStore';
import { AutoBackupService } from '../backup/AutoBackupService';
import { BackupService } from '../backup/BackupService';
import { restoreEvents } from '../backup/restore/backupRestore';
import { RealmService } from '../data/RealmService';
import { platform } from '../platform/platform';
import { AroundScreen } from '../testing/AroundScreen';
import { expectConsole } from '../testing/expectConsole';
import { freshRegister, type TestRegister } from '../testing/freshRegister';
import { sellVente } from '../testing/sellVente';
import { ChangeRightContext } from '../ui/ChangeRightContext';
import { SystemeSettings } from './SystemeSettings';

/**
 * Only the beginning is matched, so the refusal is recognised whatever follows it.
 */
const REFUSED = /^Vous n'avez pas les permissions nécessaires/;

let register: TestRegister;
beforeEach(async () => {
  register = await freshRegister();
});
afterEach(async () => {
  // The page is unmounted before the register closes, so no component is left on screen that still
  // reads from it.
  cleanup();
  vi.restoreAllMocks();
  await register.close();
});

const open = () => render(<SystemeSettings onResetData={async () => {}} />, { wrapper: AroundScreen });
/**
 * Clicks the last element that shows the text. A dialog's confirm button can carry the same word
 * as the button that opened it, as with 'Restaurer', and the later one in the document is the one
 * meant.
 */
const press = async (text: string) => {
  const found = await screen.findAllByText(text);
  // A button that was busy takes presses only a moment after it looks free.
  await act(async () => {});
  fireEvent.click(found.at(-1)!);
};

// Counts tickets to tell the states apart: one is sold before the backup and one after it. A
// failed restore must leave two, a successful one must bring back one.
test('a backup is made and restored, and one that is broken changes nothing', async () => {
  expectConsole('cut off or broken', 'Restauration impossible');
  sellVente({});
  open();
  await press('Sauvegarde locale manuelle');
  await screen.findByText(/Sauvegarde créée avec succès sur Stockage interne/);
  sellVente({});

  await press('Configuration des sauvegardes');
  await press('Restaurer / partager / supprimer des sauvegardes');
  const { filename, filepath } = (await BackupService.listBackups())[0]!;
  fireEvent.click(await screen.findByRole('radio', { name: filename }));
  // The good content is put aside first, because the same file is then overwritten with JSON that
  // breaks off and later needs its content back.
  const whole = join(dirname(filepath), 'kept');
  writeFileSync(whole, await platform.files.read(filepath));
  writeFileSync(filepath, '{"data": {');
  // The first press asks for the restore, the second confirms it. Waiting for the warning in
  // between makes sure that the confirm button exists by then.
  const restore = async () => {
    await press('Restaurer');
    await screen.findByText(/remplacera toutes les données/);
    await press('Restaurer');
  };
  await restore();
  await screen.findByText(/Erreur lors de la restauration: .*incomplet/);
  expect(RealmService.getRealm().all('Ticket').count()).toBe(2);

  writeFileSync(filepath, await platform.files.read(whole));
  // The listener is registered before the restore starts; afterwards the event could already have
  // passed and the promise would never settle.
  const restored = new Promise((resolve) => restoreEvents.on('restored', resolve));
  await restore();
  await restored;
  expect(RealmService.getRealm().all('Ticket').count()).toBe(1);
});

test('a backup that can’t be written is no success', async () => {
  expectConsole('Dossier de sauvegarde non accessible', 'ENOTDIR');
  const folder = join(platform.files.external, 'backups');
  // A plain file where the folder should be makes a write inside it fail with ENOTDIR.
  writeFileSync(folder, '');
  open();
  await press('Sauvegarde locale manuelle');
  await screen.findByText(/Erreur lors de la création de la sauvegarde/);
  // The file has to go first, since mkdirSync throws when the name is taken.
  rmSync(folder);
  mkdirSync(folder);
  // A volume is chosen, yet the message expected below says that the backup went to internal
  // memory.
  BackupService.setBackupVolumePath('/media/stick');
  await press('Sauvegarde locale manuelle');
  await screen.findByText(/écrite en mémoire interne/);
});

test('whoever has lost the right to the page meanwhile changes nothing on it', async () => {
  sellVente({});
  // The context function reads this variable when it is called, so setting it to false later
  // withdraws the right without a new render.
  let may = true;
  render(
    <AroundScreen>
      <ChangeRightContext value={() => may}>
        <SystemeSettings onResetData={async () => {}} />
      </ChangeRightContext>
    </AroundScreen>,
  );
  await press('Sauvegarde locale manuelle');
  await screen.findByText(/Sauvegarde créée avec succès/);
  await press('Configuration des sauvegardes');
  const auto = await screen.findByRole('switch', { name: 'Activer' });
  may = false;
  fireEvent.click(auto);
  await screen.findByText(REFUSED);
  // Asks the service rather than the switch, so a change that was stored in spite of the message
  // would be noticed.
  expect(await AutoBackupService.isEnabled()).toBe(false);

  await press('Restaurer / partager / supprimer des sauvegardes');
  // Backups would go to whatever stick is chosen here.
  fireEvent.click(await screen.findByRole('radio', { name: 'Stockage interne' }));
  expect(BackupService.getPersistedVolumePath()).toBeNull();
  fireEvent.click(await screen.findByRole('radio', { name: /\.json/ }));
  // Each action is confirmed first and refused only after that, so the test goes through both
  // presses.
  for (const [action, confirm] of [
    ['Supprimer', 'Supprimer'],
    ['Restaurer', 'Restaurer'],
  ] as const) {
    await press(action);
    await press(confirm);
    await screen.findAllByText(REFUSED);
  }
  // The one backup made while the right was still there has survived the attempt to delete it.
  expect(await BackupService.listBackups()).toHaveLength(1);
});

// Goes through four answers in turn: no address set, an address that gives 404, a store with
// nothing newer, and a store that offers version 99.
test('a look for a newer version always answers', async () => {
  expectConsole('Erreur HTTP: 404');
  const store = await startAppStore({ version: '0.1' });
  open();
  await press('Vérifier les mises à jour');
  await screen.findByText("L'adresse des mises à jour n'est pas réglée.");
  await press('OK');
  // The old dialog must be gone before the next look, or the next press on 'OK' could hit the
  // wrong one.
  await waitFor(() => expect(screen.queryByText('OK')).toBeNull());
  Object.assign(platform, { settings: { appStoreAddress: `${store.address}/other` } });
  await press('Vérifier les mises à jour');
  await screen.findByText(/Impossible de vérifier/);
  await press('OK');
  Object.assign(platform, { settings: { appStoreAddress: store.address } });
  await press('Vérifier les mises à jour');
  await screen.findByText(/Vous utilisez la dernière version/);
  await press('OK');
  // The running store gets a new manifest, so the address set above now gives a different answer.
  store.manifest = { version: '99', minVersion: '0.1' };
  await waitFor(() => expect(screen.queryByText('OK')).toBeNull());
  await press('Vérifier les mises à jour');
  await screen.findByText('Mise à jour disponible');
  await store.close();
});
