import { stat, statfs } from 'node:fs/promises';
import { dirname } from 'node:path';
import { NO_ROOM } from '../../src/platform/Files';

const LOOK_EVERY = 32 * 1024 * 1024;

/**
 * Passes on what is written to a file, and fails when it would fill the disk of the register: that must keep as much
 * room as the database takes, or no sale could be stored.
 */
export async function* keepRoom(
  path: string,
  database: string,
  content: AsyncIterable<Uint8Array>,
): AsyncGenerator<Uint8Array> {
  const [folder, kept] = await Promise.all([stat(dirname(path)), stat(database)]);
  const isOwnDisk = folder.dev === kept.dev;
  let sinceLook = LOOK_EVERY;
  for await (const slice of content) {
    sinceLook += slice.length;
    if (isOwnDisk && sinceLook >= LOOK_EVERY) {
      const { bavail, bsize } = await statfs(dirname(path));
      if (bavail * bsize < kept.size + LOOK_EVERY) throw new Error(NO_ROOM);
      sinceLook = 0;
    }
    yield slice;
  }
}
