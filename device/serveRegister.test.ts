/*
 * Drives a real register over HTTP, WebSocket and raw TCP on the loopback address, with a new data
 * folder and a free port for each test. The setup opens the printed address once, as a browser
 * would, and keeps the cookie and the link key that come back. The tests then combine these as
 * they need: `get` and `write` send plain requests, `enter` goes through the greeting and the RPC
 * session to the device, and `closingCode` tells how a refused link ended.
 */
import { once } from 'node:events';
import { mkdirSync, writeFileSync } from 'node:fs';
import { request } from 'node:http';
import { connect } from 'node:net';
import { join } from 'node:path';
import { setTimeout as pause } from 'node:timers/promises';
import { newWebSocketRpcSession } from 'capnweb';
import { afterEach, beforeEach, describe, expect, test, vi } from 'vitest';
import { WebSocket } from 'ws';
import type { CustomerScreenParams } from '../src/platform/CustomerDisplay';
import {
  DATABASE_PATH,
  GUEST_LINK_PATH,
  LINK_PATH,
  PASS_HEADER,
  TAKEN_OVER,
  UNKNOWN_PAGE,
  VISUALS_FOLDER,
  VISUALS_PATH,
} from '../src/platform/link/addresses';
import type { DeviceDoor } from '../src/platform/link/DeviceApi';
import { greetDevice } from '../src/platform/link/greetDevice';
import { serveRegister } from './serveRegister';
import { temporaryFolder } from './testing/temporaryFolder';

type Headers = Record<string, string>;

let register: Awaited<ReturnType<typeof serveRegister>>;
let host: string;
let cookie: string;
/** What the page of the printed address keeps. */
let linkKey: string;
let dataFolder: string;

// Port 0 lets the system choose a free port, so the real one is known only from the address that
// the register gives back.
beforeEach(async () => {
  dataFolder = temporaryFolder();
  register = await serveRegister({
    dataFolder,
    address: '127.0.0.1',
    port: 0,
    network: '127.0.0.1',
    page: () => (_, response) => response.end('the page'),
  });
  host = new URL(register.address).host;
  const welcome = await get(register.address.slice(`http://${host}`.length));
  // A browser sends back only the name and value, so the attributes after the first semicolon are
  // dropped.
  cookie = String(welcome.headers['set-cookie']).split(';')[0]!;
  linkKey = /'linkKey', '([\w-]{32})'/.exec(welcome.text)![1]!;
});
afterEach(() => register.stop());

/**
 * The given headers are spread after Host, so a test can replace it and pose as a caller that used
 * another name for the machine.
 */
async function get(path: string, headers: Headers = {}, method = 'GET', body = '') {
  const [address, port] = host.split(':');
  const asked = request({ host: address, port, path, method, headers: { Host: host, ...headers } }).end(body);
  const [answer] = await once(asked, 'response');
  let text = '';
  for await (const slice of answer) text += slice;
  return { status: answer.statusCode as number, headers: answer.headers as Headers, text };
}

describe('a request', () => {
  test.each<[string, () => Headers, number]>([
    ['with the cookie of the printed address', () => ({ Cookie: `other=1; ${cookie}` }), 200],
    ['of the page itself', () => ({ Cookie: cookie, Origin: `http://${host}` }), 200],
    ['without the cookie', () => ({}), 403],
    ['with a wrong cookie', () => ({ Cookie: `${cookie.split('=')[0]}=` }), 403],
    ['to another name of the same machine', () => ({ Cookie: cookie, Host: `localhost:${host}` }), 403],
    ['from another site', () => ({ Cookie: cookie, Origin: 'http://evil.example' }), 403],
    ['from another port', () => ({ Cookie: cookie, 'Sec-Fetch-Site': 'same-site' }), 403],
  ])('%s', async (_, headers, status) => {
    const answer = await get('/', headers());
    // Status and body are compared together, because a refusal must not carry the page along with
    // its 403.
    expect([answer.status, answer.text === 'the page']).toEqual([status, status === 200]);

    // The same headers must decide alike for a link. A refused upgrade gives an error instead of
    // `open`, which makes `once` reject and `opened` false.
    const link = new WebSocket(`ws://${host}${LINK_PATH}`, { headers: headers() });
    const opened = await once(link, 'open').then(
      () => true,
      () => false,
    );
    expect(opened).toBe(status === 200);
    link.terminate();
  });

  // Six odd first lines with three sets of headers make 18 requests, and the nonsense is the
  // nineteenth. They go over raw sockets because Node's HTTP client would refuse to send some of
  // them.
  test('of any kind leaves the device running', async () => {
    const [address, port] = host.split(':');
    const upgrade = `Host: ${host}\r\nCookie: ${cookie}\r\nConnection: Upgrade\r\nUpgrade: websocket`;
    const odd = ['GET //', 'GET ///?key=%', 'GET http://[', 'OPTIONS *', 'CONNECT //', 'GET //x'];
    const requests = odd.flatMap((first) =>
      [`Host: ${host}`, `Host: ${host}\r\nCookie: ${cookie}`, upgrade].map(
        (headers) => `${first} HTTP/1.1\r\n${headers}\r\n\r\n`,
      ),
    );
    for (const text of [...requests, 'nonsense\r\n\r\n']) {
      const socket = connect(Number(port), address!).on('error', () => {});
      await once(socket, 'connect');
      await new Promise<void>((sent) => socket.write(text, () => sent()));
      // Gives the device a moment to begin with the request, so that the reset may hit it while it
      // answers.
      await pause(5);
      socket.resetAndDestroy();
    }
    // An exception that nobody caught would have ended the process, and this last request would
    // fail.
    expect((await get('/', { Cookie: cookie })).text).toBe('the page');
  });

  test('of a known browser keeps it known after it was closed', async () => {
    const answer = await get('/', { Cookie: cookie });
    // Eight digits of seconds are at least 10,000,000, or about 115 days. Without Max-Age the
    // cookie would go when the browser closes.
    expect(String(answer.headers['set-cookie'])).toMatch(/^quillora-\d+=[\w-]{32};.* Max-Age=\d{8};/);
  });

  test('with a wrong key gets no cookie', async () => {
    const answer = await get('/?key=');
    expect([answer.status, answer.headers['set-cookie']]).toEqual([403, undefined]);
  });
});

