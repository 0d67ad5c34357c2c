/*
 * Watches the guest window from two sides. In the first journey it follows a sale from the welcome
 * to the change, through a reload and the closing of the register's page. In the second the
 * register ends and another server takes its port, to see what the window, still open, takes from
 * it. The guest page is opened before the events it has to follow.
 */
import { once } from 'node:events';
import { createServer } from 'node:http';
import { expect } from 'vitest';
import { WebSocketServer } from 'ws';
import { makeRestaurant } from '../fakes/restaurant/makeRestaurant';
import { journey } from './journey';
import { logIn } from './logIn';
import { order } from './operator/order';
import { pay } from './operator/pay';
import { tap } from './operator/tap';
import { ticketOf } from './operator/ticketOf';

journey('a guest follows the sale on a second monitor, whoever has the register', async (stage) => {
  await makeRestaurant(stage.dataFolder);
  const { address, guestAddress } = await stage.start();
  const guest = await stage.browser.newPage();
  await guest.goto(guestAddress);
  await guest.getByText('Bienvenue').waitFor();

  const page = await stage.browser.newPage();
  await page.goto(address);
  await logIn(page);
  await order(page, 'Boissons > Chaud > Café');
  await order(page, 'Boissons > Chaud > Café');
  await guest.getByText('8.80 CHF').first().waitFor();
  // Two coffees at 4.40 make 8.80. `textContent` joins the elements without spaces between them.
  expect(await guest.locator('#root').textContent()).toBe('2×Café8.80 CHFTotal8.80 CHF');
  // One that opens in the middle of a sale shows it at once, and leaves the register where it is.
  await guest.reload();
  await guest.getByText('2×').waitFor();

  await tap(ticketOf(page), 'Encaissement');
  await guest.getByText('À payer').waitFor();
  // 10 given for 8.80 leaves the 1.20 that is expected below.
  await pay(page, 'Espèces', 10);
  await guest.getByText('Rendu').waitFor();
  expect(await guest.locator('#root').textContent()).toContain('1.20 CHF');

  await page.close();
  await guest.getByText('Bienvenue').waitFor();
});

journey(
  'a program that takes the port of a restarting register gets nothing into the guest window',
  async (stage) => {
    await makeRestaurant(stage.dataFolder);
    const register = await stage.start();
    const guest = await stage.browser.newPage();
    await guest.goto(register.guestAddress);
    await guest.getByText('Bienvenue').waitFor();
    // A font still loading when the register ends could be asked of the new server and would then
    // show up in `asked`.
    await guest.evaluate(async () => void (await document.fonts.ready));

    await register.end();
    const asked: (string | undefined)[] = [];
    const intruder = createServer((request, response) => {
      asked.push(request.url);
      response.end();
    });
    const lines = new WebSocketServer({ server: intruder });
    // Apart from the language, the fields hold values of the wrong kind, such as a number among
    // the items. The Italian 'Totale' below tells that the message has arrived.
    lines.on('connection', (line) =>
      line.send('{"language":"it","theme":"x","items":[7],"visuels":7,"total":{},"accentColor":{}}'),
    );
    await once(intruder.listen(register.port, '127.0.0.1'), 'listening');
    try {
      await guest.getByText('Totale').waitFor();
      // Opening a WebSocket is an upgrade, which doesn't reach the request handler, so `asked`
      // would hold ordinary requests only.
      expect(asked).toEqual([]);
    } finally {
      // Closing the HTTP server doesn't end upgraded connections, so these are cut first.
      for (const line of lines.clients) line.terminate();
      intruder.close();
    }
  },
);
