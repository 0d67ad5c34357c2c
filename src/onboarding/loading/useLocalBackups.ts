/*
 * Searches the volumes for backups and keeps the list, its volume and the selection for the card.
 * The search at mounting and each later choice of a volume go through ask, which numbers them and
 * drops an answer that has been overtaken. Failures are logged and replaced by a given fallback,
 * so callers needn't catch anything.
 */
import { useEffect, useEffectEvent, useRef, useState } from 'react';
import { BackupService } from '../../backup/BackupService';
import type { BackupListEntry } from '../../backup/files/backupFiles';
import type { StorageVolume } from '../../backup/volumes/backupVolumes';
import { platform } from '../../platform/platform';

type Found = {
  readonly volumes: readonly StorageVolume[];
  readonly selectedVolume: StorageVolume | null;
  readonly backups: readonly BackupListEntry[];
};

const NOTHING: Found = { volumes: [], selectedVolume: null, backups: [] };

/** Sticks and cards go before the register's own disk: who plugged one in wants what is on it. */
async function findBackups(): Promise<Found> {
  const volumes = await BackupService.detectUSBVolumes();
  const isInternal = ({ path }: StorageVolume) => path === platform.files.external;
  // Orders the search alone: [disk, stick] is searched as stick, disk, while the operator still
  // sees the volumes as they were detected.
  const inOrder = [...volumes.filter((volume) => !isInternal(volume)), ...volumes.filter(isInternal)];
  if (inOrder.length === 0) return { ...NOTHING, backups: await BackupService.listBackups() };
  // One volume after another, ending at the first that has a backup; the rest aren't read.
  for (const selectedVolume of inOrder) {
    const backups = await BackupService.listBackups(selectedVolume.path);
    if (backups.length > 0) return { volumes, selectedVolume, backups };
  }
  return { ...NOTHING, volumes, selectedVolume: volumes[0]! };
}

/** The backups on this machine and on what is plugged into it, the newest of them selected. */
export function useLocalBackups() {
  // Null means that the first search hasn't answered yet, which isSearching is derived from.
  const [found, setFound] = useState<Found | null>(null);
  const [selected, setSelected] = useState<BackupListEntry | null>(null);
  const asked = useRef(0);

  /** An answer counts as long as nothing else was asked for. */
  async function ask(question: () => Promise<Found>, log: string, otherwise: Found): Promise<void> {
    asked.current++;
    const own = asked.current;
    const answer = await question().catch((error) => {
      console.error(log, error);
      return otherwise;
    });
    // If the disk was asked as number 2 and the stick as number 3, the disk's late answer carries
    // 2 and is dropped.
    if (own !== asked.current) return;
    setFound(answer);
    setSelected(answer.backups[0] ?? null);
  }

  const findAll = useEffectEvent(() =>
    ask(findBackups, 'Erreur detection des sauvegardes locales:', NOTHING),
  );
  useEffect(() => {
    void findAll();
    return () => {
      // Moving the count on makes an answer that arrives after unmounting count as overtaken.
      asked.current++;
    };
  }, []);

  function chooseVolume(selectedVolume: StorageVolume): void {
    const empty = { volumes: found?.volumes ?? [], selectedVolume, backups: [] };
    setFound(empty);
    // Cleared at once, so that a backup of the previous volume can't be restored while the new
    // list loads.
    setSelected(null);
    const list = async () => ({ ...empty, backups: await BackupService.listBackups(selectedVolume.path) });
    void ask(list, 'Erreur lecture des sauvegardes locales:', empty);
  }

  return { ...(found ?? NOTHING), isSearching: found === null, selected, select: setSelected, chooseVolume };
}
