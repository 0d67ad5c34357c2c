/*
 * Writes, lists, shares, deletes and clears backups in the folders that `backupVolumes` names.
 * `createBackup` passes through `inTurn` to `writeBackup`, which picks a folder, lays out the
 * document, writes it with `writeWithRoom` and then clears old ones. Creating and deleting answer
 * a failure as a value, while sharing lets it through to the caller. The name decides what counts
 * as a backup and which one is oldest when room is made, so other files in the folder are left
 * alone.
 */
import { appManifest } from '../../appManifest';
import { RealmService } from '../../data/RealmService';
import { i18n } from '../../i18n/i18n';
import { DISK_IS_FULL, type DocumentPart, type FileEntry } from '../../platform/Files';
import { messageOf } from '../../platform/messageOf';
import { platform } from '../../platform/platform';
import { inTurn } from '../inTurn';
import { type BackupDirectoryChoice, backupVolumes } from '../volumes/backupVolumes';
import { type BackupMetadata, backupDocument, metadataFrom } from './backupDocument';
import { backupFailure, type Failure } from './backupFailure';
import { backupName, isBackupName, timeOfBackup } from './backupName';
import { exportSettings } from './backupSettings';
import { formatFileSize } from './formatFileSize';

/**
 * The backup just made is among them.
 */
const KEPT = 7;

/**
 * `success` tells the two forms apart; the folder that was used is known for a success alone.
 */
export type BackupResult =
  | Failure
  | (BackupDirectoryChoice & {
      readonly success: true;
      readonly filepath: string;
      readonly filename: string;
      /** In bytes. */
      readonly size: number;
      readonly date: string;
      readonly metadata: BackupMetadata | null;
    });

export type BackupListEntry = {
  readonly filename: string;
  readonly filepath: string;
  readonly size: number;
  readonly formattedSize: string;
  readonly date: Date;
  readonly isCompressed: false;
};

type BackupOptions = {
  readonly includeMetadata?: boolean;
  /** Every exported type unless given. */
  readonly tables?: readonly string[] | null;
};

/** The register's records and some settings, whole files that are never changed afterwards. */
export const backupFiles = {
  formatFileSize,

  getAppVersion: (): string => appManifest.version || '0.0.0',

  async getFileSize(path: string): Promise<number> {
    // A size that can't be read becomes 0, so a backup that is already written isn't reported as
    // failed.
    return platform.files.stat(path).then(
      ({ size }) => size,
      () => 0,
    );
  },

  createBackup(options: BackupOptions = {}): Promise<BackupResult> {
    // The failure is caught inside the turn, so the work given to `inTurn` ends with a result even
    // when the writing throws.
    return inTurn(async () => {
      try {
        return await writeBackup(options);
      } catch (error) {
        console.error('Erreur lors de la création de la sauvegarde:', error);
        return backupFailure(error);
      }
    });
  },

  /** Keeps the newest ones of a folder, of which the spared one is one. */
  async cleanupOldBackups(spared: string | null = null, folder: string | null = null): Promise<void> {
    try {
      const files = await backupsIn(folder ?? backupVolumes.getBackupDirectory());
      // The spared one takes one of the seven places: beside it the six newest stay, without it
      // seven do. With eight others, the last two go.
      const old = files.filter(({ name }) => name !== spared).slice(spared ? KEPT - 1 : KEPT);
      for (const { path } of old) await platform.files.delete(path);
    } catch (error) {
      // Failed clearing is logged and goes no further, since the new backup is whole by then. The
      // deletions left after the failed one wait for the next backup.
      console.error('Erreur lors du nettoyage des anciennes sauvegardes:', error);
    }
  },

  /** Newest first; a folder that can't be read has none. */
  async listBackups(volume: string | null = null): Promise<BackupListEntry[]> {
    const folders = await backupVolumes.getBackupDirectoryCandidates(volume ?? backupVolumes.chosenVolume());
    const found = new Map<string, BackupListEntry>();
    for (const folder of folders) {
      // Caught folder by folder, so one that can't be read doesn't hide the backups of the others.
      try {
        if (!(await platform.files.exists(folder))) continue;
        for (const { name, path, size, modified, isFolder } of await platform.files.list(folder)) {
          // When two folders hold the same name, the earlier candidate wins.
          if (isFolder || !isBackupName(name) || found.has(name)) continue;
          const shown = { size, formattedSize: formatFileSize(size), date: modified };
          found.set(name, { filename: name, filepath: path, ...shown, isCompressed: false });
        }
      } catch (error) {
        console.warn('Dossier de sauvegardes illisible:', folder, error);
      }
    }
    if (found.size === 0) console.info('Aucune sauvegarde trouvée dans :', folders.join(', '));
    // Sorted by the time the file was changed, whereas clearing goes by the time in the name.
    return [...found.values()].toSorted((a, b) => b.date.getTime() - a.date.getTime());
  },

  async shareBackup(path: string): Promise<void> {
    const title = i18n.t('services.backup.shareTitle');
    await platform.share({ title, message: i18n.t('services.backup.shareMessage'), path });
  },

  async deleteBackup(path: string): Promise<{ readonly success: true } | Failure> {
    try {
      await platform.files.delete(path);
      return { success: true };
    } catch (error) {
      console.error('Erreur lors de la suppression de la sauvegarde:', error);
      return backupFailure(error);
    }
  },
};

