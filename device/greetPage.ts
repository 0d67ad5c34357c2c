import { randomBytes } from 'node:crypto';
import type { WebSocket } from 'ws';
import { UNKNOWN_PAGE } from '../src/platform/link/addresses';
import { isRandomNumber, proofOf } from '../src/platform/link/proofOf';
import { isSame } from './isSame';

/** Shows the page that this is its device, and calls back once the page has shown that it is the register's. */
export function greetPage(link: WebSocket, key: string, onProven: () => void): void {
  link.once('message', (number) => {
    const page = String(number);
    if (!isRandomNumber(page)) return link.close(UNKNOWN_PAGE);
    const device = randomBytes(16).toString('hex');
    link.send(`${device} ${proofOf('device', key, { page, device })}`);
    link.once('message', (proof) => {
      if (isSame(String(proof), proofOf('page', key, { page, device }))) onProven();
      else link.close(UNKNOWN_PAGE);
    });
  });
}
