/*
 * Turns a message from the back office's line into the jobs it calls for and starts them without
 * waiting for their end. `worksFor` chooses by message type and by whether the device is a
 * customer display; `carryOut` then runs the chosen jobs side by side, and one that rejects is
 * logged without stopping the rest. Configuration orders are applied first and acknowledged
 * afterwards.
 */
import { i18n } from '../../i18n/i18n';
import { messageOf } from '../../platform/messageOf';
import { getBoSyncTier } from '../client/deviceState';
import { handleRemoteDeactivationNotice } from '../pairing/handleRemoteDeactivationNotice';
import { SorvakRemoteConfigService } from '../profile/SorvakRemoteConfigService';
import { SorvakSaleSyncService } from '../sales/SorvakSaleSyncService';
import { SeedingService } from '../seeding/SeedingService';
import { SorvakProgrammationSyncController } from '../sync/SorvakProgrammationSyncController';
import { BoWipeService } from '../wipes/BoWipeService';
import { ackConfigUpdateRequests, fetchPendingConfigUpdateRequests } from './SorvakPendingRequests';

export type Neighbours = {
  /** A customer display reads anew which register it belongs to and what it shows. */
  readonly refreshLink: () => Promise<unknown>;
  /** Tells the back office what hangs on this register. */
  readonly declareCapabilities: () => Promise<unknown>;
};

type Message = Readonly<Record<string, unknown>>;

/**
 * A function rather than a promise, so that choosing the jobs starts none of them.
 */
type Work = () => Promise<unknown>;

/** Does what the back office says. What fails it orders again: nothing is acknowledged that wasn't done. */
export function carryOut(message: Message, isDisplay: boolean, neighbours: Neighbours): void {
  for (const work of worksFor(message, isDisplay, neighbours))
    work().catch((error) => console.warn('[SorvakCloudRealtime]', messageOf(error)));
}

function worksFor(message: Message, isDisplay: boolean, neighbours: Neighbours): readonly Work[] {
  const { refreshLink, declareCapabilities } = neighbours;
  // Displays and registers share the path for configuration orders; only this step differs between
  // them.
  const configure = isDisplay ? refreshLink : SorvakRemoteConfigService.applyAssignedRemoteConfigReplaceAll;
  switch (message.type) {
    case 'ready':
      // With updates pending, `refreshLink` runs twice on a display: once by itself and once as
      // `configure`.
      if (isDisplay) return [refreshLink, () => catchUpConfig(configure)];
      return [
        () => SorvakProgrammationSyncController.requestPendingResyncIfQueued(),
        SeedingService.resumePendingSeeding,
        () => catchUpConfig(configure),
        () => BoWipeService.checkPending(),
        declareCapabilities,
        () => SorvakSaleSyncService.pushUnsentTicketsAfterManualSync(),
      ];
    case 'config_update':
      // A message without a `requestId` still configures the device; `acknowledge` then drops the
      // undefined id and posts nothing.
      return [() => updateConfig(configure, [message.requestId])];
    case 'deactivation_request':
      return [handleRemoteDeactivationNotice];
    case 'sync_request':
      return !isDisplay && message.action === 'catalog_resync' ? [resync] : [];
    case 'wipe_request':
      return isDisplay ? [] : [() => BoWipeService.checkPending()];
    default:
      return [];
  }
}

async function updateConfig(configure: Work, requestIds: readonly unknown[]): Promise<void> {
  // The order matters: if this rejects, the acknowledgement below isn't sent, and the request can
  // be found again at the next `ready`.
  await configure();
  await ackConfigUpdateRequests(requestIds);
}

/** What was ordered while the line was closed: one change does for all of it. */
async function catchUpConfig(configure: Work): Promise<void> {
  const pending = await fetchPendingConfigUpdateRequests();
  // Without this, each `ready` would apply the whole profile again, even with nothing ordered.
  if (pending.length === 0) return;
  await updateConfig(
    configure,
    pending.map(({ request_id }) => request_id),
  );
}

async function resync(): Promise<void> {
  const tier = await getBoSyncTier();
  // Too low a tier ends the job normally, with a warning and no sync.
  if (tier !== 'full') {
    console.warn(`[SorvakCloudRealtime] Resync ignorée : tier "${tier}", il faut "full"`);
    return;
  }
  const introNote = i18n.t('services.sorvakCloudRealtime.syncRequestIntro');
  await SorvakProgrammationSyncController.requestSorvakProgrammationSync({ introNote, waitsForCart: true });
}
