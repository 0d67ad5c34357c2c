/*
 * Gathers what is known of the machine and its system, with the id and the fingerprint of this
 * register. Descriptions that can't be read become empty strings or fall back to a second source,
 * so they don't stop the start. The id is kept in the data folder and stays the same as long as
 * its file does.
 */
import { randomUUID } from 'node:crypto';
import { readFileSync, writeFileSync } from 'node:fs';
import { release, type } from 'node:os';
import { join } from 'node:path';
import type { DeviceInformation } from '../src/platform/DeviceInformation';
import { readFingerprint } from './readFingerprint';

export function readDeviceInformation(dataFolder: string): DeviceInformation {
  const system = read('/etc/os-release');
  return {
    brand: read('/sys/class/dmi/id/sys_vendor'),
    model: read('/sys/class/dmi/id/product_name') || read('/proc/device-tree/model'),
    osName: fieldOf('NAME', system) || type(),
    osVersion: fieldOf('VERSION_ID', system) || release(),
    timeZone: Intl.DateTimeFormat().resolvedOptions().timeZone,
    id: readDeviceId(join(dataFolder, 'device-id')),
    fingerprint: readFingerprint(dataFolder),
  };
}

/** Made at the first start; two registers of one machine have one each. */
function readDeviceId(path: string): string {
  // An empty file counts as no id, and a new one is written over it.
  const known = read(path);
  if (known) return known;
  const made = randomUUID();
  writeFileSync(path, made, { mode: 0o600 });
  return made;
}

function fieldOf(name: string, lines: string): string {
  // The quotes are optional: VERSION_ID="12" and VERSION_ID=12 both give 12. Matching from the
  // start of a line keeps NAME from being found in PRETTY_NAME.
  return new RegExp(`^${name}="?([^"\\n]*)`, 'm').exec(lines)?.[1] ?? '';
}

function read(path: string): string {
  try {
    // Device tree texts end in a zero character, which trim() would leave.
    return readFileSync(path, 'utf8').replaceAll('\0', '').trim();
  } catch {
    return '';
  }
}
