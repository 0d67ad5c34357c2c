/*
 * Writes values through a store with an item folder, looks at what lies on the disk, and reads
 * them back through a second store opened over the same paths.
 */
import { readdirSync, readFileSync } from 'node:fs';
import { join } from 'node:path';
import { expect, test } from 'vitest';
import { openKeyValueFile } from './openKeyValueFile';
import { temporaryFolder } from './testing/temporaryFolder';
import { withItemFolder } from './withItemFolder';

test('the items of a queue are kept apart from the other values, and found beside them', async () => {
  const folder = temporaryFolder();
  const [file, items] = [join(folder, 'values.json'), join(folder, 'items')];
  const open = () => withItemFolder(openKeyValueFile(file), items);
  const store = open();
  await store.setMany({ '@language': 'de', '@queue_item_1': 'one', '@queue_item_2': 'two' });
  await store.set('@queue_item_3', 'three');
  // Three items were written and one goes, which leaves two files; the unknown key passes without
  // an error.
  await store.remove('@queue_item_2', '@missing');
  expect(JSON.parse(readFileSync(file, 'utf8'))).toEqual({ '@language': 'de' });
  expect(readdirSync(items)).toHaveLength(2);

  // This store shares no memory with the first: it knows its items from the file names in the
  // folder alone.
  const again = open();
  expect((await again.keys('@queue')).sort()).toEqual(['@queue_item_1', '@queue_item_3']);
  expect(await again.getMany(['@language', '@queue_item_2', '@queue_item_3'])).toEqual({
    '@language': 'de',
    '@queue_item_2': null,
    '@queue_item_3': 'three',
  });
});
