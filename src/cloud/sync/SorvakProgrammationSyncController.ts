import { i18n } from '../../i18n/i18n';
import { deviceEvents } from '../../platform/deviceEvents';
import { messageOf } from '../../platform/messageOf';
import { betweenSales } from '../betweenSales';
import { getBoSyncTier } from '../client/deviceState';
import { getJwt } from '../client/deviceToken';
import {
  ackResyncRequests,
  fetchPendingResyncRequests,
  type PendingRequest,
} from '../realtime/SorvakPendingRequests';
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

  /**
   * Resolves when both catalogues are the same: the sales may still be on their way. Resolves at once when a sync is
   * running already or waits for the end of the sale.
   */
  async requestSorvakProgrammationSync({
    introNote,
    waitsForCart = false,
    ...options
  }: SyncRequest = {}): Promise<void> {
    let asked: readonly PendingRequest[] | undefined;
    if (waitsForCart) {
      if (isWaiting) return;
      isWaiting = true;
      asked = await betweenSales(fetchAsked);
      isWaiting = false;
    }
    if (isRunning) {
      // The running one may have fetched the catalogue before it was erased here.
      if (!next?.forceFullCatalogPull) next = { ...options, introNote, waitsForCart };
      return;
    }
    isRunning = true;
    try {
      await syncWindow.show((onProgress) => syncAndAcknowledge({ ...options, onProgress }, asked), introNote);
    } finally {
      isRunning = false;
      deviceEvents.emit(SYNC_COMPLETE_EVENT);
      const following = next;
      next = null;
      if (following?.forceFullCatalogPull)
        SorvakProgrammationSyncController.requestSorvakProgrammationSync(following).catch((error) =>
          console.warn('[SorvakProgrammationSyncController] synchro demandée entre-temps:', messageOf(error)),
        );
      else if (following) void SorvakProgrammationSyncController.requestPendingResyncIfQueued();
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
async function syncAndAcknowledge(
  options: SyncOptions & { readonly onProgress: ReportProgress },
  askedBefore?: readonly PendingRequest[],
) {
  if (!askedBefore) options.onProgress('auth', 0.02);
  const asked = askedBefore ?? (await fetchAsked());
  const result = await SorvakProgrammationSyncService.syncProgrammation(options);
  await ackResyncRequests(asked.map((request) => request.request_id)).catch((error) =>
    console.warn('[SorvakProgrammationSyncController] ack resync:', messageOf(error)),
  );
  return result;
}

const fetchAsked = () => fetchPendingResyncRequests().catch(() => []);
