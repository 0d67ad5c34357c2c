/*
 * Checks with real files that `keepRoom` lets a slice pass while there is room, and fails once the
 * database takes more than the disk has free.
 */
import { truncateSync, writeFileSync } from 'node:fs';
import { join } from 'node:path';
import { expect, test } from 'vitest';
import { NO_ROOM } from '../../src/platform/Files';
import { temporaryFolder } from '../testing/temporaryFolder';
import { keepRoom } from './keepRoom';

test('a file must leave the disk of the database as much room as the database takes', async () => {
  const folder = temporaryFolder();
  const database = join(folder, 'register.db');
  const write = async () => {
    async function* content() {
      yield Buffer.from('x');
    }
    for await (const slice of keepRoom(join(folder, 'backup'), database, content())) return slice.length;
  };
  writeFileSync(database, '');
  expect(await write()).toBe(1);
  // A file with nothing in it takes no room, however long it is.
  truncateSync(database, 2 ** 43);
  // The database now counts 8 TiB, and the very first slice already makes `keepRoom` look at the
  // free space.
  await expect(write()).rejects.toThrow(NO_ROOM);
});
