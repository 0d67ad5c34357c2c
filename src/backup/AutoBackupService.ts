/*
 * Decides when the register backs itself up, and does it. The timer, the return to the foreground
 * and direct calls all end in performAutoBackup, which lets one run through at a time, asks
 * shouldBackup, then writes the files, sends the records to the cloud if that is chosen, and
 * stores the date. That stored date drives the schedule, so a restart doesn't begin the interval
 * anew, and a failed backup, which stores none, is tried again at the next look. The armed timer
 * and foreground listener are held by disarm, which takes both down together.
 */
import { answerOr } from '../data/answerOr';
import { logFailure } from '../data/logFailure';
import { RealmService } from '../data/RealmService';
import { i18n } from '../i18n/i18n';
import { Emitter } from '../platform/Emitter';
import { messageOf } from '../platform/messageOf';
import { platform } from '../platform/platform';
import { storedJson } from '../platform/storedJson';
import { BackupSyncService } from './BackupSyncService';
import { askForMissingPassword } from './cloud/cloudAccess';
import { type BackupResult, backupFiles } from './files/backupFiles';

const ENABLED = '@quillora_auto_backup_enabled';
const INTERVAL = '@quillora_auto_backup_interval';
const LAST = '@quillora_last_auto_backup';
/**
 * Present only while the last backup that worked landed in internal memory instead of the
 * requested folder.
 */
const FALLBACK = '@quillora_last_auto_backup_fallback';

const LOOK_EVERY = 30 * 60_000;
const HOUR = 3_600_000;
/** In hours. Waiting for the next look, a daily backup would come half an hour later each day. */
const EARLY = 0.1;
const DEFAULT_INTERVAL = 24;

export type LastFallback = { readonly date: Date | null; readonly requestedDirectory: string };

export type AutoBackupResult = {
  readonly success: boolean;
  readonly message?: string;
  /** It wasn't time yet. */
  readonly skipped?: true;
  readonly usedInternalFallback?: boolean;
  readonly backupResult?: BackupResult;
  readonly error?: string;
};

const events = new Emitter<{
  /** Told once, and again only after a backup that worked. */
  failed: { readonly error: string };
}>();

let disarm = () => {};
let isChecking = false;
/**
 * Lives in memory only, so after a restart the first failure is told again.
 */
let isFailureTold = false;

const read = (key: string) => platform.keyValue.get(key);

/**
 * Not a number gives 24, and anything below 1 gives 1: 0 becomes 1, while 'often', parsed to NaN,
 * becomes 24.
 */
const allowedInterval = (hours: number) => Math.max(Number.isFinite(hours) ? hours : DEFAULT_INTERVAL, 1);

