/*
 * Sends the register's records to the cloud backup and reports what became of them. Each 'unsaved'
 * event restarts a short timer, and when it runs out syncIncremental uploads the tickets not yet
 * sent; a finished backup goes through autoSyncAfterBackup, which combines the smaller uploads.
 * The requests themselves are left to the cloud modules, while this one checks the mode, picks the
 * order and shapes the results. The direct upload methods throw when they fail; scheduleAutoSync,
 * autoSyncAfterBackup and manualSync catch upload errors and don't pass them on.
 */
import { logFailure } from '../data/logFailure';
import { RealmService } from '../data/RealmService';
import { i18n } from '../i18n/i18n';
import { TextError } from '../i18n/TextError';
import { messageOf } from '../platform/messageOf';
import { platform } from '../platform/platform';
import { exportConfigData } from '../records/exportRecords';
import { ticketEvents } from '../tickets/ticketEvents';
import {
  askForMissingPassword,
  getBackupType,
  getCloudPassword,
  mayLoadFromCloud,
  setBackupType,
  setCloudPassword,
} from './cloud/cloudAccess';
import { cloudBackupAddress, cloudKey } from './cloud/cloudService';
import { generateShortCode, getDeviceCode, setDeviceCode } from './cloud/deviceCode';
import { getBackupFromCloud } from './cloud/fetchBackup';
import { markTicketsForResync, uploadTickets } from './cloud/ticketUploads';
import { uploadBackupFile, uploadPart } from './cloud/uploads';
import { type BackupResult, backupFiles } from './files/backupFiles';

/** So long nothing more may be stored before the sales leave. */
const PAUSE = 2500;

export type TicketUpload = {
  readonly success: true;
  /** False when there was nothing to send. */
  readonly synced: boolean;
  readonly message?: string;
  readonly backup_id?: unknown;
  readonly ticketsCount: number;
};

export type BackupUpload = {
  readonly success: true;
  readonly message?: string;
  readonly backup_id?: unknown;
};

export type UploadAfterBackup = {
  /**
   * Tells of the backup on the device, not of the upload: it stays true when the cloud fails.
   */
  readonly success: boolean;
  readonly synced: boolean;
  readonly syncResult?: TicketUpload | BackupUpload;
  readonly fullSync?: true;
  readonly incremental?: boolean;
  readonly error?: string;
  readonly message?: string;
};

/**
 * One for the whole module: a burst of sales shares it, so only the last call leads to an upload.
 */
let timer: ReturnType<typeof setTimeout> | undefined;

async function requireCloud(): Promise<void> {
  if ((await getBackupType()) !== 'cloud') throw new TextError('services.backupSync.cloudDisabled');
}

