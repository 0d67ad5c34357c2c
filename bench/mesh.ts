import { join } from 'node:path';
import { setTimeout } from 'node:timers/promises';
import Database from 'better-sqlite3';
import { RealmService } from '../src/data/RealmService';
import { IncomingChanges } from '../src/mesh/sync/IncomingChanges';
import { listSales } from '../src/mesh/sync/listSales';
import { MultiCaisseCatchup } from '../src/mesh/sync/MultiCaisseCatchup';
import { readTicketRecord } from '../src/mesh/sync/snapshots';
import type { MeshFrame } from '../src/mesh/transport/MeshFrame';
import { encodeFrame } from '../src/mesh/transport/MultiCaisseFrameCodec';
import { freshRegister } from '../src/testing/freshRegister';
import { fillDatabase } from './fillDatabase';
import { reportTimes } from './reportTimes';

/** How long it takes to bring a register up to date that was away, and what a tap waits for it on either side. */
const TICKETS = 30_000;
const LOTS_STORED = 20;

const register = await freshRegister();
RealmService.close();
const file = new Database(join(register.folder, 'register.db'));
fillDatabase(file, TICKETS);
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

const waits: number[] = [];
let isSending = true;
const sending = catchup.handleHelloSince({ type: 'HELLO_SINCE', curseurs: {} }, line).then(() => {
  isSending = false;
});
while (isSending) {
  const before = performance.now();
  await setTimeout(0);
  waits.push((performance.now() - before) / 1000);
}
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
if (stored !== LOTS_STORED * 200) throw new Error(`${stored} sales were stored`);
reportTimes('a lot of 200 sales is stored (aim: 0.2 s)', times);
await other.close();
