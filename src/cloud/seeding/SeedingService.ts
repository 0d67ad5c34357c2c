import { deviceEvents } from '../../platform/deviceEvents';
import { messageOf } from '../../platform/messageOf';
import { wait } from '../../platform/time/wait';
import { betweenSales } from '../betweenSales';
import { inCatalogueQueue } from '../catalogueQueue';
import { askCatalogContext } from '../client/catalogContext';
import { cloudEvents } from '../client/cloudEvents';
import { SorvakProgrammationSyncController } from '../sync/SorvakProgrammationSyncController';
import { SorvakProgrammationSyncService } from '../sync/SorvakProgrammationSyncService';
import { SYNC_COMPLETE_EVENT } from '../sync/SYNC_COMPLETE_EVENT';
import { syncWindow } from '../sync/syncWindow';
import { decideSeeding } from './decideSeeding';
import { seedingRecord } from './seedingRecord';

/** The start goes on without an interrupted seeding that takes longer. */
const LONGEST_WAIT = 5000;

/**
 * Once, when the back office becomes master, its catalogue and the register's become one. The decision is stored, and
 * the next sync carries it out: this one, or the one after a power cut.
 */
export const SeedingService = {
  /** Decides which of the two catalogues counts, and asks when it can't; never fails. */
  async runSeedingDecision({ virgin = false } = {}): Promise<void> {
    try {
      await inCatalogueQueue(async () => {
        if (!(await seedingRecord.isOpen())) return;
        const context = virgin ? null : await askCatalogContext();
        const house = {
          virgin: context?.virgin ?? virgin,
          isLocked: context?.catalog_locked_by_bo ?? false,
        };
        await decideSeeding(house, { asks: true });
      });
      await endSeeding();
    } catch (error) {
      console.warn('[SeedingService]', messageOf(error));
    }
    void SorvakProgrammationSyncController.requestPendingResyncIfQueued();
  },

  /** True when there was an interrupted one; a running sale goes on before it does. */
  async resumePendingSeeding(): Promise<boolean> {
    if (!(await seedingRecord.read())) return false;
    const resumed = endSeeding();
    resumed.catch((error) => console.warn('[SeedingService]', messageOf(error)));
    await Promise.race([resumed, wait(LONGEST_WAIT)]);
    return true;
  },
};

let ending: Promise<void> | null = null;

/** Every sync ends an open seeding, so one that runs or waits already will do. None of them interrupts a sale. */
function endSeeding(): Promise<void> {
  ending ??= syncForSeeding().finally(() => {
    ending = null;
  });
  return ending;
}

async function syncForSeeding(): Promise<void> {
  if (!(await seedingRecord.read())) return;
  if (SorvakProgrammationSyncController.isSyncActive()) await nextSyncEnd();
  await betweenSales(() => {});
  if (!(await seedingRecord.read())) return;
  await syncWindow.show((onProgress) => SorvakProgrammationSyncService.syncProgrammation({ onProgress }));
}

function nextSyncEnd(): Promise<void> {
  return new Promise((resolve) => {
    const stop = deviceEvents.on(SYNC_COMPLETE_EVENT, () => {
      stop();
      resolve();
    });
  });
}

cloudEvents.on('becameFull', (context) => void SeedingService.runSeedingDecision(context));
