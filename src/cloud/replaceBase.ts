import { platform } from '../platform/platform';
import { inCatalogueQueue } from './catalogueQueue';
import { isCatalogLockedByBo, SEEDING_OPEN } from './client/deviceState';
import { CATALOG_STATE, forgetCatalogue, REVISION } from './client/forgetCatalogue';
import { seedingRecord } from './seeding/seedingRecord';
import { readLocalCatalogue } from './sync/localCatalogue';
import { syncRest } from './syncRest';

/**
 * Everything that replaces or empties the database takes this way: a reset, a restore, a wipe, a loaded configuration.
 * Waits for a sync that runs.
 */
export function replaceBase<R>(replace: () => R | Promise<R>): Promise<R> {
  return inCatalogueQueue(async () => {
    const before = await fingerprintsNow();
    const known = await platform.keyValue.getMany(FORGOTTEN);
    await prepareNewBase();
    try {
      return await replace();
    } catch (error) {
      // The file was the wrong one: what was changed here and isn't sent yet must not give way to the back office's.
      if (before !== null && (await fingerprintsNow()) === before) await remember(known);
      throw error;
    }
  });
}

const FORGOTTEN = [...CATALOG_STATE, SEEDING_OPEN].filter((key) => key !== REVISION);

/** Null when the catalogue can't be read: a damaged one is replaced, too. */
async function fingerprintsNow(): Promise<string | null> {
  try {
    return Array.from(await readLocalCatalogue(), ([key, { fingerprint }]) => key + fingerprint).join();
  } catch {
    return null;
  }
}

async function remember(known: Readonly<Record<string, string | null>>): Promise<void> {
  const values = Object.entries(known);
  await platform.keyValue.remove(...values.filter(([, value]) => value === null).map(([key]) => key));
  await platform.keyValue.setMany(
    Object.fromEntries(values.filter((entry): entry is [string, string] => entry[1] !== null)),
  );
}

/**
 * The back office would take what is missing afterwards for deleted, so the register first forgets what it knew of the
 * catalogue there. One that owns the catalogue gives its own again: by itself it doesn't say what it had deleted.
 */
export async function prepareNewBase(): Promise<void> {
  const seeding = await seedingRecord.read();
  const isMaster = !seeding && (await isCatalogLockedByBo()) && !(await seedingRecord.isOpen());
  // What was being sent isn't there any more: which catalogue counts has to be decided anew.
  if (seeding?.mode === 'push_virgin') await platform.keyValue.set(SEEDING_OPEN, '1');
  if (isMaster) await seedingRecord.begin('adopt_bo', null);
  await forgetCatalogue({ keepsSeeding: isMaster || seeding?.mode === 'adopt_bo' });
  syncRest.end();
}
