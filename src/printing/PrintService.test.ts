/*
 * Sends real bytes to fake printers that are slow, stuck, busy, switched off or speak only HTTP,
 * and checks both the answer and what arrived. Each test starts its printers through `start`,
 * which notes them so that they are stopped afterwards. Jobs for one printer are often started
 * together, because their order and their shared waiting are part of what is tested. The USB test
 * at the end needs no printer, only a list of devices.
 */
import { once } from 'node:events';
import { connect, type Socket } from 'node:net';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { startNetworkPrinter } from '../../fakes/printer/startNetworkPrinter';
import { platform } from '../platform/platform';
import { expectConsole } from '../testing/expectConsole';
import { freshRegister, type TestRegister } from '../testing/freshRegister';
import { printerAt } from '../testing/printerAt';
import { PrintService } from './PrintService';
import { resolveUsbPrinterCandidate } from './transports/usbAddress';

// Stands outside the tests because several of them fail to reach a printer on purpose.
expectConsole('Imprimante injoignable', "Erreur lors de l'envoi");

type NetworkPrinter = Awaited<ReturnType<typeof startNetworkPrinter>>;

let register: TestRegister;
const printers: NetworkPrinter[] = [];
beforeEach(async () => {
  register = await freshRegister();
});
afterEach(async () => {
  // Real timers come back first, so that the closing below doesn't wait on a clock that stands
  // still.
  vi.useRealTimers();
  vi.restoreAllMocks();
  await register.close();
  // `splice(0)` empties the list while reading it, so no later test stops these printers again.
  await Promise.all(printers.splice(0).map((printer) => printer.stop()));
});

async function start(options: Parameters<typeof startNetworkPrinter>[0]): Promise<NetworkPrinter> {
  const printer = await startNetworkPrinter(options);
  printers.push(printer);
  return printer;
}

test('a long receipt arrives whole at a slow printer that talks back', async () => {
  const printer = await start({
    onData(socket) {
      // Answers each piece with a byte and then stops reading for 20 ms, so the sender has to bear
      // both incoming data and a full connection.
      socket.write('\x12');
      socket.pause();
      setTimeout(() => socket.resume(), 20);
    },
  });
  // Two million bytes, among them zero and values above 7f, which any recoding as text would
  // change.
  const receipt = '\x00\x7f\x80\xff'.repeat(500_000);
  expect(await PrintService.imprimerTicket(printerAt('IP', printer.host, 9100), receipt)).toBe(true);
  const [job] = await printer.ended(1);
  // Compared as a boolean, so that a failure doesn't print four million hexadecimal digits.
  expect(job === Buffer.from(receipt, 'latin1').toString('hex')).toBe(true);
});

test('a printer that takes no more bytes costs 30 seconds, not the whole day', async () => {
  // The resolver is taken out of the promise, so the printer can tell when the first bytes are
  // there and it has stopped reading.
  let stalled = () => {};
  const isStalled = new Promise<void>((resolve) => {
    stalled = resolve;
  });
  const printer = await start({
    onData(socket) {
      socket.pause();
      stalled();
    },
  });
  // Only the timeouts are faked; the sockets must go on working for the bytes to arrive at all.
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'] });
  // Large enough that the buffers between both ends can't swallow it, so the sender really has to
  // wait.
  const sending = PrintService.sendToPrinter(printerAt('IP', printer.host, 9100), 'x'.repeat(20_000_000));
  await isStalled;
  // Jumping ahead only fires timers that are already set, so this has to come after the stall.
  vi.advanceTimersByTime(30_000);
  expect(await sending).toBe(false);
});

test('a printer that hangs up by itself was busy, and has printed nothing', async () => {
  // The printer ends the connection as soon as data arrives, which must not be taken for a
  // finished print.
  const printer = await start({ onData: (socket) => socket.end() });
  expect(await PrintService.sendToPrinter(printerAt('IP', printer.host, 9100), 'receipt')).toBe(false);
});

/** Speaks HTTP alone, and knows one path. */
function webPrinter(path: string, bodies: string[]) {
  return (socket: Socket, received: Buffer) => {
    const request = received.toString('latin1');
    // Raw printer bytes don't begin with POST and get a reset, which leaves HTTP as the only way
    // in.
    if (!request.startsWith('POST')) return socket.resetAndDestroy();
    const [head = '', body = ''] = request.split('\r\n\r\n');
    // The body isn't complete yet, so nothing is answered until more has come.
    if (body.length < Number(/content-length: (\d+)/i.exec(head)?.[1])) return;
    // The blank after the path makes it match as a whole: "/" doesn't accept "/print".
    const isKnown = head.startsWith(`POST ${path} `);
    if (isKnown) bodies.push(Buffer.from(body, 'latin1').toString('hex'));
    socket.end(`HTTP/1.1 ${isKnown ? 200 : 404} X\r\nContent-Length: 0\r\nConnection: close\r\n\r\n`);
  };
}

test('a printer that speaks only HTTP opens its drawer with one pulse, unchanged on its way', async () => {
  const bodies: string[] = [];
  const printer = await start({ port: 8080, onData: webPrinter('/', bodies) });
  expect(await PrintService.openCashDrawer(printerAt('IP', printer.host, 8080))).toBe(true);
  // One entry proves one pulse, and the last byte is still a single fa instead of the two bytes
  // UTF-8 would make of it.
  expect(bodies).toEqual(['1b700019fa']);
});

