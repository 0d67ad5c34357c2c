/*
 * Tests how MultiCaisseCatchup answers HELLO_SINCE and moves its cursors when tickets come in. A
 * fake register serves its sales from an array, and a fake line records the frames, refuses those
 * that are too large and can break at a chosen frame. The frames are then shortened to numbers for
 * comparison. Cursors are saved through the platform, which is why a device is created before each
 * test and a second register in the same test can read what the first one saved.
 */
import { afterEach, beforeEach, expect, test } from 'vitest';
import { createDevice, type Device } from '../../../device/createDevice';
import { temporaryFolder } from '../../../device/testing/temporaryFolder';
import { providePlatform } from '../../platform/platform';
import { expectConsole } from '../../testing/expectConsole';
import type { MeshFrame } from '../transport/MeshFrame';
import { encodeFrame, MAX_FRAME_BYTES } from '../transport/MultiCaisseFrameCodec';
import { MultiCaisseCatchup } from './MultiCaisseCatchup';

type Sale = { readonly numero: string; readonly text?: string };

let device: Device;

beforeEach(async () => {
  device = await createDevice({ dataFolder: temporaryFolder(), peripherals: {} });
  providePlatform(device.platform);
});
afterEach(() => device.stop());

/**
 * Both ends are included and the numbers aren't padded: sales('05', 1, 2) gives 05-1 and 05-2.
 */
const sales = (code: string, from: number, to: number): Sale[] =>
  Array.from({ length: to - from + 1 }, (_, at) => ({ numero: `${code}-${from + at}` }));
const sequence = ({ numero }: Sale) => Number(numero.split('-')[1]);

/** A register whose sales are a list. */
function register(
  code: string | null,
  held: Sale[],
  last = Math.max(0, ...held.map(sequence)),
  orders: Sale[] = [{ numero: '00-0001' }],
) {
  const stored: unknown[] = [];
  let isOpen = true;
  const catchup = new MultiCaisseCatchup({
    getCodeCaisse: () => code,
    getLastSequence: () => last,
    // Codes and sequences are compared as numbers, so 05 belongs to register 5 and 05-10000 comes
    // above 05-9999; `above` itself is left out.
    listSales: (of, above) =>
      held
        .filter((sale) => Number(sale.numero.split('-')[0]) === of && sequence(sale) > above)
        .map(({ numero }) => numero),
    readTicket: (id) => held.find(({ numero }) => numero === id) ?? null,
    getOpenTicketsSnapshot: () => orders,
    getPrintersSnapshot: () => [{ id: 'kitchen' }],
    getDeletedPrinters: () => ({}),
    listCorrectedSales: () => [],
    getEndedOrders: () => [],
    applyIncomingTickets: async (tickets) => isOpen && stored.push(...tickets) > 0,
    applyIncomingPrinters: () => {},
    publishLocalPrinters: () => {},
  });
  return { catchup, stored, shut: () => (isOpen = false) };
}

/** What the register answers to one that knows these sales; the line may break at a frame. */
async function answers(
  { catchup }: ReturnType<typeof register>,
  hello: object,
  breaksAt = Number.POSITIVE_INFINITY,
) {
  const frames: MeshFrame[] = [];
  const line = {
    connected: true,
    // A break lasts, whereas a frame that is too large is refused with `connected` still true: by
    // that difference the catch-up splits a lot or gives up.
    send(frame: MeshFrame) {
      if (frames.length >= breaksAt) line.connected = false;
      if (!line.connected || JSON.stringify(frame).length > MAX_FRAME_BYTES) return false;
      encodeFrame(frame);
      return frames.push(frame) > 0;
    },
    sent: async () => line.connected,
  };
  await catchup.handleHelloSince({ type: 'HELLO_SINCE', ...hello }, line);
  return frames;
}
/**
 * Several tickets in one frame become count, first and last number. An empty lot becomes
 * ['TICKETS'], and PRINTERS, which has neither tickets nor data, gets one undefined.
 */
const told = (frames: readonly MeshFrame[]) =>
  frames.map(({ type, tickets, data }) => {
    const numbers = ((tickets as Sale[]) ?? [data]).map((ticket) => ticket?.numero);
    return type === 'TICKETS' && numbers.length > 1
      ? [numbers.length, numbers[0], numbers.at(-1)]
      : [type, ...numbers];
  });

const REST = [
  ['OPEN_TICKETS', '00-0001'],
  ['PRINTERS', undefined],
];

