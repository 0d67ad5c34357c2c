/*
 * Runs the sales upload of a paired register against a fake back office and checks both ends: what
 * arrived there, and which tickets here still have no `sorvakSalePushedAt`. The tests sell or
 * receive tickets, make requests fail through `office.fail` or `office.fate`, and push through the
 * timers, the ticket events, a full run or `pushSale` itself. Where a test sets `_batchSupported`
 * itself, the probe is skipped, so the first request already carries sales and requests can be
 * counted from zero.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import type { Fault } from '../../../fakes/back_office/startBackOffice';
import { RealmService } from '../../data/RealmService';
import type { RegisterStore } from '../../data/store/RegisterStore';
import { expectConsole } from '../../testing/expectConsole';
import { pairedRegister } from '../../testing/pairedRegister';
import { sellVente } from '../../testing/sellVente';
import { writeSettings } from '../../testing/writeSettings';
import { receiveSale } from '../../tickets/copies/receiveSale';
import { TicketService } from '../../tickets/TicketService';
import { noterRestauration } from '../../tickets/tiroir/sessions';
import { cloudEvents } from '../client/cloudEvents';
import { persistBoSyncTierFromResponse } from '../client/deviceState';
import { getAuthHeaders } from '../client/deviceToken';
import { pushSale } from './pushSales';
import { SorvakSaleSyncService } from './SorvakSaleSyncService';
import { salesToPush } from './salesToPush';

const SINGLE = 'POST sales/push';
const BATCH = 'POST sales/push-batch';

expectConsole('[SorvakSaleSync]');

let running: Awaited<ReturnType<typeof pairedRegister>>;
// The service object outlives a test, and `??=` probes only while the value is undefined. Without
// the reset, one test's answer about batches would decide for the next.
beforeEach(async () => {
  running = await pairedRegister();
  writeSettings({ code_caisse: '3' });
  SorvakSaleSyncService._batchSupported = undefined;
});
afterEach(() => running.close());

const pushAll = (options = {}) => SorvakSaleSyncService.pushUnsentTicketsAfterManualSync(options);
/**
 * Sorted, because sales that go one by one travel up to six at once and may arrive in any order.
 */
const arrived = () => [...running.office.house.sales.keys()].sort();
const unsent = () =>
  Array.from(
    RealmService.getRealm().all('Ticket').where({ sorvakSalePushedAt: null }),
    ({ id }) => id,
  ).sort();
const sell = (...ids: string[]) => {
  for (const id of ids) sellVente({ id });
};
/** How many sales each request carried; the question whether batches are taken has none. */
const sizes = (name: string) =>
  running.office.heard
    .filter(({ request }) => request === name)
    .map(({ body }) => (body.items as object[] | undefined)?.length ?? 1)
    .filter(Boolean);

// Seven calls lead to two requests: the second call for 'a' replaces its timer, the empty id is
// dropped at once, 'gone' has no ticket, 'order' has the code 0 and so isn't a sale yet, and
// 'theirs' has a foreign code and number.
test('a sale goes out a moment after its last change, and only those of this register do', async () => {
  sell('a', 'b');
  sellVente({ id: 'theirs', codecaisse: 5, numero: '05-0001' });
  sellVente({ id: 'order', codecaisse: 0, termine: 0 });
  for (const id of ['a', 'b', 'theirs', 'order', 'a', 'gone', ''])
    SorvakSaleSyncService.schedulePushTicket(id);
  await vi.waitFor(() => expect(unsent()).toEqual(['order', 'theirs']), 4000);
  expect([arrived(), sizes(SINGLE)]).toEqual([
    ['a', 'b'],
    [1, 1],
  ]);
  expect(await pushAll()).toEqual({ sent: 0, total: 0, failed: 0 });
  expect(await pushAll({ includeAlreadyPushed: true })).toEqual({ sent: 2, total: 2, failed: 0 });
});

// Catches the SQL that `salesToPush` really runs and has SQLite explain it. Both columns must be
// narrowed in one index search: with `sorvakSalePushedAt` alone, the search would go through all
// foreign sales, since theirs is null as well.
test('nobody goes through years of other registers’ sales, which have no time of sending either', async () => {
  const { memory } = RealmService.getRealm() as RegisterStore;
  const rows = vi.spyOn(memory, 'rows');
  await salesToPush();
  const [sql, values] = rows.mock.lastCall!;
  rows.mockRestore();
  const plan = String(memory.rows(`EXPLAIN QUERY PLAN ${sql}`, values));
  expect(plan).toContain('sorvakSalePushedAt=? AND codecaisse=?');
});

// Both sales carry the code 1, so only the number can tell them apart: 01-0002 lies beyond the
// last number that this register gave under that code, and `formerNumeros` doesn't list it.
test('what was sold before the register got its code arrives, too', async () => {
  sellVente({ id: 'before', codecaisse: 1 });
  // Another register has that code now.
  sellVente({ id: 'theirs', codecaisse: 1, numero: '01-0002' });
  sell('since');
  expect(await pushAll()).toEqual({ sent: 2, total: 2, failed: 0 });
  expect([arrived(), unsent()]).toEqual([['before', 'since'], ['theirs']]);
});

