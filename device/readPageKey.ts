import { randomBytes } from 'node:crypto';
import { existsSync, readFileSync, writeFileSync } from 'node:fs';
import { join } from 'node:path';

/** Outlives a restart of the device, so that the page on the screen goes on after one. */
export function readPageKey(dataFolder: string): string {
  const path = join(dataFolder, 'page-key');
  const known = existsSync(path) ? readFileSync(path, 'utf8') : '';
  // A power cut may have left an empty file, and an empty key would let anybody in.
  if (/^[\w-]{32}$/.test(known)) return known;

  const made = randomBytes(24).toString('base64url');
  writeFileSync(path, made, { mode: 0o600 });
  return made;
}
