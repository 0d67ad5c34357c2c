/*
 * Checks which mounted places count as volumes, first with made-up devices given to
 * `volumesAmong`, then through `mountedVolumes` with a script in place of `lsblk`.
 */
import { chmodSync, writeFileSync } from 'node:fs';
import { join } from 'node:path';
import { expect, test, vi } from 'vitest';
import { temporaryFolder } from '../testing/temporaryFolder';
import { mountedVolumes, volumesAmong } from './mountedVolumes';

const part = (path: string | null, label: string | null = null) => ({
  mountpoints: [path],
  rm: false,
  hotplug: false,
  tran: null,
  label,
});
/**
 * Only the disk carries `tran` and `hotplug`; its parts say nothing of them, so the decision must
 * be made for the disk as a whole.
 */
const disk = (tran: string, children: ReturnType<typeof part>[], hotplug = true) => ({
  ...part(null),
  hotplug,
  tran,
  children,
});

// One system path rules out the whole disk: `/media/data` would do by itself, but is dropped
// because `/` is on the same stick.
test.each([
  ['a stick', disk('usb', [part('/media/anna/CAISSE', 'CAISSE')]), ['/media/anna/CAISSE']],
  ['a stick that isn’t mounted', disk('usb', [part(null)]), []],
  ['a built-in disk', disk('sata', [part('/mnt/data')], false), []],
  ['the stick from which the system runs', disk('usb', [part('/'), part('/media/data')]), []],
  ['a disk that holds the users’ files', disk('usb', [part('/home/anna')]), []],
])('%s', (_, device, paths) => {
  expect(volumesAmong([device]).map(({ path }) => path)).toEqual(paths);
});

test('a system that knows one mount point only is asked for that', async () => {
  const folder = temporaryFolder();
  const stick = { mountpoint: '/media/anna/CAISSE', rm: true, hotplug: true, tran: 'usb', label: 'CAISSE' };
  // Fails when asked for `MOUNTPOINTS`, so the answer can only come from the second call, with
  // `MOUNTPOINT`.
  const older = `#!/bin/sh
case "$*" in *MOUNTPOINTS*) echo 'lsblk: unknown column' >&2; exit 1;; esac
echo '${JSON.stringify({ blockdevices: [stick] })}'`;
  writeFileSync(join(folder, 'lsblk'), older);
  chmodSync(join(folder, 'lsblk'), 0o700);
  vi.stubEnv('PATH', `${folder}:${process.env.PATH}`);
  expect(await mountedVolumes()).toEqual([{ path: '/media/anna/CAISSE', label: 'CAISSE', ownFolder: null }]);
  vi.unstubAllEnvs();
});
