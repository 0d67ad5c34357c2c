// @vitest-environment jsdom
import { chmodSync, existsSync, readFileSync, rmSync, writeFileSync } from 'node:fs';
import { join } from 'node:path';
import { cleanup, fireEvent, render, screen, waitFor } from '@testing-library/react';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { temporaryFolder } from '../../device/testing/temporaryFolder';
import { startAppStore } from '../../fakes/app_store/startAppStore';
import { NO_ROOM } from '../platform/Files';
import { platform } from '../platform/platform';
import { AroundScreen } from '../testing/AroundScreen';
import { expectConsole } from '../testing/expectConsole';
import { freshRegister, type TestRegister } from '../testing/freshRegister';
import { UpdateModal } from './UpdateModal';
import { UpdateService } from './UpdateService';

let register: TestRegister;
let store: Awaited<ReturnType<typeof startAppStore>>;
let installed: string;
// Each test gets its own installer, a shell script that copies its first argument to `installed`.
// Whether that file exists, and what it holds, then shows if a package was handed over and which
// one.
beforeEach(async () => {
  const folder = temporaryFolder();
  installed = join(folder, 'installed');
  const command = join(folder, 'install');
  writeFileSync(command, `#!/bin/sh\ncp "$1" "${installed}"\n`);
  chmodSync(command, 0o700);
  process.env.QUILLORA_INSTALL_COMMAND = command;
  store = await startAppStore();
  register = await freshRegister();
  Object.assign(platform, { settings: { appStoreAddress: store.address } });
});
afterEach(async () => {
  cleanup();
  delete process.env.QUILLORA_INSTALL_COMMAND;
  vi.restoreAllMocks();
  await store.close();
  await register.close();
});

/**
 * Goes through the real check against the fake store, so a test must set the manifest before
 * calling this. The click is returned as a function to let a test change the store between the
 * offer and the download.
 */
async function offer() {
  const onClose = vi.fn();
  const updateInfo = await UpdateService.checkForUpdate();
  render(<UpdateModal visible onClose={onClose} updateInfo={updateInfo} />, { wrapper: AroundScreen });
  const download = () => fireEvent.click(screen.getByText('Télécharger'));
  return { onClose, download };
}

test('a new version is downloaded and handed to the command of the installation', async () => {
  store.manifest = { releaseNotes: 'Plus rapide' };
  // The name fits the pattern of downloaded packages but not the version on offer, so the clean-up
  // that precedes the download has to remove it.
  const old = join(platform.files.caches, 'Quillora_1.0.apk');
  writeFileSync(old, '');
  const { onClose, download } = await offer();
  screen.getByText('99.1.0');
  screen.getByText('Plus rapide');
  download();
  // The dialog closes itself only after the installer's promise has resolved, so the copied file
  // can be read below without further waiting.
  await waitFor(() => expect(onClose).toHaveBeenCalled());
  await screen.findByText(/après le prochain redémarrage/);
  expect(readFileSync(installed, 'utf8')).toBe('Quillora 99.1.0');
  expect(existsSync(old)).toBe(false);
});

// Each row is merged into the store before the check. The digest 'ab' differs from the one
// computed, and null equals no digest at all. The plain http address is refused before anything is
// requested, and the empty one stops the installation at its first condition.
test.each([
  ['another package than the announced one', { manifest: { sha256: 'ab' } }, "n'est pas celui"],
  ['a package without a digest', { manifest: { sha256: null } }, "n'est pas celui"],
  ['a refusal', { refusal: 500 }, 'Erreur de téléchargement: 500'],
  ['an address that others can change', { manifest: { downloadUrl: 'http://example.com/' } }, 'https:'],
  ['no address', { manifest: { downloadUrl: '' } }, 'URL de téléchargement'],
])('nothing is installed from %s', async (_, reply, text) => {
  expectConsole('Mise à jour impossible');
  Object.assign(store, reply);
  const { onClose, download } = await offer();
  download();
  await screen.findByText(new RegExp(text));
  expect([onClose.mock.calls.length, existsSync(installed)]).toEqual([0, false]);
  // Covers the package with a wrong digest too: it has been downloaded completely by then and must
  // be deleted again.
  expect(await platform.files.list(platform.files.caches)).toEqual([]);
});

