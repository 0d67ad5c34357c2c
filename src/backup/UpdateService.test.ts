/*
 * Checks how versions are compared, how a manifest is turned into an offer, and what a failed
 * check answers. The manifest tests run against a fake store started anew for each test, whose
 * address is put into the platform's settings.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { startAppStore } from '../../fakes/app_store/startAppStore';
import { platform } from '../platform/platform';
import { expectConsole } from '../testing/expectConsole';
import { freshRegister, type TestRegister } from '../testing/freshRegister';
import { UpdateService } from './UpdateService';

let register: TestRegister;
let store: Awaited<ReturnType<typeof startAppStore>>;
beforeEach(async () => {
  store = await startAppStore();
  register = await freshRegister();
  Object.assign(platform, { settings: { appStoreAddress: store.address } });
});
afterEach(async () => {
  vi.restoreAllMocks();
  await store.close();
  await register.close();
});

// The rows fix that missing places count as 0, that places are compared as numbers, so 10 is above
// 5, and that a part such as 'x' counts as 0.
test.each([
  ['1.7.5', '1.7.5', 0],
  ['1.7', '1.7.0', 0],
  ['1.7.5', '1.7.10', -1],
  ['2', '1.9', 1],
  ['1.x.1', '1.0.1', 0],
])('%s against %s: %i', (one, other, result) =>
  expect(UpdateService.compareVersions(one, other)).toBe(result),
);

// The installed version lies between 0.9 and 99. A minimum of 0.1 is therefore already met and
// silences the notice, unless the update is mandatory.
test.each([
  [{}, { available: true, shouldAutoNotify: true, mandatory: false }],
  [{ minVersion: '99' }, { shouldAutoNotify: true }],
  [{ minVersion: '0.1' }, { shouldAutoNotify: false }],
  [{ minVersion: '0.1', mandatory: true }, { shouldAutoNotify: true }],
  [{ version: '0.9' }, { available: false }],
])('the manifest %j', async (manifest, expected) => {
  store.manifest = manifest;
  expect(await UpdateService.checkForUpdate()).toMatchObject(expected);
});

test('a check that fails says so, and is never taken for the newest version', async () => {
  const error = expectConsole('Erreur lors de la vérification des mises à jour');
  // Five million characters make the answer itself too long to be accepted, whatever it says.
  store.manifest = { releaseNotes: '['.repeat(5_000_000) };
  expect(await UpdateService.checkForUpdate()).toMatchObject({ error: expect.stringContaining('too long') });
  Object.assign(platform, { settings: { appStoreAddress: `${store.address}/other` } });
  expect(await UpdateService.checkForUpdate()).toEqual({ available: false, error: 'Erreur HTTP: 404' });
  Object.assign(platform, { settings: { appStoreAddress: 'http://example.com' } });
  expect(await UpdateService.checkForUpdate()).toMatchObject({ error: expect.stringContaining('https:') });
  // Each of the three failed checks has logged one error, besides answering it.
  expect(error).toHaveLength(3);
});