test('a register without a number sends its own sales alone', async () => {
  writeSettings({ code_caisse: '' });
  sellVente({ id: 'own', codecaisse: 1, numero: '01-0001' });
  sellVente({ id: 'theirs', codecaisse: 5, numero: '05-0001' });
  await pushAll();
  expect(arrived()).toEqual(['own']);
});

test.each([
  ['alone', () => SorvakSaleSyncService.schedulePushTicket('a')],
  ['with others', pushAll],
])(
  'a sale that could not be sent %s goes along with the next one',
  async (_, send) => {
    // Keeps the full run on single requests, where the fault waits. Either way the loss sets
    // `hasMissed`, and the success of 'b' then starts a full run that takes 'a' along.
    SorvakSaleSyncService._batchSupported = false;
    running.office.fail(SINGLE, 'request lost');
    sell('a');
    void send();
    await vi.waitFor(() => expect(sizes(SINGLE)).toHaveLength(1), 4000);
    sell('b');
    SorvakSaleSyncService.schedulePushTicket('b');
    await vi.waitFor(() => expect(unsent()).toEqual([]), 6000);
  },
  12_000,
);

// The sales are made newest first, so only sorting by `dateCreation` can give the expected order.
// Progress is 0 at the start, then 50, 100 and 120 after the batches, and 120 once more when
// `pushAll` ends.
test('many sales go in batches, the oldest first', async () => {
  const ids = Array.from({ length: 120 }, (_, at) => `sale-${String(at).padStart(3, '0')}`);
  for (const id of ids.toReversed())
    sellVente({ id, dateCreation: new Date(ids.indexOf(id) * 1000) } as never);
  const onProgress = vi.fn();
  expect(await pushAll({ onProgress })).toEqual({ sent: 120, total: 120, failed: 0 });
  expect(sizes(BATCH)).toEqual([50, 50, 20]);
  expect([...running.office.house.sales.keys()]).toEqual(ids);
  expect(onProgress.mock.calls.map(([done]) => done)).toEqual([0, 50, 100, 120, 120]);
  expect(unsent()).toEqual([]);
});

// Only a refusal with 400, 413 or 422 makes a batch go again one by one. The other two faults
// count all three sales as failed and leave them unmarked. A fault strikes one request, so the
// second run gets through.
test.each<[string, string, Fault, number]>([
  ['nothing is taken for sent that a proxy answered', BATCH, 'HTML page', 0],
  ['nor what was lost on the way', BATCH, 'half taken', 0],
  ['a batch that is refused for one of its sales goes one by one', BATCH, { status: 422, says: {} }, 3],
])('%s', async (_, request, fault, sent) => {
  SorvakSaleSyncService._batchSupported = true;
  sell('a', 'b', 'c');
  running.office.fail(request, fault);
  expect(await pushAll()).toEqual({ sent, total: 3, failed: 3 - sent });
  await pushAll();
  expect([arrived(), unsent()]).toEqual([['a', 'b', 'c'], []]);
});

// 160 sales make batches of 50, 50, 50 and 10. With requests 0 and 2 lost, the answer in between
// resets the count, and 50 + 10 arrive. With 1 and 2 lost, the run stops before the last batch.
// One by one, the limit is 2 × 6 = 12 losses: six requests start, each of the first 11 losses
// starts another, and the twelfth starts none, which makes 17.
test.each([
  ['one batch without an answer keeps back no other', true, 160, [0, 2], { sent: 60, asked: 4 }],
  ['two in a row end the run', true, 160, [1, 2], { sent: 50, asked: 3 }],
  [
    'sales that go one by one end it after two rounds of six',
    false,
    40,
    [...Array(40).keys()],
    { sent: 0, asked: 17 },
  ],
])('%s', async (_, batches, count, lost, { sent, asked }) => {
  SorvakSaleSyncService._batchSupported = batches;
  for (let at = 0; at < count; at++) sell(`sale ${at}`);
  let requests = 0;
  running.office.fate = () => (lost.includes(requests++) ? 'request lost' : undefined);
  expect(await pushAll()).toEqual({ sent, total: count, failed: count - sent });
  expect(requests).toBe(asked);
});

// The 413 splits the batch, and the 422 then strikes one of the three single requests. Which sale
// that is doesn't matter, so only the number of unsent ones is checked.
test('a sale that is always refused keeps no other out', async () => {
  SorvakSaleSyncService._batchSupported = true;
  sell('a', 'b', 'c');
  running.office.fail(BATCH, { status: 413, says: {} });
  running.office.fail(SINGLE, { status: 422, says: {} });
  expect(await pushAll()).toEqual({ sent: 2, total: 3, failed: 1 });
  expect(unsent()).toHaveLength(1);
});