/**
 * A function, since `register` is another one in each test.
 */
const guestKey = () => new URL(register.guestAddress).searchParams.get('key')!;

/**
 * Serves only for links that the device first accepts and then closes. If the upgrade itself is
 * refused, `once` rejects with the error and there is no code.
 */
async function closingCode(path: string, headers: Headers = { Cookie: cookie }): Promise<number> {
  const link = new WebSocket(`ws://${host}${path}`, { headers });
  const [code] = await once(link, 'close');
  return code;
}

test('the cookie, which other programs of this machine may see, opens neither the register nor the sale', async () => {
  // Nor does the key of the one open the other, nor what the device itself said.
  const proofs = [cookie.split('=')[1]!, guestKey(), linkKey, ''];
  // Each proof gets a link of its own, as the device closes the link after a wrong one. The empty
  // string is falsy, so that round sends back the second word of the device's own message.
  for (const proof of proofs) {
    const link = new WebSocket(`ws://${host}${LINK_PATH}`, { headers: { Cookie: cookie } });
    await once(link, 'open');
    // Opens the greeting by hand, with 32 hexadecimal digits, where `enter` leaves this to
    // greetDevice.
    link.send('5e'.repeat(16));
    const [said] = await once(link, 'message');
    link.send(proof || String(said).split(' ')[1]!);
    expect((await once(link, 'close'))[0]).toBe(UNKNOWN_PAGE);
  }
  // Here the cookie is right and just the key in the address is wrong, so the link opens before it
  // is closed with a code.
  for (const key of ['', linkKey])
    expect(await closingCode(`${GUEST_LINK_PATH}?key=${key}`)).toBe(UNKNOWN_PAGE);
  expect((await get(`/?key=${guestKey()}`)).status).toBe(403);
});

test('nobody fills the memory of the device before it is known who speaks', async () => {
  for (const path of [LINK_PATH, `${GUEST_LINK_PATH}?key=${guestKey()}`]) {
    const link = new WebSocket(`ws://${host}${path}`, { headers: { Cookie: cookie } });
    await once(link, 'open');
    // With `fin: false` the message never ends. The device gets no whole message to judge and must
    // close the link by the bytes that have come so far.
    link.send('a'.repeat(20_000), { fin: false });
    await once(link, 'close');
  }
});

test('the window for the guest hears what the page shows, until that page goes', async () => {
  const guest = new URL(register.guestAddress);
  // This first request has no cookie and is let in by the guest key alone. The link below needs
  // both: the cookie for the upgrade and the key for the sale.
  const opened = await get(guest.pathname + guest.search);
  expect([opened.status, opened.text]).toEqual([200, 'the page']);
  const known = { Cookie: String(opened.headers['set-cookie']).split(';')[0]! };

  const { link, entered } = await enter(false);
  const { customerDisplay } = entered!.device;
  // No window is linked yet. The same question is answered with true once one has connected.
  expect(await customerDisplay.isSecondaryDisplayAvailable()).toBe(false);
  const sale = { total: 4.5 } as CustomerScreenParams;
  // Sent before the window exists, so the window must be given the latest content when it
  // connects, not just later changes.
  await customerDisplay.updateContent(sale);

  const window = new WebSocket(`ws://${host}${GUEST_LINK_PATH}${guest.search}`, { headers: known });
  const heard: unknown[] = [];
  window.on('message', (text) => heard.push(JSON.parse(String(text))));
  await vi.waitFor(() => expect(heard).toEqual([sale]));
  expect(await customerDisplay.isSecondaryDisplayAvailable()).toBe(true);
  await customerDisplay.updateContent({ ...sale, total: 9 });
  // The page goes without a goodbye. The window then hears null, so that the last sale doesn't
  // stay in front of the next guest.
  link.terminate();
  await vi.waitFor(() => expect(heard).toEqual([sale, { total: 9 }, null]));
});

