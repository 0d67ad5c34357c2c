/*
 * Joins a second register to a filled one, and joins a copy of the first on its own as a stranger.
 * The device codes are compared in the files; then the two colleagues are opened in turn to see
 * their house and cash sessions.
 */
import { readFileSync } from 'node:fs';
import { cp, mkdtemp, rm } from 'node:fs/promises';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { expect, onTestFinished, test } from 'vitest';
import { createDevice } from '../../device/createDevice';
import { getPairedBl } from '../../src/cloud/client/deviceState';
import { RealmService } from '../../src/data/RealmService';
import { providePlatform } from '../../src/platform/platform';
import { joinRegisters } from './joinRegisters';
import { makeRestaurant } from './makeRestaurant';

test('a colleague belongs to its house, counts a drawer of its own, and is taken for nobody else', async () => {
  const folder = await mkdtemp(join(tmpdir(), 'colleagues-'));
  onTestFinished(() => rm(folder, { recursive: true, force: true }));
  const [first, second, stranger] = [join(folder, '1'), join(folder, '2'), join(folder, 'stranger')];
  // The open session must exist before copying, or the second register would have none to lose.
  await makeRestaurant(first, {}, async () => {
    const realm = RealmService.getRealm();
    const session = { id: 'today', statut: 'ouverte', dateOuverture: new Date() };
    realm.write(() => realm.create('SessionCaisse', session));
  });
  // Copied before anything is joined: a device code made while filling would now be in both
  // folders and fail the test.
  await cp(first, stranger, { recursive: true });
  await joinRegisters(first, [second], 'house-1');
  await joinRegisters(stranger, []);
  const codes = [first, second, stranger].map(
    (data) => JSON.parse(readFileSync(join(data, 'key-values.json'), 'utf8'))['@quillora_device_code'],
  );
  // A missing code is filtered out, so it lowers the count just as a duplicate does.
  expect(new Set(codes.filter(Boolean)).size).toBe(3);
  for (const [dataFolder, sessions] of [
    [first, 1],
    [second, 0],
  ] as const) {
    // RealmService and the platform are shared by the whole process, so each device is closed
    // before the next opens.
    const device = await createDevice({ peripherals: {}, dataFolder });
    providePlatform(device.platform);
    await RealmService.init();
    expect(await getPairedBl()).toBe('house-1');
    expect(RealmService.getReadable().all('SessionCaisse').count()).toBe(sessions);
    RealmService.close();
    await device.stop();
  }
});
