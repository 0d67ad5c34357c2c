import { execFile } from 'node:child_process';
import { promisify } from 'node:util';
import type { Volume } from '../../src/platform/Files';

type BlockDevice = {
  readonly mountpoints?: readonly (string | null)[];
  /** What older systems tell in its place. */
  readonly mountpoint?: string | null;
  readonly rm: boolean;
  readonly hotplug: boolean;
  readonly tran: string | null;
  readonly label: string | null;
  readonly children?: readonly BlockDevice[];
};

const PATIENCE = 5000;
/** Where systems mount what they run from: at the root, or in one of its usual folders. */
const SYSTEM = /^(\[SWAP\]|\/|\/(boot|efi|etc|home|nix|opt|root|srv|tmp|usr|var)(\/.*)?)$/;

/** The sticks, cards and external disks that are mounted now; none where the machine can't tell. */
export async function mountedVolumes(): Promise<readonly Volume[]> {
  if (process.platform !== 'linux') return [];
  try {
    const { stdout } = await list('MOUNTPOINTS').catch(() => list('MOUNTPOINT'));
    return volumesAmong(JSON.parse(stdout).blockdevices);
  } catch (error) {
    console.warn('The volumes could not be listed:', error);
    return [];
  }
}

const list = (places: string) =>
  promisify(execFile)('lsblk', ['--json', '--output', `NAME,${places},RM,HOTPLUG,TRAN,LABEL`], {
    timeout: PATIENCE,
  });

/** A disk from which the system runs is none, be it a stick. */
export function volumesAmong(disks: readonly BlockDevice[]): Volume[] {
  return disks.flatMap((disk) => {
    const parts = withChildren(disk);
    const isOutside = disk.rm || disk.hotplug || disk.tran === 'usb';
    const places = parts.flatMap(({ mountpoint = null, mountpoints = [mountpoint], label }) =>
      mountpoints.flatMap((path) => (path ? { path, label, ownFolder: null } : [])),
    );
    return isOutside && !places.some(({ path }) => SYSTEM.test(path)) ? places : [];
  });
}

const withChildren = (device: BlockDevice): BlockDevice[] => [
  device,
  ...(device.children ?? []).flatMap(withChildren),
];
