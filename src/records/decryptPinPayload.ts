import { cbc } from '@noble/ciphers/aes.js';
import { pbkdf2 } from '@noble/hashes/pbkdf2.js';
import { sha256 } from '@noble/hashes/sha2.js';
import { platform } from '../platform/platform';

const SALT_PREFIX = 'tavrenod-key-q9:';
const SHORTEST_SECRET = 16;

let made: { readonly from: string; readonly key: Uint8Array } | undefined;

/** Takes a sixth of a second: made once for all operators of an organisation. */
function keyFor(secret: string, organizationId: string): Uint8Array {
  const from = JSON.stringify([secret, organizationId]);
  if (made?.from !== from)
    made = {
      from,
      key: pbkdf2(sha256, secret, SALT_PREFIX + organizationId, { c: 100_000, dkLen: 32 }),
    };
  return made.key;
}

const fromBase64 = (text: unknown) => Uint8Array.from(atob(String(text ?? '')), (sign) => sign.charCodeAt(0));

/** An operator's PIN as the back office encrypts it; null when it can't be read. */
export function decryptPinPayload(organizationId: string, payload: unknown): string | null {
  const { v, alg, iv, d } = (payload ?? {}) as Readonly<Record<string, unknown>>;
  const secret = platform.settings.pinSecret ?? '';
  if (v !== 1 || alg !== 'aes-256-cbc' || secret.length < SHORTEST_SECRET) return null;
  try {
    const pin = cbc(keyFor(secret, organizationId), fromBase64(iv)).decrypt(fromBase64(d));
    return new TextDecoder('utf-8', { fatal: true }).decode(pin) || null;
  } catch {
    return null;
  }
}
