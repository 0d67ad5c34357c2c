import { expect, test } from 'vitest';
import { volumesAmong } from './mountedVolumes';

const part = (path: string | null, label: string | null = null) => ({
  mountpoints: [path],
  rm: false,
  hotplug: false,
  tran: null,
  label,
});
const disk = (tran: string, children: ReturnType<typeof part>[], hotplug = true) => ({
  ...part(null),
  hotplug,
  tran,
  children,
});

test.each([
  ['a stick', disk('usb', [part('/media/anna/CAISSE', 'CAISSE')]), ['/media/anna/CAISSE']],
  ['a stick that isn’t mounted', disk('usb', [part(null)]), []],
  ['a built-in disk', disk('sata', [part('/mnt/data')], false), []],
  ['the stick from which the system runs', disk('usb', [part('/'), part('/media/data')]), []],
  ['a disk that holds the users’ files', disk('usb', [part('/home/anna')]), []],
])('%s', (_, device, paths) => {
  expect(volumesAmong([device]).map(({ path }) => path)).toEqual(paths);
});
