/*
 * Drives the page of facilities, which exposes the register's inner parts as globalThis.register,
 * against a running device. One journey kills the device amid a stream of sales and counts what is
 * on disk after a restart; the others send files, values, HTTP, TCP and a shared document through
 * the platform and compare what comes back. Work inside the page goes through evaluate, so only
 * values that can be serialised cross over.
 */
import { once } from 'node:events';
import { readFile } from 'node:fs/promises';
import { createServer } from 'node:http';
import type { AddressInfo } from 'node:net';
import type { Page } from 'playwright-core';
import { expect } from 'vitest';
import { journey, type Stage } from './journey';
import type { RunningRegister } from './startRegister';

/**
 * Visits the register's own address first, then the facilities on the same origin, and returns
 * only once the global exists, for the journeys use it straight away.
 */
async function openFacilities(stage: Stage, { address }: RunningRegister): Promise<Page> {
  const page = await stage.browser.newPage();
  await page.goto(address);
  await page.goto(new URL('/e2e/pages/facilities.html', address).href);
  await page.waitForFunction(() => globalThis.register);
  return page;
}

journey(
  'the device is killed in the middle of the sales: none is lost, none is half there',
  async (stage) => {
    const register = await stage.startWithPages();
    const page = await openFacilities(stage, register);

    // Not awaited yet: the promise stays pending while the device is killed, and yields the number
    // of stored sales afterwards.
    const storing = page.evaluate(() => globalThis.register.storeSales());
    // Over a hundred sales are in before the kill, so it strikes in the middle of the work.
    await page.waitForFunction(() => globalThis.register.stored > 100);
    await register.end('SIGKILL');
    const stored = await storing;

    // The page that stayed open finds the register again, and goes on.
    await stage.startWithPages(register.port);
    // The counts are taken before one more sale is stored, which would otherwise be among them.
    // The page was never reloaded, so it still knows what became of the sale that was cut off.
    const [tickets, lines, unknown] = await page.evaluate(async () => {
      const realm = await globalThis.register.RealmService.init();
      const { unknown } = globalThis.register;
      const counts = [realm.all('Ticket').count(), realm.all('LigneTicket').count(), await unknown] as const;
      globalThis.register.storeSale(-1);
      return counts;
    });
    // The last sale may have reached the disk just before its answer was cut off: the page says so.
    expect(tickets).toBe(unknown === 'stored' ? stored + 1 : stored);
    // Each sale has 20 lines, so a half-written one would break the ratio. With 120 sales
    // confirmed and one more found stored, there are 121 tickets and 2420 lines.
    expect(lines).toBe(20 * tickets);
  },
);

journey('a page keeps files and values, and speaks to other machines', async (stage) => {
  const page = await openFacilities(stage, await stage.startWithPages());
  // Sends each request's body back as its answer; port 0 lets the system pick a free one, which is
  // read once the server listens.
  const outside = createServer((request, response) => request.pipe(response)).listen(0, '127.0.0.1');
  await once(outside, 'listening');
  const url = `http://127.0.0.1:${(outside.address() as AddressInfo).port}`;

  const result = await page.evaluate(async (url) => {
    const { files, http, keyValue, secure, tcp } = globalThis.register.platform;
    // A byte array keeps only the lowest eight bits, so the values run from 0 to 255 and begin
    // again: a shifted or swapped piece shows up.
    const bytes = new Uint8Array(1_000_000).map((_, at) => at);
    const isSame = (other: Uint8Array) => other.every((byte, at) => byte === bytes[at]);

    const path = `${files.documents}/file`;
    await files.write(path, bytes);
    await keyValue.setMany({ a: '1', b: '2' });
    await secure.set('a', 'secret');

    // The page is both ends of this connection: its server writes back what its client sends. TCP
    // keeps no message borders, so the echo is gathered piece by piece until all 1,000,000 bytes
    // are there.
    const echoed = await new Promise<Uint8Array>((whole) => {
      tcp.listen(0, {
        connection: (socket) => socket.listen({ data: (bytes) => void socket.write(bytes) }),
        listening(port) {
          const socket = tcp.connect({ host: '127.0.0.1', port });
          const echo: number[] = [];
          socket.listen({
            data(bytes) {
              echo.push(...bytes);
              if (echo.length === 1_000_000) whole(new Uint8Array(echo));
            },
          });
          void socket.write(bytes);
        },
      });
    });

    return {
      file: isSame(await files.read(path)),
      values: await keyValue.getMany(['a', 'b', 'c']),
      secret: await secure.get('a'),
      http: isSame((await http.request({ url, method: 'POST', body: bytes })).body),
      unreachable: await http.request({ url: 'http://127.0.0.1:1' }).catch((error) => error.message),
      tcp: isSame(echoed),
      outside: await files.read('/etc/passwd').catch((error) => error.message),
    };
  }, url);
  outside.close();

  // A key that was never set comes back as null, and a path outside the register's folders is
  // refused with an error instead of being read.
  expect(result).toEqual({
    file: true,
    values: { a: '1', b: '2', c: null },
    secret: 'secret',
    http: true,
    unreachable: expect.stringContaining('Network'),
    tcp: true,
    outside: expect.stringContaining('Outside'),
  });
});

journey('what a page shares is at hand outside it', async (stage) => {
  const page = await openFacilities(stage, await stage.startWithPages());
  // Waiting begins before the page shares, or the download could start unnoticed.
  const downloading = page.waitForEvent('download');
  await page.evaluate(async () => {
    const { files, share } = globalThis.register.platform;
    const path = `${files.documents}/journal.txt`;
    await files.write(path, 'payé');
    await share({ title: 'Journal', path });
  });
  const download = await downloading;
  expect(download.suggestedFilename()).toBe('journal.txt');
  // The accent shows that the text is still UTF-8 after its way through the file and the download.
  expect(await readFile(await download.path(), 'utf8')).toBe('payé');
});
