import { whenCartIsEmpty } from '../../cart/whenCartIsEmpty';
import { messageOf } from '../../platform/messageOf';
import { wait } from '../../platform/time/wait';
import { inCatalogueQueue } from '../catalogueQueue';
import { askCatalogContext } from '../client/catalogContext';
import { cloudEvents } from '../client/cloudEvents';
import { UNDER_WAY } from '../client/forgetCatalogue';
import { readStored } from '../client/readStored';
import { SorvakProgrammationSyncController } from '../sync/SorvakProgrammationSyncController';
import { SorvakProgrammationSyncService } from '../sync/SorvakProgrammationSyncService';
import { syncWindow } from '../sync/syncWindow';
import { DeviceCatalogueMarker } from './DeviceCatalogueMarker';
import { requestSeedingChoice } from './seedingChoice';
import { type SeedingMode, seedingRecord } from './seedingRecord';

/** The start goes on without an interrupted seeding that takes longer. */
const LONGEST_WAIT = 5000;

/**
 * Once, when the back office becomes master, its catalogue and the register's become one. The decision is stored, and
 * the next sync carries it out: this one, or the one after a power cut.
 */
export const SeedingService = {
  /** Decides which of the two catalogues counts, and asks when it can't; never fails. */
  async runSeedingDecision({ virgin = false } = {}): Promise<void> {
    // Asked at once: a sync ahead in the queue would fill the back office.
    const asked = virgin
      ? Promise.resolve(true)
      : askCatalogContext().then((context) => context?.virgin === true);
    // Its turn may come long after the question has failed.
    asked.catch(() => {});
    try {
      const mode = await inCatalogueQueue(async () => {
        const decided = await decide(await asked);
        if (decided) await seedingRecord.begin(decided);
        return decided;
      });
      if (mode) await endSeeding();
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

/** Every sync ends an open seeding, so one that waits already will do. None of them interrupts a sale. */
async function endSeeding(): Promise<void> {
  await whenCartIsEmpty();
  await inCatalogueQueue(() => {});
  if (!(await seedingRecord.read())) return;
  await syncWindow.show((onProgress) => SorvakProgrammationSyncService.syncProgrammation({ onProgress }));
}

async function decide(isVirgin: boolean): Promise<SeedingMode | null> {
  // What this register has begun to fill is its own catalogue, not one to adopt.
  const isFilling = ((await readStored(UNDER_WAY)) ?? '{}') !== '{}';
  if (isVirgin || isFilling) return 'push_virgin';
  const adopts =
    DeviceCatalogueMarker.consumeDeviceCatalogueEmptyAtPairing() || (await requestSeedingChoice());
  return adopts ? 'adopt_bo' : null;
}

cloudEvents.on('becameFull', (context) => void SeedingService.runSeedingDecision(context));