/** Backs the register up by itself, as often as somebody has asked for, while the register is in front. */
export const AutoBackupService = {
  on: events.on.bind(events) as typeof events.on,

  /** Starts the schedule when automatic backups are switched on. */
  init: (): Promise<void> => AutoBackupService.start(),

  isEnabled: (): Promise<boolean> =>
    answerOr(false, 'Sauvegarde automatique illisible:', async () => (await read(ENABLED)) === 'true'),

  setEnabled(isOn: boolean): Promise<void> {
    return logFailure('Erreur lors de la configuration:', async () => {
      // Stored first, because start reads the switch back and would arm nothing while it still
      // says off.
      await platform.keyValue.set(ENABLED, String(isOn));
      if (isOn) await AutoBackupService.start();
      else AutoBackupService.stop();
    });
  },

  /** In hours. */
  getInterval: (): Promise<number> =>
    answerOr(DEFAULT_INTERVAL, 'Intervalle illisible:', async () =>
      allowedInterval(Number.parseFloat((await read(INTERVAL)) ?? '')),
    ),

  setInterval(hours: number): Promise<void> {
    return logFailure('Erreur lors de la configuration:', () =>
      platform.keyValue.set(INTERVAL, String(allowedInterval(hours))),
    );
  },

  /** One in the future was written by a wrong clock, and would hold up all that follow. */
  getLastBackupDate: (): Promise<Date | null> =>
    answerOr(null, 'Date de la dernière sauvegarde illisible:', async () => {
      // No date and an unreadable one both parse to NaN, which fails the comparison just as a
      // future time does, so all three give null and a backup is due.
      const time = Date.parse((await read(LAST)) ?? '');
      return time <= Date.now() ? new Date(time) : null;
    }),

  setLastBackupDate: (date = new Date()): Promise<void> =>
    answerOr(undefined, 'Date de la sauvegarde non enregistrée:', () =>
      platform.keyValue.set(LAST, date.toISOString()),
    ),

  async getLastFallback(): Promise<LastFallback | null> {
    try {
      const stored = await storedJson<{ date?: string; requestedDirectory?: string } | null>(FALLBACK, null);
      if (!stored) return null;
      const date = new Date(stored.date ?? Number.NaN);
      const isKnown = !Number.isNaN(date.getTime());
      return { date: isKnown ? date : null, requestedDirectory: String(stored.requestedDirectory ?? '') };
    } catch {
      return null;
    }
  },

  setLastFallback: (result: BackupResult | null): Promise<void> =>
    answerOr(undefined, 'Destination de la sauvegarde non enregistrée:', () => {
      // A backup that reached its folder clears the note, so it can't outlive the trouble it tells
      // of.
      if (!result?.success || !result.usedInternalFallback) return platform.keyValue.remove(FALLBACK);
      const { requestedDirectory } = result;
      return platform.keyValue.set(
        FALLBACK,
        JSON.stringify({ date: new Date().toISOString(), requestedDirectory }),
      );
    }),

  async shouldBackup(): Promise<boolean> {
    // Up to 0.1 hours early counts as due: 23.95 hours after the last of a daily backup, 0.05 are
    // left and the time has come.
    return (await AutoBackupService.isEnabled()) && (await hoursLeft()) <= EARLY && holdsAnything();
  },

  async performAutoBackup(): Promise<AutoBackupResult> {
    if (isChecking) return { success: false, message: i18n.t('services.autoBackup.alreadyRunning') };
    // Set before the first await, so that a timer tick and a return to the front at the same
    // moment can't both write a backup.
    isChecking = true;
    try {
      if (!(await AutoBackupService.shouldBackup())) {
        const hours = (await hoursLeft()).toFixed(1);
        return { success: false, skipped: true, message: i18n.t('services.autoBackup.nextIn', { hours }) };
      }
      const result = await backUp();
      isFailureTold = false;
      return result;
    } catch (thrown) {
      console.error('❌ Erreur lors de la sauvegarde automatique:', thrown);
      const error = messageOf(thrown);
      if (!isFailureTold) events.emit('failed', { error });
      isFailureTold = true;
      return { success: false, error };
    } finally {
      isChecking = false;
    }
  },

  async checkAndBackup(): Promise<void> {
    if (platform.foreground.isActive) await AutoBackupService.performAutoBackup();
  },

  /** Looks at once, every half an hour, and whenever the register comes back to the front. */
  async start(): Promise<void> {
    AutoBackupService.stop();
    if (!(await AutoBackupService.isEnabled())) return;
    // Another start may have armed itself during the await; without this second stop its timer
    // would run on with nothing left to clear it. From here to the end nothing waits, so no other
    // call gets in between.
    AutoBackupService.stop();
    const check = () => void AutoBackupService.checkAndBackup();
    const timer = setInterval(check, LOOK_EVERY);
    const unsubscribe = platform.foreground.onChange((isActive) => {
      if (isActive) check();
    });
    disarm = () => {
      clearInterval(timer);
      unsubscribe();
    };
    check();
  },

  stop(): void {
    disarm();
    disarm = () => {};
  },
};

/** A register that was emptied would soon have pushed out all backups that could bring it back. */
function holdsAnything(): boolean {
  if (!RealmService.isReady()) return false;
  const realm = RealmService.getReadable();
  return realm.all('Article').exists() || realm.all('Ticket').exists();
}

async function hoursLeft(): Promise<number> {
  const last = await AutoBackupService.getLastBackupDate();
  // With no known last backup there is nothing to wait for; once a backup is overdue the number
  // goes negative.
  return last ? (await AutoBackupService.getInterval()) - (Date.now() - last.getTime()) / HOUR : 0;
}

async function backUp(): Promise<AutoBackupResult> {
  const backupResult = await backupFiles.createBackup();
  if (!backupResult.success) throw new Error(backupResult.error || 'Échec de la sauvegarde');
  const { usedInternalFallback, requestedDirectory } = backupResult;
  await AutoBackupService.setLastFallback(backupResult);
  if (usedInternalFallback)
    console.warn('Sauvegarde automatique en mémoire interne au lieu de', requestedDirectory);
  if ((await BackupSyncService.getBackupType()) === 'cloud') {
    // A failed upload comes back as synced false instead of throwing, so the backup on the device
    // still counts and its date is stored below.
    const { synced } = await BackupSyncService.autoSyncAfterBackup(backupResult, { fullSync: true });
    if (!synced) await askForMissingPassword();
  }
  // Last of all: an error thrown above leaves the old date, and the next look tries again.
  await AutoBackupService.setLastBackupDate();
  return { success: true, message: i18n.t('services.autoBackup.done'), usedInternalFallback, backupResult };
}
