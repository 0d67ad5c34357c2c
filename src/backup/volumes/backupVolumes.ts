import { answerOr } from '../../data/answerOr';
import { ConfigurationManagerService } from '../../data/ConfigurationManagerService';
import { DISK_IS_FULL } from '../../platform/Files';
import { messageOf } from '../../platform/messageOf';
import { platform } from '../../platform/platform';
import { findVolumeForPath, getVolumeName, getVolumeRoot } from './volumeNames';

/** Where backups can be written to, or read from. */
export type StorageVolume = { readonly path: string; readonly name: string; readonly writable: boolean };

export type BackupDirectoryChoice = {
  readonly directory: string;
  readonly requestedDirectory: string;
  readonly volumePath: string | null;
  /** The chosen volume couldn't be written, so the register's own disk has to do. */
  readonly usedInternalFallback: boolean;
  readonly usedVolumeAppDirectory: boolean;
};

/** The chosen volume for as long as the page lives; it goes before the stored choice. */
let customBackupPath: string | null = null;

const backupsOn = (volume: string) => `${volume}/backups`;

/** Fails on a folder of a volume that isn't mounted: nothing may be made where one was. */
async function isWritable(folder: string, probe = '.quillora_test'): Promise<boolean> {
  try {
    await platform.files.write(`${folder}/${probe}`, 'test');
    await platform.files.delete(`${folder}/${probe}`).catch((error) => {
      // Another register on this machine looks at the same stick, and was quicker.
      if (!messageOf(error).includes('ENOENT')) throw error;
    });
    return true;
  } catch (error) {
    // Old backups can make room.
    return DISK_IS_FULL.test(messageOf(error));
  }
}

/** The places for backups: the register's own disk, and the volumes that are mounted. None of this ever throws. */
export const backupVolumes = {
  getVolumeName,
  getVolumeRoot,
  findVolumeForPath,

  /** The register's own disk comes first. */
  async detectUSBVolumes(): Promise<StorageVolume[]> {
    if (platform.os !== 'android') return [];
    const internal = platform.files.external;
    const volumes = await answerOr([], 'Erreur lors de la détection des volumes USB:', () =>
      platform.files.volumes(),
    );
    const found = await Promise.all(
      volumes.map(async ({ path, label, ownFolder }) => {
        const name = label?.trim() || getVolumeName(path);
        if (await isWritable(path)) return { path, name, writable: true };
        const isOwnWritable = ownFolder !== null && (await isWritable(ownFolder));
        return { path: isOwnWritable ? ownFolder : path, name, writable: isOwnWritable };
      }),
    );
    return [{ path: internal, name: getVolumeName(internal), writable: true }, ...found];
  },

  setCustomBackupPath(path: string | null): void {
    customBackupPath = path || null;
  },

  /** False when the choice couldn't be stored; it holds until the register starts anew. */
  setBackupVolumePath(path: string | null): boolean {
    customBackupPath = path || null;
    return ConfigurationManagerService.updateConfiguration('backup_selected_volume_path', path ?? '');
  },

  getPersistedVolumePath(): string | null {
    return ConfigurationManagerService.getConfiguration('backup_selected_volume_path') || null;
  },

  /** None on a register that keeps its backups on its own disk. */
  chosenVolume: (): string | null => customBackupPath ?? backupVolumes.getPersistedVolumePath(),

  getBackupDirectory: (): string => backupsOn(backupVolumes.chosenVolume() ?? platform.files.external),

  async initBackupDirectory(): Promise<boolean> {
    try {
      await platform.files.makeFolder(backupVolumes.getBackupDirectory());
      return true;
    } catch {
      return false;
    }
  },

  async ensureWritableDirectory(folder: string): Promise<boolean> {
    try {
      await platform.files.makeFolder(folder);
    } catch {
      return false;
    }
    return isWritable(folder, '.quillora_write_test');
  },

  /** The register's own folder on a volume, on machines that give one. */
  async getVolumeAppDirectory(root: string): Promise<string | null> {
    try {
      return (await platform.files.volumes()).find(({ path }) => path === root)?.ownFolder ?? null;
    } catch {
      return null;
    }
  },

  /** Where the backups of a volume may lie. */
  async getBackupDirectoryCandidates(volume: string | null): Promise<string[]> {
    if (!volume) return [backupsOn(platform.files.external)];
    const root = getVolumeRoot(volume);
    const own = await backupVolumes.getVolumeAppDirectory(root);
    return [...new Set([volume, root, ...(own ? [own] : [])].map(backupsOn))];
  },

  async resolveWritableBackupDirectory(): Promise<BackupDirectoryChoice> {
    const volumePath = backupVolumes.chosenVolume();
    const requestedDirectory = backupVolumes.getBackupDirectory();
    const choice = {
      requestedDirectory,
      volumePath,
      usedInternalFallback: false,
      usedVolumeAppDirectory: false,
    };
    if (await backupVolumes.ensureWritableDirectory(requestedDirectory))
      return { ...choice, directory: requestedDirectory };

    const own = volumePath && (await backupVolumes.getVolumeAppDirectory(getVolumeRoot(volumePath)));
    const ownDirectory = own && backupsOn(own);
    if (
      ownDirectory &&
      ownDirectory !== requestedDirectory &&
      (await backupVolumes.ensureWritableDirectory(ownDirectory))
    ) {
      console.warn(`Sauvegarde dans ${ownDirectory} au lieu de ${requestedDirectory}`);
      return { ...choice, directory: ownDirectory, usedVolumeAppDirectory: true };
    }

    console.warn('Dossier de sauvegarde non accessible en écriture:', requestedDirectory);
    const directory = backupsOn(platform.files.external);
    await backupVolumes.ensureWritableDirectory(directory);
    return { ...choice, directory, usedInternalFallback: directory !== requestedDirectory };
  },
};
