import { platform } from '../platform/platform';
import { inCatalogueQueue } from './catalogueQueue';
import { isCatalogLockedByBo, SEEDING_OPEN } from './client/deviceState';
import { forgetCatalogue } from './client/forgetCatalogue';
import { seedingRecord } from './seeding/seedingRecord';

/**
 * Everything that replaces or empties the database takes this way: a reset, a restore, a wipe, a loaded configuration.
 * Waits for a sync that runs.
 */
export function replaceBase<R>(replace: () => R | Promise<R>): Promise<R> {
  return inCatalogueQueue(async () => {
    await prepareNewBase();
    return replace();
  });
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
}
