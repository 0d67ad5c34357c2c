import { RealmService } from '../../data/RealmService';
import { tellOthers } from '../../data/tellOthers';
import { serializeTicket } from '../serializeTicket';
import { suiviOf } from './notes';
import { ticketIdsOf } from './ticketIdOf';

const PAUSE_MS = 1000;
const FAILURE = '[MultiCaisse] Erreur envoi état commande:';

/**
 * Tells the other registers all that is known here of an order: with its ticket, or as one that is over. Its sale goes
 * first: whoever heard of the rest alone would take the money that has paid the sale for that of the rest.
 */
export function tellOrder(orderId: string): void {
  const realm = RealmService.getReadable();
  const known = ticketIdsOf(realm, orderId).filter((id) => realm.find('Ticket', id));
  for (const id of known) tellOthers(FAILURE, 'TICKET_UPDATED', () => serializeTicket(id));
  if (known.length === 0)
    tellOthers(FAILURE, 'TICKET_DELETED', () => ({ id: orderId, suivi: suiviOf(realm, orderId) }));
}

const waiting = new Set<string>();
let timer: ReturnType<typeof setTimeout> | undefined;

/** Somebody has sent a copy that knows less: all hear of the order in a moment, once for all such copies. */
export function answerCopy(orderId: string): void {
  waiting.add(orderId);
  timer ??= setTimeout(tellWaiting, PAUSE_MS);
}

/** What waits for its moment is told now. */
export function tellWaiting(): void {
  clearTimeout(timer);
  timer = undefined;
  const orderIds = [...waiting];
  waiting.clear();
  if (RealmService.isReady()) for (const orderId of orderIds) tellOrder(orderId);
}
