import { hmac } from '@noble/hashes/hmac.js';
import { sha256 } from '@noble/hashes/sha2.js';
import { bytesToHex, utf8ToBytes } from '@noble/hashes/utils.js';

/** What each side says first: a number that was never said before. */
export const isRandomNumber = (text: unknown): text is string =>
  typeof text === 'string' && /^[\da-f]{32}$/.test(text);

/** Shows that one side of a link knows the key, which itself never travels: any program may listen at the other end. */
export function proofOf(
  side: 'device' | 'page',
  key: string,
  numbers: { readonly page: string; readonly device: string },
): string {
  const message = [side, numbers.page, numbers.device].join('|');
  return bytesToHex(hmac(sha256, utf8ToBytes(key), utf8ToBytes(message)));
}