test('brings in lots what another register lacks, which remembers how far it came', async () => {
  // The cursor 05-9640 is excluded, which leaves 422 sales up to 05-10062: two lots of 200 and one
  // of 22.
  const five = register('5', sales('05', 9600, 10_062));
  const frames = await answers(five, { curseurs: { '05': '05-9640', '03': '03-7' } });
  expect(told(frames)).toEqual([
    [200, '05-9641', '05-9840'],
    [200, '05-9841', '05-10040'],
    [22, '05-10041', '05-10062'],
    ...REST,
  ]);

  const other = register('3', []);
  for (const frame of frames.slice(0, 3)) expect(await other.catchup.handleTickets(frame)).toBe(true);
  expect(other.stored).toHaveLength(422);
  // A new instance has no cursors until init() reads the ones that `other` saved.
  const again = register('3', []);
  await again.catchup.init();
  expect(again.catchup.helloSince()).toMatchObject({
    curseurs: { '05': '05-10062' },
    dernierNumero: '03-0000',
  });
});

test('a cursor never moves back, nor by an order or past what was not stored', async () => {
  const { catchup, shut } = register('3', []);
  const cursors = () => catchup.helloSince().curseurs;
  // 02-5 comes after 02-7 in the same lot and 02-6 in a later one: neither moves the cursor.
  await catchup.handleTickets({ type: 'TICKETS', tickets: [...sales('02', 7, 7), ...sales('02', 5, 5)] });
  await catchup.handleTickets({
    type: 'TICKETS',
    tickets: [...sales('02', 6, 6), ...sales('00', 9, 9), null, {}],
  });
  expect(cursors()).toEqual({ '02': '02-7' });
  shut();
  expect(await catchup.handleTickets({ type: 'TICKETS', tickets: sales('02', 8, 8) })).toBe(false);
  expect(cursors()).toEqual({ '02': '02-7' });
});

test('after a broken line nothing more is sent, and only what fits into no frame is left out', async () => {
  const warn = expectConsole('Ticket 05-2 trop volumineux', 'Trame TICKETS non envoyee');
  const held = sales('05', 1, 600);
  expect(told(await answers(register('5', held), {}, 1))).toEqual([[200, '05-1', '05-200']]);

  const large = (numero: string, size: number) => ({ numero, text: 'x'.repeat(size) });
  // All three don't fit together, so they go as 1 and 2, then 3; the first half splits again, and
  // 05-2 fails even alone.
  const three = [large('05-1', 5_000_000), large('05-2', 9_000_000), large('05-3', 5_000_000)];
  expect(told(await answers(register('5', three), {}))).toEqual([
    ['TICKETS', '05-1'],
    ['TICKETS', '05-3'],
    ...REST,
  ]);
  expect(warn.at(-1)).toContain('05-2 trop volumineux');

  const orders = [large('00-1', 5_000_000), large('00-2', 5_000_000)];
  expect(told(await answers(register('5', [], 0, orders), {}))).toEqual([
    ['TICKETS'],
    ['OPEN_TICKETS', '00-1'],
    ['OPEN_TICKETS', '00-2'],
    ['PRINTERS', undefined],
  ]);
});

// In the first case the cursor 9 is above the last number 2, so it counts as 0 and all is sent. In
// the second the last number is 9 too, so nothing lies above it. In the third, 03-0007 brings the
// later sales of register 3 as events.
test.each<[string, Sale[], number | undefined, object, unknown[]]>([
  [
    'before its own was restored',
    sales('05', 1, 2),
    2,
    { curseurs: { '05': '05-9' } },
    [[2, '05-1', '05-2']],
  ],
  ['whose latest sales were deleted', sales('05', 1, 2), 9, { curseurs: { '05': '05-9' } }, [['TICKETS']]],
  [
    'that was restored itself',
    [...sales('05', 1, 1), ...sales('03', 7, 9)],
    undefined,
    { curseurs: { '05': '05-1' }, dernierNumero: '03-0007' },
    [['TICKETS'], ['EVENT', '03-8'], ['EVENT', '03-9']],
  ],
])('answers a register %s', async (_, held, last, hello, expected) => {
  expect(told(await answers(register('5', held, last), hello))).toEqual([...expected, ...REST]);
});

test('a register without a number of its own still shares its orders', async () => {
  expect(told(await answers(register(null, sales('05', 1, 2)), {}))).toEqual([['TICKETS'], ...REST]);
});