/** Newest first. */
const backupsIn = async (folder: string): Promise<FileEntry[]> =>
  (await platform.files.list(folder))
    .filter(({ name, isFolder }) => !isFolder && isBackupName(name))
    .toSorted((a, b) => timeOfBackup(b.name) - timeOfBackup(a.name));

/** On a full disk the oldest backups give way, one after the other, but never the newest. */
async function writeWithRoom(folder: string, filename: string, document: readonly DocumentPart[]) {
  for (;;) {
    try {
      return await platform.files.writeRecords(`${folder}/${filename}`, document);
    } catch (error) {
      // The list is newest first: `slice(1)` protects the newest, and `at(-1)` takes the oldest of
      // the rest. Of [c, b, a] that is a; of [c] it is nothing, and the error is thrown on, as is
      // one that has nothing to do with room. Every round removes a file, so the loop comes to an
      // end.
      const oldest = DISK_IS_FULL.test(messageOf(error)) && (await backupsIn(folder)).slice(1).at(-1);
      if (!oldest) throw error;
      console.warn('Plus de place: sauvegarde la plus ancienne supprimée', oldest.path);
      await platform.files.delete(oldest.path);
    }
  }
}

async function writeBackup({ includeMetadata = true, tables = null }: BackupOptions): Promise<BackupResult> {
  const { schemaVersion } = RealmService.getRealm();
  // Settled before anything is written, and used for the writing as well as the clearing, so both
  // work in the same folder.
  const choice = await backupVolumes.resolveWritableBackupDirectory();
  const settings = await exportSettings();
  const head = {
    version: '1.0',
    date: new Date().toISOString(),
    appVersion: backupFiles.getAppVersion(),
    databaseVersion: schemaVersion,
    deviceInfo: { platform: platform.os, version: platform.information.osVersion },
  };
  const filename = backupName(new Date());
  const filepath = `${choice.directory}/${filename}`;
  const document = backupDocument({ head, settings, tables, includeMetadata });
  const counts = await writeWithRoom(choice.directory, filename, document);
  // Comes after the writing, so a backup that fails on anything but a full disk costs no older
  // one.
  await backupFiles.cleanupOldBackups(filename, choice.directory);
  // The size is read from the finished file, and `date` is the very text that stands in the
  // document. The counts come from the writing itself, so they match the records that went in.
  return {
    success: true,
    filepath,
    filename,
    ...choice,
    size: await backupFiles.getFileSize(filepath),
    date: head.date,
    metadata: includeMetadata ? metadataFrom(counts) : null,
  };
}
