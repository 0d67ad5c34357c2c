/*
 * Fills a restaurant in a temporary folder, has the open register back itself up, and returns the
 * backup's name and text.
 */
import { mkdtemp, readFile, rm } from 'node:fs/promises';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { BackupService } from '../../src/backup/BackupService';
import type { RestaurantOptions } from './fillRestaurant';
import { makeRestaurant } from './makeRestaurant';

/** A backup that the restaurant's register made of itself. */
export async function makeBackup(options?: RestaurantOptions): Promise<{ filename: string; text: string }> {
  const folder = await mkdtemp(join(tmpdir(), 'quillora-backup-'));
  try {
    // The await matters: without it, the folder would be removed while the register is still at
    // work.
    return await makeRestaurant(folder, options, async () => {
      const backup = await BackupService.createBackup();
      // Thrown so that a failed backup rejects, after the register has been closed.
      if (!backup.success) throw new Error(backup.error);
      return { filename: backup.filename, text: await readFile(backup.filepath, 'utf8') };
    });
  } finally {
    await rm(folder, { recursive: true });
  }
}