test('guests are given pictures by the names of pictures, and no other file', async () => {
  // Two characters repeated 32 times give the 64 hexadecimal digits that serveVisual expects
  // before the ending.
  const name = `${'5e'.repeat(32)}.png`;
  const folder = join(dataFolder, 'documents', VISUALS_FOLDER);
  mkdirSync(folder, { recursive: true });
  // `other.png` really exists, so its 404 below comes from its name. The name made of `5f` is well
  // formed, but there is no such file.
  for (const file of [name, 'other.png']) writeFileSync(join(folder, file), 'picture');
  const answer = await get(VISUALS_PATH + name, { Cookie: cookie });
  expect([answer.text, answer.headers['content-type']]).toEqual(['picture', 'image/png']);
  for (const other of ['other.png', '../../secrets.json', '..%2f..%2fpage-key', `${'5f'.repeat(32)}.png`])
    expect((await get(VISUALS_PATH + other, { Cookie: cookie })).status).toBe(404);
  expect((await get(VISUALS_PATH + name)).status).toBe(403);
});

/**
 * Does what the page does: open the link, prove the key, then start the RPC session on the same
 * link. `entered` is null when another page has the register and `takeOver` is false.
 */
async function enter(takeOver: boolean) {
  const link = new WebSocket(`ws://${host}${LINK_PATH}`, { headers: { Cookie: cookie } });
  await greetDevice(link as unknown as globalThis.WebSocket, linkKey);
  const door = newWebSocketRpcSession(link as unknown as globalThis.WebSocket) as unknown as DeviceDoor;
  return { link, entered: await door.enter(takeOver) };
}

const write = (pass: string, sql: string, last: boolean) =>
  get(
    DATABASE_PATH,
    { Cookie: cookie, [PASS_HEADER]: pass },
    'POST',
    JSON.stringify({ first: true, statements: [sql], runs: [[0]], last }),
  );

// The second write of the first page has `last` false, so the takeover comes while its work is
// unfinished.
test('one page has the register; another may take over and finds nothing of the first', async () => {
  const first = await enter(false);
  const { device, pass } = first.entered!;
  const port = await (await device.tcp.listen(0)).port();
  expect((await write(pass, 'CREATE TABLE sale (id)', true)).status).toBe(200);
  expect((await write(pass, 'INSERT INTO sale VALUES (1)', false)).status).toBe(200);

  expect((await enter(false)).entered).toBeNull();
  // Listens before the takeover, since the close may arrive while `enter` is still waiting and
  // would then be missed.
  const leaving = once(first.link, 'close');
  const second = await enter(true);

  expect((await leaving)[0]).toBe(TAKEN_OVER);
  // The old pass gets 409, although the cookie that both pages share is still good.
  expect((await write(pass, 'INSERT INTO sale VALUES (2)', true)).status).toBe(409);
  expect((await write(second.entered!.pass, 'INSERT INTO sale VALUES (3)', true)).status).toBe(200);
  // Listening on the same port succeeds only if the listener of the first page has been closed.
  expect(await (await second.entered!.device.tcp.listen(port)).port()).toBe(port);
  const file = await get(DATABASE_PATH, { Cookie: cookie, [PASS_HEADER]: second.entered!.pass });
  expect(file.text.startsWith('SQLite format 3')).toBe(true);
  // The browser would keep a copy beside the register's own file.
  expect(file.headers['cache-control']).toBe('no-store');
});

test('a page that vanished leaves its place and its ports', async () => {
  const { link, entered } = await enter(false);
  const port = await (await entered!.device.tcp.listen(0)).port();
  const outside = connect(port, '127.0.0.1');
  await once(outside, 'connect');
  link.terminate();

  // `takeOver` is false, so `entered` would be null if the vanished page still held its place.
  const next = await enter(false);
  expect(await (await next.entered!.device.tcp.listen(port)).port()).toBe(port);
  // The connection may have closed already, and waiting for an event that has passed would never
  // end.
  if (!outside.closed) await once(outside, 'close');
});

test("the device's own port is no target", async () => {
  const { entered } = await enter(false);
  const port = Number(host.split(':')[1]);
  // `connect` itself gives back a socket; the refusal comes from `opened`. The name `localhost`
  // shows that the port is recognised under another name than the one it is served on.
  const socket = await entered!.device.tcp.connect('localhost', port);
  await expect(socket.opened()).rejects.toThrow('no target');
  const call = await entered!.device.http.open();
  await expect(call.send({ url: `http://localhost:${port}` }, null)).rejects.toThrow('no target');
});
