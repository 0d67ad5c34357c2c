import { randomBytes, randomUUID } from 'node:crypto';
import { existsSync } from 'node:fs';
import { cp, readFile } from 'node:fs/promises';
import { join } from 'node:path';
import { createDevice } from '../../device/createDevice';
import { writeFileWhole } from '../../device/files/writeFileWhole';
import { generateShortCode } from '../../src/backup/cloud/deviceCode';
import { ConfigurationManagerService } from '../../src/data/ConfigurationManagerService';
import { RealmService } from '../../src/data/RealmService';
import { providePlatform } from '../../src/platform/platform';

const SETTINGS = 'settings.json';
const LOCATION = '@quillora_paired_bl';
const DEVICE_CODE = '@quillora_device_code';

type Place = {
  /** Its code: the sales of register 2 are called 02-0001 and so on. */
  readonly number: number;
  readonly secret: string;
  readonly location: string;
};

/** Sets a register up to work with others, as its installation and the back office would. */
async function joinRegister(dataFolder: string, { number, secret, location }: Place): Promise<void> {
  await writeFileWhole(join(dataFolder, SETTINGS), JSON.stringify({ meshSecret: secret }));
  const device = await createDevice({ peripherals: {}, dataFolder });
  providePlatform(device.platform);
  try {
    await RealmService.init();
    const realm = RealmService.getRealm();
    // Each counts a drawer of its own.
    if (number > 1) realm.write(() => realm.deleteAll('SessionCaisse', 'FondDevise', 'MouvementCaisse'));
    ConfigurationManagerService.updateConfiguration('code_caisse', String(number));
    ConfigurationManagerService.updateConfiguration('multicaisse_enabled', 'true');
    const { keyValue } = device.platform;
    // The network knows a register by it: those of another demo must not have the same. A copy still has the first one's.
    const own = number === 1 ? await keyValue.get(DEVICE_CODE) : null;
    await keyValue.setMany({
      [DEVICE_CODE]: own ?? generateShortCode(),
      '@quillora_bo_sync_tier': 'full',
      [LOCATION]: location,
    });
  } finally {
    RealmService.close();
    await device.stop();
  }
}

/**
 * Makes colleagues of a register that isn't running, each with its catalogue and in a folder of its own. `location` is the
 * id by which the back office knows their house.
 */
export async function joinRegisters(
  first: string,
  others: readonly string[],
  location: string = randomUUID(),
): Promise<void> {
  const place = (await readPlace(first)) ?? { secret: randomBytes(32).toString('hex'), location };
  for (const [at, folder] of others.entries()) {
    if (existsSync(folder)) continue;
    await cp(first, folder, { recursive: true });
    await joinRegister(folder, { ...place, number: at + 2 });
  }
  await joinRegister(first, { ...place, number: 1 });
}

/** What a register that has colleagues already shares with them. */
async function readPlace(folder: string): Promise<Omit<Place, 'number'> | null> {
  if (!existsSync(join(folder, SETTINGS))) return null;
  const { meshSecret: secret } = JSON.parse(await readFile(join(folder, SETTINGS), 'utf8'));
  const values = JSON.parse(await readFile(join(folder, 'key-values.json'), 'utf8'));
  return { secret, location: values[LOCATION] };
}
