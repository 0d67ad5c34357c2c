import { copyFields } from '../../data/copyFields';
import type { Ticket } from '../../data/records';
import type { ObjectStore } from '../../data/store/ObjectStore';
import { codeCaisse } from '../codeCaisse';
import { saveSeparationConvives } from '../convives';
import { estVente } from '../estVente';
import { ticketEvents } from '../ticketEvents';
import type { TicketSyncPayload } from '../toSyncPayload';
import { writeSyncPayload } from '../writeSyncPayload';
import { followMoved } from './followMoved';
import { isSameSale, momentOf } from './isSameSale';
import { canonicalText, joinCopies, type OrderCopy } from './joinCopies';
import { type Notes, readNotes, type Suivi, writeNotes } from './notes';
import { paymentsToTake, takePassages, takePayments } from './payments';
import { showAgain } from './receiveOrder';
import { keepOrder, storedOrder } from './storedOrders';
import { followingId, ticketIdOf } from './ticketIdOf';

/** The back office gets a sale once more, from the register that sold it. */
function sendAgain(realm: ObjectStore, id: string): void {
  realm.createOrUpdate('Ticket', { id, exporte: false, dateExport: null, sorvakSalePushedAt: null });
  ticketEvents.emit('unsaved');
  ticketEvents.emit('changed', { id });
}

/** The stored sale with this number, whichever of its ids it has here. */
export function findSale(
  realm: ObjectStore,
  { numero, ...told }: Partial<Pick<TicketSyncPayload, 'numero' | 'dateCreation' | 'paiements'>>,
  ids: readonly string[],
): Ticket | null {
  const named = numero ? realm.all('Ticket').where({ numero, termine: 1 }).toArray() : [];
  const sales = named.filter((sale) => isSameSale(sale, told));
  return (
    sales.find(({ id }) => ids.includes(id)) ??
    sales.find(({ id }) => ids.includes(readNotes(realm, id).formerId ?? '')) ??
    null
  );
}

/** The same ticket, with all that belongs to it, under another id. */
function rename(realm: ObjectStore, ticket: Ticket, id: string): void {
  const { lignes, paiements, utilisateur } = ticket;
  const renamed = realm.create('Ticket', { ...copyFields('Ticket', ticket), id, utilisateur });
  for (const ligne of lignes) ligne.ticket = renamed;
  for (const paiement of paiements) Object.assign(paiement, { ticket: renamed, ticketId: id });
  renamed.lignes = lignes;
  renamed.paiements = paiements;
  realm.delete(ticket);
}

/**
 * Makes room for a sale and gives the id that it gets. What is left of its order goes by the next id. Two registers may
 * have sold one order: money was taken twice, and both sales stay. The lower number keeps the id, the other's follows
 * from both; and where a number was given twice, also from the moment of the later sale.
 */
function makeRoom(
  realm: ObjectStore,
  wanted: string,
  sale: Pick<TicketSyncPayload, 'numero' | 'dateCreation'>,
  id = wanted,
): string {
  const holder = realm.find('Ticket', id);
  if (!holder) return id;
  const { order, orderId = wanted, ...notes } = readNotes(realm, id);
  if (!estVente(holder)) {
    let next = followingId(id);
    while (realm.find('Ticket', next)) next = followingId(next);
    saveSeparationConvives(id, null);
    rename(realm, holder, next);
    writeNotes(realm, next, { ...notes, orderId });
    return id;
  }
  const theirs = [sale.numero ?? '', String(momentOf(new Date(sale.dateCreation ?? 0)))] as const;
  const ours = [holder.numero, String(momentOf(holder.dateCreation))] as const;
  const nextOf = (later: readonly [string, string]) =>
    followingId(wanted, ...(ours[0] === theirs[0] ? later : later.slice(0, 1)));
  if (ours.join(' ') < theirs.join(' ')) {
    sendAgain(realm, id);
    return makeRoom(realm, wanted, sale, nextOf(theirs));
  }
  const other = nextOf(ours);
  rename(realm, holder, other);
  writeNotes(realm, other, { ...notes, orderId, formerId: wanted });
  writeNotes(realm, id, order ? { order } : { orderId });
  sendAgain(realm, other);
  return id;
}

function create(realm: ObjectStore, wanted: string, payload: TicketSyncPayload, suivi: Notes): Ticket {
  const isSoldTwice = realm.find('Ticket', wanted)?.termine === 1;
  const id = makeRoom(realm, wanted, payload);
  const sale = writeSyncPayload(realm, { ...payload, id, annule: false, paiements: [] }, new Date());
  const orderId = suivi.orderId ?? wanted;
  const own = { ...(id !== orderId && { orderId }), ...(id !== wanted && { formerId: wanted }) };
  if (Object.keys(own).length > 0) writeNotes(realm, id, { ...readNotes(realm, id), ...own });
  if (isSoldTwice) sendAgain(realm, id);
  return sale;
}

export function joinCancellation(
  realm: ObjectStore,
  sale: Ticket,
  theirs: Partial<Pick<TicketSyncPayload, 'annule' | 'motifAnnulation' | 'dateAnnulation'>>,
  count: number,
): void {
  const { cancelledHere: _, ...notes } = readNotes(realm, sale.id);
  const [annule, motifAnnulation] = [Boolean(theirs.annule), theirs.motifAnnulation || null];
  const dateAnnulation = theirs.dateAnnulation ? new Date(theirs.dateAnnulation) : null;
  const more = count - (notes.cancellations ?? 0);
  const told = canonicalText([annule, motifAnnulation, dateAnnulation]);
  const here = canonicalText([Boolean(sale.annule), sale.motifAnnulation, sale.dateAnnulation]);
  if (more < 0 || (more === 0 && told <= here)) return;
  if (more > 0) writeNotes(realm, sale.id, { ...notes, cancellations: count });
  Object.assign(sale, { annule, motifAnnulation, dateAnnulation });
  sendAgain(realm, sale.id);
}

/**
 * Stores a sale of another register, or what was corrected of one that is stored. With it comes what is left of its
 * order, so that nobody sells it again. Gives what both know of the order, if it was one.
 */
export function receiveSale(realm: ObjectStore, payload: TicketSyncPayload, suivi: Suivi): OrderCopy | null {
  const wanted = suivi.formerId ?? payload.id;
  const orderId = suivi.orderId ?? wanted;
  const order = suivi.order ? joinCopies(storedOrder(realm, orderId), suivi.order) : null;
  const known = findSale(realm, payload, [wanted, payload.id]);
  const sale = known ?? create(realm, wanted, payload, suivi);
  // Who shared the bill here can't know what the others still owe: they begin anew with what is left.
  if (!known) {
    saveSeparationConvives(ticketIdOf(realm, orderId), null);
    // This register, or the lost one whose number it has, sold it, and may not have reached the back office.
    if (payload.codeCaisse === codeCaisse()) ticketEvents.emit('cameBack');
  }
  const paiements = paymentsToTake(realm, sale.id, payload, suivi);
  const losing = [...takePayments(realm, sale, paiements, suivi), ...takePassages(realm, suivi)];
  if (known && paiements.length > 0) sendAgain(realm, sale.id);
  joinCancellation(realm, sale, payload, suivi.cancellations ?? 0);
  if (!sale.sessionCaisseId && payload.sessionCaisseId) sale.sessionCaisseId = payload.sessionCaisseId;
  if (order) keepOrder(realm, orderId, order);
  showAgain(realm, losing);
  followMoved(realm, orderId);
  return order;
}
