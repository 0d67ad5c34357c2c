/*
 * Brings events of other registers into the local store: tickets, their cancellation or deletion,
 * and printers. applyEvent picks the handler by type and runs it in its caller's transaction. For
 * a ticket that comes with suivi the decision is left to the receiving functions. Without it,
 * isNews and isOutdated judge by termine, by the stored dates and by the time of sending whether
 * the event still counts.
 */
import type { ChangeType } from '../data/ChangeType';
import { dateOfChange } from '../data/dates/dateOfChange';
import type { ObjectStore } from '../data/store/ObjectStore';
import { readNotes } from '../tickets/copies/notes';
import { readSuivi } from '../tickets/copies/readSuivi';
import { findSale, joinCancellation } from '../tickets/copies/receiveSale';
import { receiveEnd, receiveTicket } from '../tickets/copies/receiveTicket';
import type { TicketSyncPayload } from '../tickets/toSyncPayload';
import { MultiCaisseCatalogEvents } from './MultiCaisseCatalogEvents';
import { writePrinter } from './writePrinter';

export type ApplyOptions = {
  /** When the sending register wrote the event, in milliseconds since 1970; not known of what a catch-up brings. */
  readonly timestampOrigine?: number | null;
};

/** `suivi`: what the sender knows of the ticket beyond its record. */
type Told = { readonly id: string; readonly suivi?: { readonly numero?: string | null } };

type Cancellation = Told & {
  readonly motifAnnulation?: string | null;
  readonly dateAnnulation?: string | null;
};

/**
 * Leaves room for clocks that don't agree. For an order sent at 12:00:00, a ticket changed at
 * 12:05:00 still obeys, one changed at 12:05:01 doesn't.
 */
const TOLERANCE_MS = 5 * 60_000;

/** Whether the ticket was changed well after the sender decided this. */
function isOutdated(realm: ObjectStore, id: string, { timestampOrigine }: ApplyOptions, effect: string) {
  const changed = realm.find('Ticket', id)?.dateModification;
  // Unless both times are known nothing can be called outdated, and the order is carried out.
  if (!changed || typeof timestampOrigine !== 'number') return false;
  if (changed.getTime() <= timestampOrigine + TOLERANCE_MS) return false;
  const [type, order] =
    effect === 'annulation' ? ['CANCELLED', "d'annulation"] : ['DELETED', 'de suppression'];
  console.warn(
    `[MultiCaisse] TICKET_${type} ignore (evenement perime) pour ${id} : le ticket a ete modifie apres cet ordre ${order}`,
  );
  return true;
}

/** A register that knows of no copies has sent a ticket: is it news? */
function isNews(
  realm: ObjectStore,
  type: ChangeType,
  payload: TicketSyncPayload,
  options: ApplyOptions,
): boolean {
  const stored = realm.find('Ticket', payload.id);
  // A finished sale counts whatever is stored; an unfinished message doesn't replace a finished
  // ticket, as the next check sees to.
  if (Number(payload.termine) === 1) return true;
  if (Number(stored?.termine) === 1) {
    console.warn(
      `[MultiCaisse] ${type} ignore (regression d'etat) pour ${payload.id} : deja termine localement, le message entrant ne l'est pas`,
    );
    return false;
  }
  // For a ticket that is no longer stored, the date kept in its SuiviTicket is compared instead.
  const known = stored?.dateModification ?? realm.find('SuiviTicket', payload.id)?.dateModification;
  const isLive = typeof options.timestampOrigine === 'number';
  // A live event counts without a look at the dates. One from a catch-up must be strictly newer
  // than what is known; without a date of its own it is taken as of 1970.
  return isLive || !known || new Date(payload.dateModification ?? 0) > known;
}

function updateTicket(
  realm: ObjectStore,
  type: ChangeType,
  payload: TicketSyncPayload,
  options: ApplyOptions,
): void {
  if (payload.suivi || isNews(realm, type, payload, options)) receiveTicket(realm, payload);
}

function cancelTicket(realm: ObjectStore, payload: Cancellation, options: ApplyOptions): void {
  const suivi = readSuivi(payload.suivi);
  const { id } = payload;
  if (!suivi && isOutdated(realm, id, options, 'annulation')) return;
  // A sender that names a number means that sale, which is then looked up through findSale;
  // without a number the id alone decides. When nothing is found, the event has no effect.
  const numero = payload.suivi?.numero ?? null;
  // Its id may stand for the order here still, or for what another register sold of it.
  const sale = numero ? findSale(realm, { numero }, [id]) : realm.find('Ticket', id);
  if (!sale) return;
  const { timestampOrigine } = options;
  // With suivi the sender's own count is passed on as it is. Without it each event adds one to the
  // noted count: none gives 1, and 1 gives 2.
  const count = suivi ? (suivi.cancellations ?? 0) : (readNotes(realm, sale.id).cancellations ?? 0) + 1;
  joinCancellation(realm, sale, { ...payload, annule: true }, count);
  const cancelled = typeof timestampOrigine === 'number' ? new Date(timestampOrigine) : new Date();
  sale.dateModification = dateOfChange(sale.dateModification, cancelled);
}

function deleteTicket(realm: ObjectStore, { id, suivi }: Told, options: ApplyOptions): void {
  // With suivi the age of the order isn't checked here; receiveEnd gets it along with the id.
  if (suivi || !isOutdated(realm, id, options, 'suppression')) receiveEnd(realm, id, suivi);
}

function deletePrinter(realm: ObjectStore, id: string): void {
  const printer = realm.find('Imprimante', id);
  // Deleting a printer that isn't there does nothing, so the event may come twice.
  if (printer) realm.delete(printer);
}

/** Writes what another register tells into this one's database. */
export const MultiCaisseEventApplier = {
  /** Applies one event inside the caller's write transaction, which an exception undoes as a whole. */
  applyEvent(realm: ObjectStore, eventType: unknown, data: unknown, options: ApplyOptions = {}): void {
    if (MultiCaisseCatalogEvents.isMultiCaisseBlockedCatalog(eventType)) return;
    const effects: Partial<Record<ChangeType, (payload: never) => void>> = {
      TICKET_CREATED: (payload) => updateTicket(realm, 'TICKET_CREATED', payload, options),
      TICKET_UPDATED: (payload) => updateTicket(realm, 'TICKET_UPDATED', payload, options),
      TICKET_CANCELLED: (payload) => cancelTicket(realm, payload, options),
      TICKET_DELETED: (payload) => deleteTicket(realm, payload, options),
      IMPRIMANTE_CREATED: (payload) => writePrinter(realm, payload, new Date()),
      IMPRIMANTE_UPDATED: (payload) => writePrinter(realm, payload, new Date()),
      IMPRIMANTE_DELETED: ({ id }) => deletePrinter(realm, id),
    };
    // Looks at own keys only: a type such as 'toString' would otherwise find what objects inherit.
    // It ends in the warning like other unknown types.
    const apply = Object.hasOwn(effects, String(eventType)) && effects[eventType as ChangeType];
    // Missing data counts as an empty object. A known type without a non-empty text as id is
    // dropped without a warning.
    const { id } = (data ?? {}) as { readonly id?: unknown };
    if (!apply) console.warn("[MultiCaisse] Type d'événement non géré:", eventType);
    else if (id && typeof id === 'string') apply(data as never);
  },
};
