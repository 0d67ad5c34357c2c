import { platform } from '../../platform/platform';
import { backupVolumes, type StorageVolume } from './backupVolumes';

export type FoundVolumes = {
  readonly volumes: readonly StorageVolume[];
  readonly selected: StorageVolume;
};

/** The volumes that are there, and the one that was chosen for backups, or else the register's own disk. */
export async function findBackupVolumes(): Promise<FoundVolumes> {
  const internal = platform.files.external;
  const found = await backupVolumes.detectUSBVolumes();
  const own = { path: internal, name: backupVolumes.getVolumeName(internal), writable: true };
  const volumes = found.length > 0 ? found : [own];
  const stored = backupVolumes.getPersistedVolumePath();
  const match = backupVolumes.findVolumeForPath(volumes, stored);
  if (match && match.path !== stored) backupVolumes.setBackupVolumePath(match.path);
  return { volumes, selected: match ?? volumes[0]! };
}
