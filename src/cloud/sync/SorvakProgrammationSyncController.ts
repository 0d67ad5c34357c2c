import { whenCartIsEmpty } from '../../cart/whenCartIsEmpty';
import { i18n } from '../../i18n/i18n';
import { deviceEvents } from '../../platform/deviceEvents';
import { messageOf } from '../../platform/messageOf';
import { getBoSyncTier } from '../client/deviceState';
import { getJwt } from '../client/deviceToken';
import { ackResyncRequests, fetchPendingResyncRequests } from '../realtime/SorvakPendingRequests';
import type { SyncOptions } from './exchangeCatalogue';
import { SorvakProgrammationSyncService } from './SorvakProgrammationSyncService';
import { SYNC_COMPLETE_EVENT } from './SYNC_COMPLETE_EVENT';
import type { ReportProgress } from './SyncProgressReport';
import { syncWindow } from './syncWindow';

type SyncRequest = SyncOptions & {
  /** Says in the window why the catalogue is fetched. */
  readonly introNote?: string;
  /** Nobody here asked for it: it doesn't interrupt a sale. */
  readonly waitsForCart?: boolean;
};

let isRunning = false;
let isWaiting = false;
/** What somebody asked for while a sync was running. */
let next: SyncRequest | null = null;

/** The syncs that people and the back office ask for: one at a time, behind a window. */
export const SorvakProgrammationSyncController = {
  isSyncActive: () => isRunning,

  /** Resolves when the sync is over, and at once when one is running already or waits for the end of the sale. */
  async requestSorvakProgrammationSync({
    introNote,
    waitsForCart = false,
    ...options
  }: SyncRequest = {}): Promise<void> {
    if (waitsForCart) {
      if (isWaiting) return;
      isWaiting = true;
      await whenCartIsEmpty();
      isWaiting = false;
    }
    if (isRunning) {
      // The running one may have fetched the catalogue before it was erased here.
      if (!next?.forceFullCatalogPull) next = { ...options, introNote, waitsForCart };
      return;
    }
    isRunning = true;
    try {
      await syncWindow.show((onProgress) => syncAndAcknowledge({ ...options, onProgress }), introNote);
    } finally {
      isRunning = false;
      deviceEvents.emit(SYNC_COMPLETE_EVENT);
      const asked = next;
      next = null;
      if (asked?.forceFullCatalogPull)
        SorvakProgrammationSyncController.requestSorvakProgrammationSync(asked).catch((error) =>
          console.warn('[SorvakProgrammationSyncController] synchro demandée entre-temps:', messageOf(error)),
        );
      else if (asked) void SorvakProgrammationSyncController.requestPendingResyncIfQueued();
    }
  },

  /** Does what the back office asked for while the register was away; never fails. */
  async requestPendingResyncIfQueued(): Promise<void> {
    try {
      if (!(await getJwt()) || (await getBoSyncTier()) !== 'full') return;
      if ((await fetchPendingResyncRequests()).length === 0) return;
      const introNote = i18n.t('services.programmationSync.pendingResyncIntroOffline');
      await SorvakProgrammationSyncController.requestSorvakProgrammationSync({
        introNote,
        waitsForCart: true,
      });
    } catch (error) {
      console.warn('[SorvakProgrammationSyncController] file resync distante:', messageOf(error));
    }
  },
};

/** Only what was asked for before the sync is done with it. */
async function syncAndAcknowledge(options: SyncOptions & { readonly onProgress: ReportProgress }) {
  const asked = await fetchPendingResyncRequests().catch(() => []);
  const result = await SorvakProgrammationSyncService.syncProgrammation(options);
  await ackResyncRequests(asked.map((request) => request.request_id)).catch((error) =>
    console.warn('[SorvakProgrammationSyncController] ack resync:', messageOf(error)),
  );
  return result;
}
