import { answerOr } from '../../data/answerOr';
import { RealmService } from '../../data/RealmService';
import { writeSurely } from '../../data/writeSurely';
import { canonicalText, setAnew } from '../../tickets/copies/joinCopies';
import { withWaiting } from '../../tickets/copies/knownCourses';
import { orderIdOf } from '../../tickets/copies/notes';
import { keepOrder, orderOfTicket } from '../../tickets/copies/storedOrders';
import { tellOrder } from '../../tickets/copies/tellOrder';
import { withoutAnnounced } from '../../tickets/copies/told';
import { estVente } from '../../tickets/estVente';
import { pendingTickets } from '../../tickets/orders/pendingTickets';
import { readSent, sentText, takeSent } from '../../tickets/sent/sentQuantities';
import { slipsUnderWay } from '../../tickets/sent/slipsUnderWay';
import type { SlipContext } from './SlipContext';

/** The station is told again with the next slips of the orders that have the dishes now. Gives these orders. */
function takeBack({ ticketId = '', centreId = '', annonce = [], noteBefore }: SlipContext): Set<string> {
  const realm = RealmService.getRealm();
  const changed = new Set<string>();
  let rest = annonce;
  const ids = pendingTickets.loadAllPendingTickets().map(({ id }) => id);
  for (const id of ids.toSorted((a, b) => Number(b === ticketId) - Number(a === ticketId))) {
    const open = realm.find('Ticket', id);
    const isOwn = id === ticketId && noteBefore !== undefined;
    if (!open || (rest.length === 0 && !isOwn)) continue;
    const before = orderOfTicket(realm, open);
    const after = withoutAnnounced(before, centreId, rest);
    if (after.rest === rest && !isOwn) continue;
    rest = after.rest;
    const toldNote = isOwn ? setAnew(before.toldNote, noteBefore) : before.toldNote;
    const orderId = orderIdOf(realm, id);
    keepOrder(realm, orderId, { ...after.order, ...(toldNote && { toldNote }) });
    changed.add(orderId);
  }
  const sale = realm.find('Ticket', ticketId);
  if (sale && estVente(sale))
    // Opened again, the sale has them made.
    sale.quantitesImprimees = sentText(
      rest.reduce(
        (sent, { key, quantity }) => takeSent(sent, { [key]: quantity }),
        readSent(sale.quantitesImprimees),
      ),
    );
  return changed;
}

/** What the station wasn't asked for waits on, and can be called again. Gives the orders that have it now. */
function takeBackCall({ ticketId, suite = 0, annonce = [] }: SlipContext): Set<string> {
  const realm = RealmService.getRealm();
  const changed = new Set<string>();
  const isMeant = ({ id, from }: { readonly id: string; readonly from?: string }) =>
    annonce.some((share) => share.id === id || (from !== undefined && from === (share.from ?? share.id)));
  for (const { id } of pendingTickets.loadAllPendingTickets()) {
    const open = realm.find('Ticket', id);
    if (!open) continue;
    const before = orderOfTicket(realm, open);
    const after = withWaiting(before, isMeant, true);
    const isOwn = id === ticketId;
    if (!isOwn && canonicalText(after) === canonicalText(before)) continue;
    const courses = isOwn
      ? { ...after.courses, [suite]: setAnew(after.courses[suite], null) }
      : after.courses;
    const orderId = orderIdOf(realm, id);
    keepOrder(realm, orderId, { ...after, courses });
    changed.add(orderId);
  }
  return changed;
}

/** A slip that counted as told was given up. */
export function forgetSlip(contexte: SlipContext): Promise<void> {
  return answerOr(undefined, 'Bon abandonné, mais encore compté comme transmis:', async () => {
    const { ticketId, centreId, suite } = contexte;
    if (!ticketId || !centreId) return;
    // Whoever called the course may still be writing it down.
    if (suite !== undefined) await slipsUnderWay.ended(ticketId);
    // It may have gone in the middle of the print.
    await RealmService.whenWritable();
    let changed = new Set<string>();
    await writeSurely(() => {
      changed = suite === undefined ? takeBack(contexte) : takeBackCall(contexte);
    });
    for (const orderId of changed) tellOrder(orderId);
  });
}
