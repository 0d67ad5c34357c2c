import { randomBytes } from 'node:crypto';
import { existsSync, readFileSync, writeFileSync } from 'node:fs';
import { join } from 'node:path';

/** Each outlives a restart of the device, so that the windows on the screens go on after one. */
export type KeyName =
  /** Opens the files of the page. */
  | 'page-key'
  /** Opens the register, with all that it can do on this machine. */
  | 'link-key'
  /** Opens what the guest sees. */
  | 'guest-key';

export function readKey(dataFolder: string, name: KeyName): string {
  const path = join(dataFolder, name);
  const known = existsSync(path) ? readFileSync(path, 'utf8') : '';
  // A power cut may have left an empty file, and an empty key would let anybody in.
  if (/^[\w-]{32}$/.test(known)) return known;

  const made = randomBytes(24).toString('base64url');
  writeFileSync(path, made, { mode: 0o600 });
  return made;
}
