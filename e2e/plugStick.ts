import { chmod, mkdir, mkdtemp, rm, writeFile } from 'node:fs/promises';
import { join } from 'node:path';

/** Where no system keeps files of its own: what is mounted there can be a stick. */
const MOUNTS = '/dev/shm';

/**
 * Makes a folder that registers started from now on take for a stick: `lsblk`, which they ask, is played. Answers its
 * path, and what unplugs it.
 */
export async function plugStick(label: string): Promise<{ path: string; unplug: () => Promise<void> }> {
  const folder = await mkdtemp(join(MOUNTS, 'quillora-stick-'));
  const path = join(folder, label);
  await mkdir(path);
  const part = { mountpoints: [path], rm: true, hotplug: true, tran: 'usb', label };
  const command = join(folder, 'lsblk');
  await writeFile(command, `#!/bin/sh\necho '${JSON.stringify({ blockdevices: [part] })}'\n`);
  await chmod(command, 0o755);
  const { PATH } = process.env;
  process.env.PATH = `${folder}:${PATH}`;
  return {
    path,
    async unplug() {
      process.env.PATH = PATH;
      await rm(folder, { recursive: true });
    },
  };
}
