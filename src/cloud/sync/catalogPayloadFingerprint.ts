import { sha256 } from '@noble/hashes/sha2.js';
import { bytesToHex, utf8ToBytes } from '@noble/hashes/utils.js';
import { OWN_FIELDS } from './ownFields';

const UNCOUNTED = [...OWN_FIELDS, 'derniereConnexion'];

/** The value as JSON without blanks, members by name: the same content always gives the same text. */
export function stableStringify(value: unknown): string {
  if (value === null || value === undefined) return 'null';
  if (typeof value === 'number' || typeof value === 'boolean') return String(value);
  if (Array.isArray(value)) return `[${value.map(stableStringify).join(',')}]`;
  if (typeof value !== 'object') return JSON.stringify(String(value));
  const members = Object.keys(value)
    .sort()
    .map((name) => `${JSON.stringify(name)}:${stableStringify((value as Record<string, unknown>)[name])}`);
  return `{${members.join(',')}}`;
}

/** Tells whether an exported row has changed. An operator who logs in hasn't, nor has a printer that is chosen here. */
export function catalogPayloadFingerprint(row: object): string {
  const content = Object.entries(row).map(([name, value]) => [name, UNCOUNTED.includes(name) ? null : value]);
  return bytesToHex(sha256(utf8ToBytes(stableStringify(Object.fromEntries(content)))));
}
