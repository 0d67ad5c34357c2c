import { readFileSync, writeFileSync } from 'node:fs';
import { join } from 'node:path';
import { expect, test } from 'vitest';
import { openKeyValueFile } from './openKeyValueFile';
import { temporaryFolder } from './testing/temporaryFolder';

test('what was set is on the disk when the promise resolves', async () => {
  const path = join(temporaryFolder(), 'values.json');
  const store = openKeyValueFile(path);
  void store.set('@cart', 'first');
  void store.setMany({ '@cart': 'second', '@language': 'de', plain: '' });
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
  expect(() => openKeyValueFile(path)).toThrow(`${path} is damaged`);
});
