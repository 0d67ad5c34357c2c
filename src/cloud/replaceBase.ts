import { inCatalogueQueue } from './catalogueQueue';
import { forgetCatalogue } from './client/forgetCatalogue';

/**
 * Everything that replaces or empties the database takes this way: a reset, a restore, a wipe, a loaded configuration.
 * The back office would take what is missing afterwards for deleted, so the register first forgets what it knew of the
 * catalogue there. Waits for a sync that runs.
 */
export function replaceBase<R>(replace: () => R | Promise<R>): Promise<R> {
  return inCatalogueQueue(async () => {
    await forgetCatalogue();
    return replace();
  });
}