// The 404 answers the empty probe, so the run never tries a batch with sales in it.
test('without batches sales go one by one', async () => {
  running.office.fail(BATCH, { status: 404, says: {} });
  sell('a', 'b', 'c', 'd', 'e', 'f', 'g', 'h');
  expect(await pushAll()).toEqual({ sent: 8, total: 8, failed: 0 });
  expect([sizes(BATCH), sizes(SINGLE).length, unsent()]).toEqual([[], 8, []]);
});

test('a sale that is cancelled on its way goes again, and the last word arrives last', async () => {
  sell('a');
  let requests = 0;
  // Cancels the sale while its first request is under way, and starts a second push. That one must
  // not be awaited here: it waits for the first to end, which in turn waits for this function. The
  // 100 ms give it time to overtake if turns weren't kept.
  running.office.fate = async (request): Promise<undefined> => {
    if (request !== SINGLE || requests++ > 0) return;
    await TicketService.cancelTicket('a', 'erreur');
    void pushSale('a', await getAuthHeaders());
    await new Promise((resolve) => setTimeout(resolve, 100));
  };
  await pushSale('a', await getAuthHeaders());
  // `markAsPushed` compares what was sent with the ticket as it is now, finds it cancelled and
  // leaves it unmarked. The second push then sends the cancelled state.
  expect(unsent()).toEqual(['a']);
  await vi.waitFor(() => expect(unsent()).toEqual([]));
  expect(running.office.house.sales.get('a')).toMatchObject({ data: { ticket: [{ annule: true }] } });
});

test('what another register corrects of a sale goes out, too', async () => {
  sell('a');
  await pushAll();
  const realm = RealmService.getRealm();
  const { numero } = realm.find('Ticket', 'a')!;
  const corrected = { id: 'a', numero, termine: 1 };
  const paiement = { id: 'p', montant: 5, modePaiementId: 'especes' };
  for (const [change, cancellations, expected] of [
    [{ paiements: [paiement] }, 0, { paiementticket: [{ id: 'p' }] }],
    [{ annule: true }, 1, { ticket: [{ annule: true }] }],
  ] as const) {
    // A run without options picks only tickets whose `sorvakSalePushedAt` is null, so `sent: 1`
    // also shows that receiving a correction makes a sale that was already sent due again.
    realm.write(() => receiveSale(realm, { ...corrected, ...change } as never, { cancellations }));
    expect(await pushAll()).toMatchObject({ sent: 1 });
    expect(running.office.house.sales.get('a')).toMatchObject({ data: expected });
  }
});

test('what a register that is gone hadn’t sent goes out at the one that gets its number, and at no other', async () => {
  const realm = RealmService.getRealm();
  // This register began with a backup of register 2, which goes on.
  realm.write(() => {
    realm.create('SessionCaisse', { id: 'theirs', statut: 'ouverte', dateOuverture: new Date(0) });
    noterRestauration(realm, 2);
  });
  const bring = (numero: string, more = {}) => {
    const [codeCaisse, dateCreation] = [Number(numero.slice(0, 2)), new Date(1000).toISOString()];
    const sale = { id: numero, numero, codeCaisse, termine: 1, dateCreation, lignes: [], paiements: [] };
    realm.write(() => receiveSale(realm, { ...sale, ...more } as never, {}));
  };
  bring('02-0040', { sessionCaisseId: 'theirs' });
  bring('03-0007');
  bring('05-0001');
  // Nothing is pushed by hand up to here: the service's listeners on `ticketEvents` send what was
  // received, after their pause.
  await vi.waitFor(() => expect(arrived()).toContain('03-0007'), 4000);
  expect(arrived()).toEqual(['03-0007']);
  // With the code 2, the sale 02-0040 matches by its code alone. 05-0001 still belongs to neither.
  writeSettings({ code_caisse: '2' });
  await pushAll();
  expect(arrived()).toEqual(['02-0040', '03-0007']);
});

test('as long as a wipe is pending no sale is taken, and the register looks for the wipe', async () => {
  const heard = vi.fn();
  const stop = cloudEvents.on('wipePending', heard);
  SorvakSaleSyncService._batchSupported = true;
  for (let at = 0; at < 150; at++) sell(`sale ${at}`);
  let batches = 0;
  // The wipe is set while the second batch is asked, so the first 50 sales are taken.
  // `WipePendingError` ends the run at once: the batch isn't split, the third is never sent, and
  // 150 - 50 = 100 count as failed.
  running.office.fate = (request): undefined => {
    if (request === BATCH && batches++ === 1) running.office.house.wipes.sales++;
  };
  expect(await pushAll()).toEqual({ sent: 50, total: 150, failed: 100 });
  expect([batches, heard.mock.calls.length]).toEqual([2, 1]);
  stop();
});

test('at the tier "none" no sale leaves the register', async () => {
  await persistBoSyncTierFromResponse({ bo_sync_tier: 'none' });
  sell('a');
  // The tier is checked before the first progress call, so not even a 0 is reported.
  const onProgress = vi.fn();
  expect(await pushAll({ onProgress })).toEqual({ sent: 0, total: 0, failed: 0 });
  expect([onProgress.mock.calls, arrived()]).toEqual([[], []]);
});
