/*
 * Runs the store against real files in temporary folders. Opening the same path a second time, or
 * parsing the file directly, shows what reached the disk rather than what the first store holds in
 * memory. Renaming the folder away makes a write fail, and renaming it back lets the next one
 * through.
 */
import { mkdirSync, readFileSync, renameSync, writeFileSync } from 'node:fs';
import { join } from 'node:path';
import { expect, test } from 'vitest';
import { openKeyValueFile } from './openKeyValueFile';
import { temporaryFolder } from './testing/temporaryFolder';

test('what was set is on the disk when the promise resolves', async () => {
  const path = join(temporaryFolder(), 'values.json');
  const store = openKeyValueFile(path);
  void store.set('@cart', 'first');
  void store.setMany({ '@cart': 'second', '@language': 'de', plain: '' });
  // This key survives because the values live in a Map, and both Object.fromEntries and JSON.parse
  // make it a property of the object's own.
  await store.set('__proto__', 'odd');

  const reopened = openKeyValueFile(path);
  expect(await reopened.getMany(['@cart', 'plain', 'missing'])).toEqual({
    '@cart': 'second',
    plain: '',
    missing: null,
  });
  expect(await reopened.keys('@')).toEqual(['@cart', '@language']);
  expect(await reopened.get('__proto__')).toBe('odd');

  await store.remove('@cart', 'missing');
  expect(JSON.parse(readFileSync(path, 'utf8'))).not.toHaveProperty('@cart');
});

test('a damaged file is refused without quoting it', () => {
  const path = join(temporaryFolder(), 'values.json');
  writeFileSync(path, 'token=1234');
  // The file is parsed while the store is being opened, so this throws at once instead of
  // rejecting a promise.
  expect(() => openKeyValueFile(path)).toThrow(`${path} is damaged`);
});

test('a change that the disk refuses is undone, and not stored with the next one', async () => {
  const folder = join(temporaryFolder(), 'data');
  mkdirSync(folder);
  const store = openKeyValueFile(join(folder, 'values.json'));
  await store.setMany({ a: 'old', b: 'old' });
  renameSync(folder, `${folder}-away`);
  // One write carries all three changes, so its failure rejects all three promises.
  const refused = [store.set('a', 'new'), store.set('c', 'new'), store.remove('b')];
  expect(await Promise.allSettled(refused)).toMatchObject(refused.map(() => ({ status: 'rejected' })));
  expect(await store.getMany(['a', 'b', 'c'])).toEqual({ a: 'old', b: 'old', c: null });

  renameSync(`${folder}-away`, folder);
  // The next write starts from the values last stored, so 'c' must not turn up in the file beside
  // 'd'.
  await store.set('d', 'new');
  expect(JSON.parse(readFileSync(join(folder, 'values.json'), 'utf8'))).toEqual({
    a: 'old',
    b: 'old',
    d: 'new',
  });
});
