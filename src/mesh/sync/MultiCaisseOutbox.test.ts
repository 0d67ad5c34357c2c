/*
 * Tests that the outbox keeps unsent events in order over a restart, drops those that say nothing
 * new, and reports what it can't read or write. A restart is played by a second outbox on the same
 * device, whose storage it reads in init(). Reports of both kinds land in one array, and the keys
 * left in storage show which deletions have run.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { createDevice, type Device } from '../../../device/createDevice';
import { temporaryFolder } from '../../../device/testing/temporaryFolder';
import { providePlatform } from '../../platform/platform';
import { expectConsole } from '../../testing/expectConsole';
import type { SentFrame } from '../transport/MeshFrame';
import { MultiCaisseOutbox } from './MultiCaisseOutbox';

const ITEM = '@quillora_multicaisse_outbox_v2_item_';
/**
 * The timestamp 1 lies far more than a week back, so a frame with `termine: 1` and no correction
 * is dropped as outdated.
 */
const event = (id: string, eventType: SentFrame['eventType'] = 'TICKET_UPDATED', more = {}): SentFrame => ({
  type: 'EVENT',
  eventType,
  data: { id, ...more },
  timestamp: 1,
});

let device: Device;
let reports: unknown[];

beforeEach(async () => {
  device = await createDevice({ dataFolder: temporaryFolder(), peripherals: {} });
  providePlatform(device.platform);
  reports = [];
});
afterEach(() => device.stop());

async function open(): Promise<MultiCaisseOutbox> {
  const outbox = new MultiCaisseOutbox({
    onOverflow: (count) => reports.push(count),
    onPersistenceFailure: (raison) => reports.push(raison),
  });
  await outbox.init();
  return outbox;
}

/**
 * Empties the queue: push returns the new length, so each frame counts as sent.
 */
async function idsLeft(outbox: MultiCaisseOutbox): Promise<unknown[]> {
  const ids: unknown[] = [];
  await outbox.flush(({ data }) => ids.push((data as { id: string }).id) > 0);
  return ids;
}
const storedKeys = async () =>
  (await device.platform.keyValue.keys(ITEM)).map((key) => key.slice(ITEM.length));

test('what was not sent is sent later, in its order, also after a restart', async () => {
  const outbox = await open();
  await Promise.all(['a', 'b', 'c', 'd', 'e'].map((id) => outbox.enqueue(event(id))));
  const sent: SentFrame[] = [];
  await outbox.flush((frame) => sent.length < 2 && sent.push(frame) > 0);
  expect(sent).toEqual([event('a'), event('b')]);
  // Waits for the deletion of 0 and 1 as well, since writes and deletions share one queue; f gets
  // number 5.
  await outbox.enqueue(event('f'));

  const next = await open();
  expect(await storedKeys()).toEqual(['2', '3', '4', '5']);
  await next.enqueue(event('g'));
  expect(await idsLeft(next)).toEqual(['c', 'd', 'e', 'f', 'g']);
  await next.enqueue(event('h'));
  expect(await storedKeys()).toEqual(['7']);
});

test('at the start only what the last copy of a ticket does not say is kept', async () => {
  const outbox = await open();
  // Seen from the end, the last copy of a makes its two earlier events needless. The cancellation
  // of b is no whole copy, so the copy before it stays.
  for (const frame of [
    event('a', 'TICKET_CREATED'),
    event('b'),
    event('a', 'TICKET_CANCELLED'),
    event('a', 'TICKET_UPDATED', { last: true }),
    event('b', 'TICKET_CANCELLED'),
  ])
    await outbox.enqueue(frame);
  const sent: unknown[] = [];
  await (await open()).flush(({ eventType, data }) => sent.push([eventType, data]) > 0);
  expect(sent).toEqual([
    ['TICKET_UPDATED', { id: 'b' }],
    ['TICKET_UPDATED', { id: 'a', last: true }],
    ['TICKET_CANCELLED', { id: 'b' }],
  ]);
  // The deletions may still be running when flush() resolves.
  await vi.waitFor(async () => expect(await storedKeys()).toEqual([]));
});

test('takes over the former form, and says what it could not read', async () => {
  const error = expectConsole('Entree hors-ligne illisible ecartee');
  await device.platform.keyValue.setMany({
    [`${ITEM}4`]: JSON.stringify(event('a')),
    [`${ITEM}7`]: '{"type":',
    '@quillora_multicaisse_outbox_v1': JSON.stringify([event('b'), event('c')]),
  });
  // Item 7 can't be read but still counts for the numbering, so b and c get 8 and 9.
  expect(await idsLeft(await open())).toEqual(['a', 'b', 'c']);
  expect(reports).toEqual(['lecture']);
  expect(error).toHaveLength(1);
  await vi.waitFor(async () => expect(await storedKeys()).toEqual(['7']));
  expect(await device.platform.keyValue.get('@quillora_multicaisse_outbox_v1')).toBeNull();

  const unopened = new MultiCaisseOutbox();
  await unopened.vider();
  expect(await storedKeys()).toEqual([]);
});

test('warns at 500 events of which others need to hear, then at every hundredth', async () => {
  expectConsole("evenement(s) en attente d'envoi");
  const outbox = await open();
  // Long ago. Whoever comes back asks for such a sale, but not for what was corrected on one.
  const sold = { termine: 1 };
  const former = [
    event('cancelled', 'TICKET_UPDATED', { ...sold, suivi: { cancellations: 1 } }),
    ...Array.from({ length: 50 }, (_, at) => [event(`${at}`, 'TICKET_CREATED', sold), event('order')]).flat(),
  ];
  // The 500th event sets off a clean-up that drops 50 old sales and 49 copies of the order, which
  // leaves 401. The queue reaches 500 again at count 598, and 600 at 698.
  for (let count = 0; count < 701; count++) {
    const stored = outbox.enqueue(former[count] ?? event(String(count)));
    // The size is checked after the write, so from here on the loop waits to have that check made
    // at every size.
    if (count >= 498) await stored;
  }
  expect(reports).toEqual([500, 600]);
  expect((await idsLeft(outbox)).slice(0, 3)).toEqual(['cancelled', 'order', '101']);
});

test('an event that the disk refuses is still sent', async () => {
  expectConsole('disk full');
  vi.spyOn(device.platform.keyValue, 'set').mockRejectedValue(new Error('disk full'));
  const outbox = await open();
  await outbox.enqueue(event('a'));
  expect(reports).toEqual(['ecriture']);
  expect(await idsLeft(outbox)).toEqual(['a']);
});