test('a printer that takes one connection at a time loses nothing of a rush, whoever else prints on it', async () => {
  const printer = await start({ isSingle: true });
  // Another client takes the only place before the first job is started, and sends nothing.
  const other = connect(9100, printer.host);
  await once(other, 'connect');
  const own = printerAt('IP', printer.host, 9100);
  // Six jobs, a pulse before each receipt, all started without waiting for one another.
  const prints = ['A', 'B', 'C'].flatMap((receipt) => [
    PrintService.openCashDrawer(own),
    PrintService.imprimerTicket(own, receipt),
  ]);
  setTimeout(() => other.end(), 500);
  expect(await Promise.all(prints)).toEqual(prints.map(() => true));
  const pulse = '1b700019fa';
  // The empty job is the other client's connection. The six own jobs follow in the order of their
  // calls, with 41, 42 and 43 for A, B and C.
  expect(await printer.ended(7)).toEqual(['', pulse, '41', pulse, '42', pulse, '43']);
});

test('a printer that never closes a connection holds up a rush for some seconds only', async () => {
  const received: string[] = [];
  // The printer keeps its side open after each job, so the queue has to move on without waiting
  // for that.
  const printer = await start({ neverCloses: true, onData: (_, bytes) => received.push(String(bytes)) });
  const own = printerAt('IP', printer.host, 9100);
  const receipts = [...'ABCDEFGHIJKL'];
  const prints = receipts.map((receipt) => PrintService.imprimerTicket(own, receipt));
  expect(await Promise.all(prints)).toEqual(prints.map(() => true));
  // Twelve receipts arrive one by one, in order and without a repeat.
  expect(received).toEqual(receipts);
});

test('a printer that is off is tried for some seconds, once for all who wait, and holds up no other', async () => {
  expectConsole('Commande 1 échouée');
  // The spies only count; the calls still go through.
  const dial = vi.spyOn(platform.tcp, 'connect');
  const request = vi.spyOn(platform.http, 'request');
  const printer = await start({});
  // Same machine as the running printer, but nothing listens on this port.
  const off = printerAt('IP', printer.host, 8080);
  let isTold = false;
  const prints = Promise.all([
    PrintService.openCashDrawer(off),
    PrintService.imprimerTicket(off, 'A'),
    PrintService.testConnectivite(off),
  ]).finally(() => {
    isTold = true;
  });
  // A job for the other port finishes while the three are still waiting, so the waiting belongs to
  // host and port together, not to the host.
  expect(await PrintService.imprimerTicket(printerAt('IP', printer.host, 9100), 'B')).toBe(true);
  expect(isTold).toBe(false);
  expect(await prints).toEqual([false, false, false]);
  // The limit holds for the three callers together.
  expect(dial.mock.calls.filter(([{ port }]) => port === 8080).length).toBeLessThan(30);
  // Nor is it asked by another language, or for late pulses.
  expect(request).not.toHaveBeenCalled();
});

test('a row that names anything but a machine reaches nobody', async () => {
  const request = vi.spyOn(platform.http, 'request');
  // A path or a user name in the host could lead a web request elsewhere, a port above 65535
  // doesn't exist, and an empty host names nothing.
  for (const [host, port] of [
    ['10.0.0.1/x?y=', 8080],
    ['user@printer', 80],
    ['printer', 70_000],
    ['', 65536],
  ] as const)
    expect(await PrintService.sendToPrinter(printerAt('IP', host, port), 'x')).toBe(false);
  expect(request).toHaveBeenCalledTimes(0);
});

test('a printer is proved by a page that says how it is set up', async () => {
  // Port 0 lets the system pick a free one, which the printer then reports.
  const printer = await start({ host: '127.0.0.1', port: 0 });
  const localhost = printerAt('IP', 'localhost', printer.port);
  expect(await PrintService.testConnectivite(localhost)).toBe(true);
  expect(await PrintService.testImprimante(localhost)).toBe(true);
  // The connection test only opens and closes, so its job is empty; the page is the second job.
  const [probe, page = ''] = await printer.ended(2);
  expect(probe).toBe('');
  const text = Buffer.from(page, 'hex').toString('latin1');
  expect(text.startsWith('\x1b@\n')).toBe(true);
  // The accent is gone, and 20 blanks fill 7 and 5 characters up to the width of 32.
  expect(text).toContain('\nModele:                    EPSON\n');
  expect(text.endsWith('Test termine avec succes\n\n\n\n\n\n\n\x1dV\0')).toBe(true);

  const said = expectConsole("Erreur lors du test d'impression");
  await printer.stop();
  // Already stopped here, so it's taken off the list that is stopped after the test.
  printers.pop();
  const test = () =>
    Promise.all([PrintService.testConnectivite(localhost), PrintService.testImprimante(localhost)]);
  // Until the last connection's end is heard of, the printer counts as there.
  await vi.waitFor(async () => expect(await test()).toEqual([false, false]), { timeout: 20_000 });
  expect(said.at(-1)).toContain('Impossible de se connecter à Bar\n\nErreur: ');
});

test('a USB printer is found again by its maker when its product number has changed', () => {
  const printer = (vendorId: number, productId: number, hasClass7Interface: boolean) => ({
    vendorId,
    productId,
    hasClass7Interface,
    productName: '',
    manufacturerName: '',
  });
  // Same maker, but only the second device has the USB interface class for printers.
  const scanner = printer(1208, 1, false);
  const receipts = printer(1208, 515, true);
  const found = (address: string) => resolveUsbPrinterCandidate([scanner, receipts], address);
  // An exact match wins even without the printer class. With 514 unknown, the maker's device of
  // that class is taken; another maker, a missing product number or letters find nothing.
  expect([found('1208:514'), found('1208:1'), found('7:514'), found('1208'), found('a:b')]).toEqual([
    receipts,
    scanner,
    null,
    null,
    null,
  ]);
});
