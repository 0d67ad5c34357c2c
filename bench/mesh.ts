/*
 * Times three parts of the exchange between registers, each on a fresh register: sending all
 * sales, storing some of the sent lots elsewhere, and comparing weeks of sales. Plain objects take
 * the place of the network line; they encode each frame for its cost and keep or count what comes.
 * The lots caught in the first part are the input of the second. Each register is closed before
 * the next one is made, because they share the one `RealmService`.
 */
import { join } from 'node:path';
import { setTimeout } from 'node:timers/promises';
import Database from 'better-sqlite3';
import { RealmService } from '../src/data/RealmService';
import { comparedDays } from '../src/mesh/sync/heldSales';
import { IncomingChanges } from '../src/mesh/sync/IncomingChanges';
import { listSales } from '../src/mesh/sync/listSales';
import { MultiCaisseCatchup } from '../src/mesh/sync/MultiCaisseCatchup';
import { SalesComparison } from '../src/mesh/sync/SalesComparison';
import { readTicketRecord } from '../src/mesh/sync/snapshots';
import type { MeshFrame } from '../src/mesh/transport/MeshFrame';
import { encodeFrame } from '../src/mesh/transport/MultiCaisseFrameCodec';
import { freshRegister } from '../src/testing/freshRegister';
import { fillDatabase } from './fillDatabase';
import { reportTimes } from './reportTimes';

/** How long it takes to bring a register up to date that was away, and what a tap waits for it on either side. */
const TICKETS = 30_000;
const LOTS_STORED = 20;
/** All of the last sixty days: ten times as many as a busy register has. */
const COMPARED = 200_000;

const register = await freshRegister();
// The register lets go of the file while a second connection fills it, and opens it again
// afterwards.
RealmService.close();
const file = new Database(join(register.folder, 'register.db'));
fillDatabase(file, TICKETS);
// 7 becomes '01-0007' and 30000 becomes '01-30000': four digits are the least, not the most.
file.exec(`UPDATE "Ticket" SET "numero" = printf('01-%04d', "numero")`);
file.close();
await RealmService.init();

const lots: MeshFrame[] = [];
const catchup = new MultiCaisseCatchup({
  getCodeCaisse: () => 1,
  getLastSequence: () => TICKETS,
  listSales: (code, above) => listSales(code, above, TICKETS),
  readTicket: readTicketRecord,
  getOpenTicketsSnapshot: () => [],
  getPrintersSnapshot: () => [],
  getDeletedPrinters: () => ({}),
  listCorrectedSales: () => [],
  getEndedOrders: () => [],
  applyIncomingTickets: async () => true,
  applyIncomingPrinters: () => {},
  publishLocalPrinters: () => {},
});
const line = {
  connected: true,
  sent: async () => true,
  send(frame: MeshFrame) {
    encodeFrame(frame);
    if (frame.type === 'TICKETS') lots.push(frame);
    return true;
  },
};

/** What taps wait until this is done. */
async function tapUntil(isDone: () => boolean): Promise<number[]> {
  const waits: number[] = [];
  while (!isDone()) {
    // A timer of 0 ms is due almost at once; what it takes beyond that is other work holding the
    // event loop.
    const before = performance.now();
    await setTimeout(0);
    waits.push((performance.now() - before) / 1000);
  }
  return waits;
}

let isSending = true;
/**
 * Without cursors the other side knows no sale, so all of them have to be sent, as the count below
 * checks.
 */
const sending = catchup.handleHelloSince({ type: 'HELLO_SINCE', curseurs: {} }, line).then(() => {
  isSending = false;
});
const waits = await tapUntil(() => !isSending);
await sending;
const told = lots.reduce((sum, { tickets }) => sum + (tickets as unknown[]).length, 0);
if (told !== TICKETS) throw new Error(`${told} of ${TICKETS} sales were sent`);
reportTimes('a tap while 30,000 sales are sent (aim: 50 ms)', waits);
await register.close();

const other = await freshRegister();
const incoming = new IncomingChanges({ getDeviceId: () => 'B', getCodeCaisse: () => 2 });
const times: number[] = [];
for (const { tickets } of lots.slice(0, LOTS_STORED)) {
  const start = performance.now();
  await incoming.applyTickets(tickets as unknown[]);
  times.push((performance.now() - start) / 1000);
}
const stored = RealmService.getReadable().all('Ticket').count();
// Holds only if the lots taken were full: 20 times 200 makes 4,000.
if (stored !== LOTS_STORED * 200) throw new Error(`${stored} sales were stored`);
reportTimes('a lot of 200 sales is stored (aim: 0.2 s)', times);
await other.close();

const full = await freshRegister();
const days = comparedDays();
RealmService.close();
const today = new Date().setHours(0, 0, 0, 0);
const large = new Database(join(full.folder, 'register.db'));
fillDatabase(large, COMPARED);
// Those of a day lie together in the file, as they were made; half of them within four hours.
const dayOfSale = `58 - "_n" * 59 / ${COMPARED + 1}`;
// SQLite drops the remainder when it divides whole numbers: `_n` 1 gives 58 - 0, the oldest day,
// and `_n` 200,000 gives 58 - 58, today. That makes 59 days of some 3,390 sales.
large.exec(`UPDATE "Ticket" SET "dateComptable" = ${today} - (${dayOfSale}) * 86400000`);
// Even numbers land at 10 or 12 o'clock, odd ones spread further: `_n` 9 gives 10 + 9 + 1 = 20,
// and `_n` 51 gives 10 + 12 + 3 = 25, which is one in the morning after its accounting day.
large.exec(
  `UPDATE "Ticket" SET "dateCreation" = "dateComptable" + (10 + "_n" % 2 * "_n" % 13 + "_n" % 4) * 3600000`,
);
large.close();
await RealmService.init();
let [names, missing, isComplete] = [0, 0, false];
/**
 * `peer` is declared only below, so `getPeers` must not be called before that.
 */
const comparison = new SalesComparison({
  getPeers: () => [peer],
  isConnecting: () => false,
  readTicket: readTicketRecord,
  isOfSameWipe: () => true,
});
const peer = {
  connected: true,
  sent: async () => true,
  send(frame: MeshFrame) {
    encodeFrame(frame);
    if (frame.type === 'EVENT') missing++;
    const { ventes = {}, complet } = (frame.comparaison ?? {}) as {
      ventes?: Record<string, string[]>;
      complet?: true;
    };
    names += Object.values(ventes).flat().length;
    isComplete ||= complet === true;
    return true;
  },
};
const say = (comparaison: object) => comparison.receive({ type: 'TICKETS', tickets: [], comparaison }, peer);
// Sums of zero differ from those of the days with sales here, so the names of all sales have to go
// out. The wait ends at exactly 200,000 names, so none may be named twice.
say({ sommes: Object.fromEntries(days.map((day) => [day, [0, 0]])) });
reportTimes('a tap while 200,000 sales are compared (aim: 20 ms)', await tapUntil(() => names === COMPARED));
// An empty list says that the peer has nothing of this day. Its sales then come as EVENT frames,
// and the wait ends when a frame says `complet`.
say({ ventes: { [days.at(-3)!]: [] }, fin: true });
reportTimes('a tap while a day that lacks there is sent (aim: 20 ms)', await tapUntil(() => isComplete));
// A day has about 200,000 / 59 = 3,390 sales, just above the 3,333 asked for here.
if (missing < COMPARED / 60) throw new Error(`${missing} sales were sent`);
await full.close();
