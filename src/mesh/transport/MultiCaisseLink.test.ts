/*
 * Tests a link over real sockets, with the other side played by a plain socket that speaks in
 * frames. `dialled()` lets the link call out and `accepted()` lets it be called; both return once
 * the connection stands but before anybody is authenticated, so that each test says the next word
 * itself. What the link hands on and the states it reports go into one list, `heard`, which shows
 * their order among each other. Links, servers and sockets are noted as they are made and closed
 * after each test, which frees the port for the next.
 */
import { once } from 'node:events';
import { connect, createServer, type Socket } from 'node:net';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { createDevice, type Device } from '../../../device/createDevice';
import { temporaryFolder } from '../../../device/testing/temporaryFolder';
import { ownAddress } from '../../../fakes/ownNetwork';
import { providePlatform } from '../../platform/platform';
import { expectConsole } from '../../testing/expectConsole';
import type { MeshFrame } from './MeshFrame';
import { createFrameDecoder, encodeFrame } from './MultiCaisseFrameCodec';
import { type MeshIdentity, MultiCaisseLink } from './MultiCaisseLink';
import { MultiCaisseServer } from './MultiCaisseServer';

const SECOND = 1000;
const SECRET = 'a'.repeat(64);
const host = ownAddress();
const port = 8301;

let device: Device;
/**
 * Writable here: the link keeps this very object and reads it at each use, so a test can change
 * the register after the link was made.
 */
let identity: { -readonly [K in keyof MeshIdentity]: MeshIdentity[K] };
let heard: (MeshFrame | object)[];
let links: MultiCaisseLink[];
let ends: (() => void)[];

beforeEach(async () => {
  device = await createDevice({ dataFolder: temporaryFolder(), peripherals: {}, own: { network: host } });
  providePlatform(device.platform);
  identity = {
    deviceId: 'A',
    deviceName: 'Caisse 1',
    pairedBl: 'P1',
    deviseBase: 'CHF',
    secret: SECRET,
    codeCaisse: '1',
  };
  heard = [];
  links = [];
  ends = [];
});

afterEach(async () => {
  // First of all, so that a test that failed midway leaves no fake clock to the closing below.
  vi.useRealTimers();
  for (const link of links) link.close();
  for (const end of ends) end();
  await device.stop();
});

function makeLink(): MultiCaisseLink {
  const link = new MultiCaisseLink({
    ip: host,
    port,
    identity,
    onMessage: (frame) => heard.push(frame),
    onStateChange: (state) => heard.push(state),
    getWipeEpoch: () => 4,
  });
  links.push(link);
  return link;
}

const closed = (socket: Socket) => new Promise((resolve) => socket.once('close', resolve));

type Other = { readonly said: MeshFrame[]; readonly socket: Socket; say(...frames: object[]): void };

/** Another register, by its bytes alone. */
function otherSide(socket: Socket): Other {
  const said: MeshFrame[] = [];
  const decoder = createFrameDecoder({ onMessage: (frame) => said.push(frame as MeshFrame) });
  socket.on('data', (bytes) => decoder.push(bytes));
  // Node throws an 'error' event that nobody listens to, and a link that breaks off may well cause
  // one.
  socket.on('error', () => {});
  ends.push(() => socket.destroy());
  return {
    said,
    socket,
    // One write for all the frames, so that they can reach the link in a single piece.
    say: (...frames) => void socket.write(Buffer.concat(frames.map((frame) => encodeFrame(frame)))),
  };
}

/** Dials out to the other side. */
async function dialled(): Promise<{ link: MultiCaisseLink; other: Other }> {
  const server = createServer().listen(port, host);
  ends.push(() => server.close());
  await once(server, 'listening');
  const link = makeLink();
  link.dial();
  const [socket] = await once(server, 'connection');
  const other = otherSide(socket);
  // The link's AUTH has arrived: the first frame it may send.
  await vi.waitFor(() => expect(other.said).toHaveLength(1));
  return { link, other };
}

