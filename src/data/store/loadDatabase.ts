import { platform } from '../../platform/platform';
import { LaterVersionError } from './LaterVersionError';
import { isLarge } from './largeFile';
import { MemoryDatabase } from './MemoryDatabase';
import type { StoreConfiguration } from './StoreConfiguration';

/** The page's copy of the database file; of a large one it fetches what it needs. */
export async function loadDatabase({
  schemaVersion,
  shouldCompact,
}: Pick<StoreConfiguration, 'schemaVersion' | 'shouldCompact'>): Promise<MemoryDatabase> {
  const { database } = platform;
  const { total, used, version } = await database.state();
  let size = total;
  if (version > schemaVersion) throw new LaterVersionError(version, schemaVersion);
  if (shouldCompact(total, used)) {
    try {
      await database.compact();
      size = used;
    } catch (error) {
      // It takes room on the disk for a while; without that the file is as good as before.
      console.error('[data] The database file could not be compacted:', error);
    }
  }
  const held = isLarge(size) ? database.hold() : null;
  return held ? MemoryDatabase.loadHeld(held) : MemoryDatabase.load(await database.read());
}