/** The copy of the register that the cloud backup keeps under its device code. */
export const BackupSyncService = {
  getBackupType,
  mayLoadFromCloud,
  setBackupType,
  getCloudPassword,
  setCloudPassword,
  generateShortCode,
  getDeviceCode,
  setDeviceCode,
  markTicketsForResync,
  getBackupFromCloud,

  /** Sends the sales that haven't been sent, a moment after the last call. */
  scheduleAutoSync(): void {
    clearTimeout(timer);
    timer = setTimeout(async () => {
      try {
        // Asked when the pause is over, not when it starts, so switching the cloud off in between
        // stops the upload.
        if ((await getBackupType()) === 'cloud') await BackupSyncService.syncIncremental();
      } catch (error) {
        // Nobody waits for this timer, so the error ends here; the tickets stay unsent and go with
        // the next upload.
        console.warn('Auto-sync cloud après ticket:', messageOf(error));
        await askForMissingPassword();
      }
    }, PAUSE);
  },

  /** What isn't confirmed stays unsent and goes with the next upload. */
  syncIncremental(): Promise<TicketUpload> {
    return logFailure('❌ Erreur sync incrémentale:', async (): Promise<TicketUpload> => {
      const { ticketsCount, answer } = await uploadTickets();
      if (!answer) {
        const message = i18n.t('services.backupSync.noTickets');
        return { success: true, synced: false, message, ticketsCount };
      }
      const { message, backup_id } = answer;
      return { success: true, synced: true, message, backup_id, ticketsCount };
    });
  },

  syncBackup(path: string): Promise<BackupUpload> {
    return logFailure('❌ Erreur lors de la synchronisation:', async (): Promise<BackupUpload> => {
      const { message, backup_id } = await uploadBackupFile(path);
      return { success: true, message, backup_id };
    });
  },

  /** The articles and the payment modes; what brings a register back is the whole backup. */
  async syncConfigOnly(): Promise<BackupUpload> {
    await requireCloud();
    const { data } = exportConfigData(RealmService.getReadable());
    const metadata = { config_only: true, totalArticles: data.article!.length };
    const { message } = await uploadPart({ data, metadata }, 'config_only', 'Config sync failed');
    return { success: true, message };
  },

  /** Makes a backup like any other, and sends it whole. */
  async syncFullBackup(): Promise<BackupUpload & { readonly fullBackup: true }> {
    // Checked before the backup is made, so with the cloud off no file is written for nothing.
    await requireCloud();
    const backup = await backupFiles.createBackup();
    // createBackup can report a failure in its result, which has to become an error here, as the
    // path is used next.
    if (!backup.success) throw new Error(backup.error || 'Échec de la création du backup');
    return { ...(await BackupSyncService.syncBackup(backup.filepath)), fullBackup: true };
  },

  // Without fullSync it sends the unsent tickets, and the whole backup file if that fails. With
  // fullSync it sends the tickets and then the configuration, and a failure of either ends it. A
  // failed upload is returned as synced false with the error's text.
  async autoSyncAfterBackup(
    backup: BackupResult,
    { fullSync = false }: { readonly fullSync?: boolean } = {},
  ): Promise<UploadAfterBackup> {
    if (!backup.success) return { success: false, synced: false };
    if ((await getBackupType()) !== 'cloud')
      return { success: true, synced: false, message: i18n.t('services.backupSync.cloudDisabled') };
    const failed = (error: unknown): UploadAfterBackup => {
      console.warn('Synchronisation cloud après sauvegarde:', messageOf(error));
      return { success: true, synced: false, error: messageOf(error) };
    };
    try {
      const syncResult = await BackupSyncService.syncIncremental();
      // Here synced is false when there were no tickets to send, which is no error.
      if (!fullSync) return { success: true, synced: syncResult.synced, syncResult, incremental: true };
      await BackupSyncService.syncConfigOnly();
      // True even without a new ticket, since the configuration has gone out.
      return { success: true, synced: true, syncResult, fullSync: true };
    } catch (error) {
      if (fullSync) return failed(error);
      console.warn('Envoi des tickets impossible, envoi de la sauvegarde entière:', messageOf(error));
    }
    try {
      const syncResult = await BackupSyncService.syncBackup(backup.filepath);
      return { success: true, synced: true, syncResult, incremental: false };
    } catch (error) {
      return failed(error);
    }
  },

  // Turns a thrown error into a result, so the caller tells the outcome by success and finds the
  // text in error.
  async manualSync(
    path: string,
  ): Promise<BackupUpload | { readonly success: false; readonly error: string }> {
    try {
      return await BackupSyncService.syncBackup(path);
    } catch (error) {
      return { success: false, error: messageOf(error) };
    }
  },

  /** What the service counts, as it says it. */
  getStats(from?: string, to?: string): Promise<unknown> {
    return logFailure('Erreur lors de la récupération des stats:', async () => {
      // A bound that is missing or empty is left out: with only from given, the query holds code
      // and from, and no to.
      const period = Object.entries({ from, to }).filter((entry): entry is [string, string] =>
        Boolean(entry[1]),
      );
      const query = [['code', await getDeviceCode()], ...period]
        .map(([name, value]) => `${name}=${encodeURIComponent(value!)}`)
        .join('&');
      const url = `${cloudBackupAddress()}/api/get-stats.php?${query}`;
      const answer = await platform.http.request({ url, headers: cloudKey() });
      if (!answer.ok) throw new Error(`HTTP ${answer.status}`);
      return answer.json();
    });
  },

  /** The page on which the copy can be looked at. */
  async getDashboardUrl(): Promise<string> {
    return `${cloudBackupAddress()}/dashboard/?code=${encodeURIComponent(await getDeviceCode())}`;
  },
};

// Runs on import, so whatever loads this module also switches on the sending after sales.
ticketEvents.on('unsaved', () => BackupSyncService.scheduleAutoSync());