/** The other side dials in. */
async function accepted(): Promise<{ link: MultiCaisseLink; other: Other }> {
  const link = makeLink();
  const server = new MultiCaisseServer({ port, onSocketAccepted: (socket) => link.adopt(socket) });
  server.start();
  ends.push(() => server.stop());
  // The server may not listen yet. `once` rejects on the socket's error, and the next round dials
  // with a new socket.
  const socket = await vi.waitFor(async () => {
    const dialling = connect(port, host);
    await once(dialling, 'connect');
    return dialling;
  });
  const other = otherSide(socket);
  await vi.waitFor(() => expect(heard).toEqual([{ connected: true }]));
  return { link, other };
}

const AUTH = {
  type: 'AUTH',
  deviceId: 'B',
  deviceName: 'Caisse 2',
  businessLocationId: 'P1',
  deviseBase: 'CHF',
  secret: SECRET,
  codecaisse: '2',
};
const AUTH_OK = { type: 'AUTH_OK', deviceId: 'B', role: 'peer', bl: 'P1', deviseBase: 'CHF', secret: SECRET };
const HUB = { type: 'AUTH_OK', deviceId: 'H', role: 'hub', secret: SECRET };
const IN = { connected: true, authenticated: true };
const refused = (reason: string) => ({ connected: false, authenticated: false, rejected: true, reason });

test('before it is trusted, a caller hears nothing and is not listened to', async () => {
  const { link, other } = await accepted();
  // The first PING and EVENT come too early: no PONG goes out and nothing is handed on. The same
  // two after AUTH count, even in the same piece, because a link that knows its own device id
  // accepts without waiting for anything.
  other.say({ type: 'PING' }, { type: 'EVENT', data: 1 }, AUTH, { type: 'PING' }, { type: 'EVENT', data: 2 });
  await vi.waitFor(() => expect(heard.at(-1)).toEqual({ type: 'EVENT', data: 2 }));
  expect(heard).toEqual([{ connected: true }, IN, { type: 'EVENT', data: 2 }]);
  expect(link).toMatchObject({
    remoteDeviceId: 'B',
    remoteRole: 'peer',
    remoteCodeCaisse: '2',
    remoteIp: '127.0.0.1',
  });

  expect(link.send({ type: 'EVENT', data: 3 })).toBe(true);
  // AUTH_OK, one PONG for the two PINGs, and the EVENT sent here.
  await vi.waitFor(() => expect(other.said).toHaveLength(3));
  expect(other.said).toEqual([
    {
      type: 'AUTH_OK',
      deviceId: 'A',
      deviceName: 'Caisse 1',
      role: 'peer',
      bl: 'P1',
      deviseBase: 'CHF',
      codecaisse: '1',
      secret: SECRET,
      wipeEpoch: 4,
    },
    { type: 'PONG', wipeEpoch: 4 },
    { type: 'EVENT', data: 3, wipeEpoch: 4 },
  ]);
});

// The frame the caller sends, what is changed in the link's own identity, and the reason expected.
// Two sides that both name no place don't match.
test.each<[string, object, Partial<MeshIdentity>, string]>([
  ['a wrong secret', { ...AUTH, secret: `${SECRET.slice(1)}b` }, {}, 'secret'],
  ['no secret here', { ...AUTH, secret: '' }, { secret: '' }, 'secret'],
  ['another place', { ...AUTH, businessLocationId: 'P2' }, {}, 'bl'],
  ['no place on either side', { ...AUTH, businessLocationId: undefined }, { pairedBl: null }, 'bl'],
  ['another currency', { ...AUTH, deviseBase: 'EUR' }, {}, 'devise'],
])('a caller with %s is sent away without an answer', async (_, frame, own, reason) => {
  const { other } = await accepted();
  // The link is already connected here; the change still counts, as the identity is read when AUTH
  // arrives.
  Object.assign(identity, own);
  other.say(frame);
  await closed(other.socket);
  // A refusal is reported twice: first the plain end of the connection, then the reason. The
  // socket's own close event adds nothing, because the link has let go of it by then.
  expect(heard).toEqual([{ connected: true }, { connected: false }, refused(reason)]);
  expect(other.said).toEqual([]);
});

