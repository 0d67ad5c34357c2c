import { bytesToHex, randomBytes } from '@noble/hashes/utils.js';
import { isRandomNumber, proofOf } from './proofOf';

/** Settles once each side has shown the other that it knows the key. Until then the page says nothing else. */
export async function greetDevice(link: WebSocket, key: string): Promise<void> {
  const page = bytesToHex(randomBytes(16));
  const answer = await new Promise<string>((resolve, reject) => {
    link.addEventListener('open', () => link.send(page));
    link.addEventListener('message', ({ data }) => resolve(String(data)), { once: true });
    link.addEventListener('close', ({ code }) => reject(new Error(`Peer closed WebSocket: ${code}`)));
  });
  const [device, proof] = answer.split(' ');
  if (!isRandomNumber(device) || proof !== proofOf('device', key, { page, device })) {
    link.close();
    throw new Error('The register does not know this browser');
  }
  link.send(proofOf('page', key, { page, device }));
}
