import { RealmService } from '../../data/RealmService';
import { atLeast, atMost, both, isNot } from '../../data/store/conditions';
import { createQueue } from '../../platform/createQueue';
import { exportIncrementalTickets, type UnsentTickets, unsentTicketIds } from '../../records/exportRecords';
import type { CloudAnswer } from './cloudService';
import { uploadPart } from './uploads';

/** The first upload of a register that has sold for years holds all its sales. */
const AT_ONCE = 500;

/** What changes without the cloud's copy having to follow. */
const UNIMPORTANT = ['sorvakSalePushedAt', 'compteurImpressionsTicket', 'compteurImpressionsNote'];

/** The first upload may take long, and each sale asks for another one: what that finds has been sent by then. */
const inTurn = createQueue();

type Sent = { readonly ticketsCount: number; readonly answer: CloudAnswer | null };

/** Sends every sale that the cloud doesn't have; answers how many, and what the service said last. */
export const uploadTickets = (): Promise<Sent> => inTurn(sendTickets);

async function sendTickets(): Promise<Sent> {
  const ids = await unsentTicketIds(RealmService.getReadable());
  let ticketsCount = 0;
  let answer: CloudAnswer | null = null;
  for (let at = 0; at < ids.length; at += AT_ONCE) {
    const sent = exportIncrementalTickets(RealmService.getReadable(), ids.slice(at, at + AT_ONCE));
    if (!sent.ticketIds) continue;
    const metadata = { incremental: true, totalTickets: sent.ticketIds.length };
    answer = await uploadPart({ data: sent.data, metadata }, 'incremental', 'Sync failed');
    markAsSent(sent);
    ticketsCount += sent.ticketIds.length;
  }
  return { ticketsCount, answer };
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
    for (const { id } of tickets) realm.createOrUpdate('Ticket', { id, exporte: false, dateExport: null });
  });
  return tickets.length;
}
