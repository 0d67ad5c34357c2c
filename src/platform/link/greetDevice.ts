import { bytesToHex, randomBytes } from '@noble/hashes/utils.js';
import { isRandomNumber, proofOf } from './proofOf';

/** Longer than a busy device takes. Whoever took its port may stay silent, and keep the link when the device is back. */
const SILENCE_MS = 60_000;

/** Settles once each side has shown the other that it knows the key. Until then the page says nothing else. */
export async function greetDevice(link: WebSocket, key: string): Promise<void> {
  const page = bytesToHex(randomBytes(16));
  let silence: ReturnType<typeof setTimeout> | undefined;
  const answer = await new Promise<string>((resolve, reject) => {
    link.addEventListener('open', () => link.send(page));
    link.addEventListener('message', ({ data }) => resolve(String(data)), { once: true });
    link.addEventListener('close', ({ code }) => reject(new Error(`Peer closed WebSocket: ${code}`)));
    silence = setTimeout(() => {
      // Whoever is silent doesn't answer a good-bye either, and the browser waits for it.
      reject(new Error('The device did not answer'));
      link.close();
    }, SILENCE_MS);
  }).finally(() => clearTimeout(silence));
  const [device, proof] = answer.split(' ');
  if (!isRandomNumber(device) || proof !== proofOf('device', key, { page, device })) {
    link.close();
    throw new Error('The register does not know this browser');
  }
  link.send(proofOf('page', key, { page, device }));
}
