import { randomUUID } from 'node:crypto';
import { readdirSync, rmSync, statSync } from 'node:fs';
import { type FileHandle, open, rename, rm } from 'node:fs/promises';
import { dirname, join } from 'node:path';

/** Replaces a file so that a kill or a power cut leaves either the old content or the new one, never a part. */
export async function writeFileWhole(
  path: string,
  fill: string | Uint8Array | ((file: FileHandle) => Promise<void>),
): Promise<void> {
  const temporary = `${path}.${randomUUID()}.unfinished`;
  try {
    const file = await open(temporary, 'wx', 0o600);
    try {
      if (typeof fill === 'function') await fill(file);
      else await file.writeFile(fill);
      await file.sync();
    } finally {
      await file.close();
    }
    await rename(temporary, path);
  } catch (error) {
    await rm(temporary, { force: true });
    throw error;
  }
  await syncFolder(dirname(path));
}

/** The new name is on the disk only once its folder is. Windows sees to that itself, and refuses to be asked. */
async function syncFolder(path: string): Promise<void> {
  if (process.platform === 'win32') return;
  const folder = await open(path, 'r');
  try {
    await folder.sync();
  } finally {
    await folder.close();
  }
}

/**
 * Removes what a kill in the middle of a write has left in this folder and below, if nobody wrote to it for so long.
 * A stick may hold links that lead round in circles, and folders that only bear such a name.
 */
export function removeUnfinishedFiles(folder: string, milliseconds = 0): void {
  for (const entry of readdirSync(folder, { recursive: true, withFileTypes: true })) {
    if (!entry.isFile() || !/\.[0-9a-f-]{36}\.unfinished$/.test(entry.name)) continue;
    const path = join(entry.parentPath, entry.name);
    // Another register may have finished it this very moment.
    const found = statSync(path, { throwIfNoEntry: false });
    if (found && Date.now() - found.mtimeMs >= milliseconds) rmSync(path, { force: true });
  }
}