// Null for the reason means that the answer is accepted.
test.each<[string, object, string | null]>([
  ['a register', AUTH_OK, null],
  ['a register without a place', { ...AUTH_OK, bl: undefined }, 'bl'],
  ['a register with another secret', { ...AUTH_OK, secret: 'b'.repeat(64) }, 'secret'],
  ['a hub that names no place', { ...HUB, deviseBase: 'CHF' }, null],
  ['the hub of another place', { ...HUB, deviseBase: 'CHF', bl: 'P2' }, 'bl'],
  ['a hub that knows no register yet', { ...HUB, caissesEnregistrees: 0 }, null],
  ['a hub without a currency', HUB, 'devise'],
])('an answer by %s', async (_, frame, reason) => {
  const { link, other } = await dialled();
  expect(other.said).toEqual([
    { ...AUTH, deviceId: 'A', deviceName: 'Caisse 1', codecaisse: '1', wipeEpoch: 4 },
  ]);
  // Connected, but not authenticated: nothing except AUTH is written.
  expect(link.send({ type: 'PING' })).toBe(false);
  other.say(frame);
  await vi.waitFor(() => expect(heard.at(-1)).toEqual(reason === null ? IN : refused(reason)));
});

test('a stranger has ten seconds and short frames', async () => {
  expectConsole("Pas d'authentification", 'au-dela du maximum');
  // Only these two are replaced, which is enough for the ten seconds of the stranger's timer; the
  // sockets go on in real time.
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'] });
  const { other } = await accepted();
  vi.advanceTimersByTime(10 * SECOND);
  await closed(other.socket);
  vi.useRealTimers();

  // The length in the header is far above the 16,384 bytes a stranger has, so the link ends before
  // it has read the text.
  const greedy = connect(port, host);
  otherSide(greedy).say({ type: 'AUTH', deviceName: 'x'.repeat(70_000) });
  await closed(greedy);
  expect(heard).not.toContainEqual(IN);
});

test('a silent line is closed and dialled again, ever less often, until somebody closes it', async () => {
  const said = expectConsole('Liaison muette', 'Connexion impossible: no network');
  // Date belongs to it, since the silence is measured by the clock and not by counting ticks.
  vi.useFakeTimers({ toFake: ['setInterval', 'clearInterval', 'setTimeout', 'clearTimeout', 'Date'] });
  const { link, other } = await dialled();
  // The PONG shortens the silence allowed from 60 to 15 seconds.
  other.say(AUTH_OK, { type: 'PONG' });
  await vi.waitFor(() => expect(heard.at(-1)).toEqual(IN));

  // The machine slept: nobody was silent.
  vi.setSystemTime(Date.now() + 40 * SECOND);
  // This tick comes some 45 s after the one before, more than the 15 s that pass for sleep, so the
  // silence is counted anew from here.
  vi.advanceTimersByTime(5 * SECOND);
  expect(link.connected).toBe(true);
  // Three more ticks: at 5 and 10 s the silence is still short enough, at 15 s it isn't.
  vi.advanceTimersByTime(15 * SECOND);
  await vi.waitFor(() => expect(heard.at(-1)).toEqual({ connected: false }));
  expect(said).toContain(`[MultiCaisse] Liaison muette depuis 15 s, fermeture (B, ${host}, sortante)`);

  // A dial that throws leads straight to the next pause, and without a connection the count of
  // attempts isn't set back.
  const dial = vi.spyOn(device.platform.tcp, 'connect').mockImplementation(() => {
    throw new Error('no network');
  });
  // Doubled each time; the sixth would be 32 s and is cut to 30.
  for (const seconds of [1, 2, 4, 8, 16, 30, 30]) {
    dial.mockClear();
    vi.advanceTimersByTime(seconds * SECOND - 200);
    expect(dial).not.toHaveBeenCalled();
    vi.advanceTimersByTime(200);
    expect(dial).toHaveBeenCalledOnce();
  }
  link.close();
  vi.advanceTimersByTime(60 * SECOND);
  // The one call is from the last round of the loop: closing took away the timer that was waiting.
  expect(dial).toHaveBeenCalledOnce();
});
