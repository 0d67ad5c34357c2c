/*
 * Checks how volume paths are named, matched and shortened to their root, with cases where the
 * order of the rules decides.
 */
import { beforeAll, expect, test } from 'vitest';
import { platform } from '../../platform/platform';
import { findVolumeForPath, getVolumeName, getVolumeRoot } from './volumeNames';

beforeAll(() => {
  // The path holds "usb" on purpose: it's called internal only because the exact comparison comes
  // before the search for that word.
  Object.assign(platform, { files: { external: '/data/usb/external' } });
});

test.each([
  ['/storage/usb2', 'Clé USB 2'],
  ['/media/anna/USB', 'Clé USB'],
  ['/storage/sdcard1', 'Carte SD externe'],
  ['/storage/ABCD-12ef', 'Stockage externe ABCD-12ef'],
  ['/mnt/media_rw/x', 'Stockage externe'],
  ['/data/usb/external', 'Stockage interne'],
  ['/media/anna/Caisse', 'Caisse'],
  ['/', 'Volume inconnu'],
])('%s is called %s', (path, name) => expect(getVolumeName(path)).toBe(name));

test('a path means its volume, whichever of the two lies in the other', () => {
  // "/a" comes last, yet its exact match wins over the folder below it.
  const volumes = ['/a/Android/data/x', '/b', '/a'].map((path) => ({ path }));
  const found = (path: string) => findVolumeForPath(volumes, path)?.path;
  expect(['/a', '/b/backups', '/a/Android', '/c'].map(found)).toEqual([
    '/a',
    '/b',
    '/a/Android/data/x',
    undefined,
  ]);
  // A root of no length is refused, so "/Android/data/x" stays whole.
  expect(['/a/Android/data/x', '/Android/data/x', '/b'].map(getVolumeRoot)).toEqual([
    '/a',
    '/Android/data/x',
    '/b',
  ]);
});