// Mode 0o600 leaves the script readable but takes away the right to run it, which differs from a
// missing file and must still lead to the same message.
test.each([
  ['isn’t there', (program: string) => rmSync(program)],
  ['may not be executed', (program: string) => chmodSync(program, 0o600)],
])('an installer that %s is named', async (_, spoil) => {
  expectConsole('Mise à jour impossible');
  const command = process.env.QUILLORA_INSTALL_COMMAND!;
  spoil(command);
  (await offer()).download();
  await screen.findByText(`Le programme ${command} ne peut pas`, { exact: false });
});

test('a download that takes for ever can be cancelled, and leaves nothing behind', async () => {
  expectConsole('Mise à jour impossible');
  const { onClose, download } = await offer();
  store.trickles = true;
  download();
  const inCaches = () => platform.files.list(platform.files.caches);
  // Cancelling before a file exists would prove nothing, because the folder would be empty anyway.
  await waitFor(async () => expect(await inCaches()).toHaveLength(1));
  fireEvent.click(screen.getByText('Annuler'));
  expect(onClose).toHaveBeenCalled();
  // Cancelling only takes effect at the next progress report, so the partial file goes some time
  // after the click.
  await waitFor(async () => expect(await inCaches()).toEqual([]));
});

test('whoever has no room for the package reads so', async () => {
  expectConsole('Mise à jour impossible');
  // Rejects a single download, so the test needs no full disk to see how this error is worded for
  // the user.
  vi.spyOn(platform.files, 'download').mockRejectedValueOnce(new Error(NO_ROOM));
  (await offer()).download();
  await screen.findByText(/Le disque de cette machine est plein/);
});

test('whoever wants to sell may close the dialog while the installer takes its time, and asks again in vain', async () => {
  // `starts` gains one line for each launch of the script, and `go` holds the script in its loop
  // until the test creates it.
  const [go, starts] = [join(temporaryFolder(), 'go'), join(temporaryFolder(), 'starts')];
  const command = process.env.QUILLORA_INSTALL_COMMAND!;
  writeFileSync(
    command,
    `#!/bin/sh\necho started >> "${starts}"\nwhile [ ! -e "${go}" ]; do sleep 0.05; done\n`,
  );
  const first = await offer();
  first.download();
  // The answer button bears this text only after the handover; until then it offers to cancel.
  fireEvent.click(await screen.findByText('Fermer'));
  expect(first.onClose).toHaveBeenCalledTimes(1);
  // The first installer must really be running before the dialog is opened anew, or the second
  // request would meet nothing in progress.
  await waitFor(() => expect(existsSync(starts)).toBe(true));
  cleanup();

  const again = await offer();
  again.download();
  await screen.findByText('Fermer');
  writeFileSync(go, '');
  await waitFor(() => expect(again.onClose).toHaveBeenCalled());
  // A single line means that the second request launched no installer of its own, although its
  // dialog closed like the first.
  expect(readFileSync(starts, 'utf8')).toBe('started\n');
});

test('whoever has closed the dialog learns that the installer failed', async () => {
  expectConsole('Mise à jour impossible');
  const go = join(temporaryFolder(), 'go');
  writeFileSync(
    process.env.QUILLORA_INSTALL_COMMAND!,
    `#!/bin/sh\nwhile [ ! -e "${go}" ]; do sleep 0.05; done\nexit 1\n`,
  );
  (await offer()).download();
  // Closing has to come before the script may fail: only an abort during the installation leads to
  // the message outside the dialog.
  fireEvent.click(await screen.findByText('Fermer'));
  writeFileSync(go, '');
  await screen.findByText("La nouvelle version n'est pas installée");
});

test('the page can’t have other files installed', async () => {
  // The name is that of a package, so only the folder can be the reason for the refusal.
  const outside = join(platform.files.documents, 'Quillora_1.apk');
  writeFileSync(outside, '');
  await expect(platform.apkInstaller!.installApk(outside)).rejects.toThrow('Outside');
  expect(platform.settings).not.toHaveProperty('installCommand');
});
