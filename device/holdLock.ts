import Database from 'better-sqlite3';

/**
 * Holds a lock between processes until `release`, waiting for it as long as given; null when it isn't free by
 * then. The system lets go of it when a process dies, which no lock file of our own would do.
 */
export function holdLock(path: string, patience: number): { release(): void } | null {
  const lock = new Database(path, { timeout: patience });
  try {
    // A journal on the disk would need room there.
    lock.pragma('journal_mode = MEMORY');
    lock.exec('BEGIN EXCLUSIVE');
    return { release: () => lock.close() };
  } catch (error) {
    lock.close();
    if ((error as { code?: string }).code === 'SQLITE_BUSY') return null;
    throw error;
  }
}
