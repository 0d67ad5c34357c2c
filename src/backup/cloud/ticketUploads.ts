import { RealmService } from '../../data/RealmService';
import { atLeast, atMost, both, isNot } from '../../data/store/conditions';
import { createQueue } from '../../platform/createQueue';
import { nextTurn } from '../../platform/time/nextTurn';
import {
  type ExportedTables,
  exportIncrementalTickets,
  type UnsentTickets,
  unsentTicketIds,
} from '../../records/exportRecords';
import type { CloudAnswer } from './cloudService';
import { uploadPart } from './uploads';

/** The first upload of a register that has sold for years holds all its sales. */
const AT_ONCE = 500;
/** So many are read, or noted, before the page has its turn: those of years lie scattered over the file. */
const IN_A_STEP = 25;

/** What changes without the cloud's copy having to follow. */
const UNIMPORTANT = ['sorvakSalePushedAt', 'compteurImpressionsTicket', 'compteurImpressionsNote'];

/** The first upload may take long, and each sale asks for another one: what that finds has been sent by then. */
const inTurn = createQueue();

type SentTickets = Extract<UnsentTickets, { readonly ticketIds: readonly string[] }>;

type Sent = { readonly ticketsCount: number; readonly answer: CloudAnswer | null };

/** Sends every sale that the cloud doesn't have; answers how many, and what the service said last. */
export const uploadTickets = (): Promise<Sent> => inTurn(sendTickets);

async function sendTickets(): Promise<Sent> {
  const ids = await unsentTicketIds(RealmService.getReadable());
  let ticketsCount = 0;
  let answer: CloudAnswer | null = null;
  for (let at = 0; at < ids.length; at += AT_ONCE) {
    const steps: SentTickets[] = [];
    for (const some of inSteps(ids.slice(at, at + AT_ONCE))) {
      const read = exportIncrementalTickets(RealmService.getReadable(), some);
      if (read.ticketIds) steps.push(read);
      await nextTurn();
    }
    if (steps.length === 0) continue;
    const totalTickets = steps.reduce((sum, { ticketIds }) => sum + ticketIds.length, 0);
    const metadata = { incremental: true, totalTickets };
    answer = await uploadPart({ data: joined(steps), metadata }, 'incremental', 'Sync failed');
    for (const sent of steps) {
      markAsSent(sent);
      await nextTurn();
    }
    ticketsCount += totalTickets;
  }
  return { ticketsCount, answer };
}

const inSteps = (ids: readonly string[]) =>
  Array.from({ length: Math.ceil(ids.length / IN_A_STEP) }, (_, step) =>
    ids.slice(step * IN_A_STEP, (step + 1) * IN_A_STEP),
  );

/** What was read in steps, as one upload. The payment modes come with each of them. */
function joined(steps: readonly SentTickets[]): ExportedTables {
  const all = (table: string) => steps.flatMap(({ data }) => data[table] ?? []);
  return {
    ...steps.at(-1)!.data,
    ticket: all('ticket'),
    ligneticket: all('ligneticket'),
    paiementticket: all('paiementticket'),
  };
}

/** Only those that are still as they were sent: one cancelled meanwhile has to go again. */
function markAsSent(sent: UnsentTickets): void {
  const realm = RealmService.getRealm();
  const before = contents(sent);
  const now = contents(exportIncrementalTickets(realm, [...before.keys()]));
  const dateExport = new Date();
  realm.write(() => {
    for (const [id, content] of before)
      if (now.get(id) === content) realm.createOrUpdate('Ticket', { id, exporte: true, dateExport });
  });
}

/** By ticket, all that was sent of it. */
function contents({ data }: UnsentTickets): Map<string, string> {
  const found = new Map<string, unknown[]>();
  for (const ticket of data?.ticket ?? []) found.set(String(ticket.id), [ticket]);
  for (const part of [...(data?.ligneticket ?? []), ...(data?.paiementticket ?? [])])
    found.get(String(part.ticket))?.push(part);
  const written = (parts: unknown[]) =>
    JSON.stringify(parts, (key, value) => (UNIMPORTANT.includes(key) ? undefined : value));
  return new Map(Array.from(found, ([id, parts]) => [id, written(parts)]));
}

/** Lets the tickets of these days go again with the next upload; answers how many. */
export function markTicketsForResync(from: Date, to: Date): number {
  const [first, last] = [new Date(from), new Date(to)];
  first.setHours(0, 0, 0, 0);
  last.setHours(23, 59, 59, 999);
  const realm = RealmService.getRealm();
  const tickets = realm
    .all('Ticket')
    .where({ dateCreation: both(atLeast(first), atMost(last)), codecaisse: both(isNot(0), isNot(null)) })
    .toArray();
  realm.write(() => {
    // Looked up by their ids, which lie anywhere, those of a day would bring in half of a large file.
    for (const ticket of tickets) Object.assign(ticket, { exporte: false, dateExport: null });
  });
  return tickets.length;
}
