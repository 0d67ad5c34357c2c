import type { ObjectStore } from '../data/store/ObjectStore';
import { emptyTicket } from '../tickets/emptyTicket';
import type { TicketSyncPayload } from '../tickets/toSyncPayload';
import { writeSyncPayload } from '../tickets/writeSyncPayload';
import { MultiCaisseCatalogEvents } from './MultiCaisseCatalogEvents';
import { writePrinter } from './writePrinter';

export type ApplyOptions = {
  /** When the sending register wrote the event, in milliseconds since 1970; not known of what a catch-up brings. */
  readonly timestampOrigine?: number | null;
};

type Cancellation = {
  readonly id: string;
  readonly motifAnnulation?: string | null;
  readonly dateAnnulation?: string | null;
};

const TOLERANCE_MS = 5 * 60_000;

/** Whether the ticket was changed well after the sender decided this. */
function isOutdated(realm: ObjectStore, id: string, { timestampOrigine }: ApplyOptions, effect: string) {
  const changed = realm.find('Ticket', id)?.dateModification;
  if (!changed || typeof timestampOrigine !== 'number') return false;
  if (changed.getTime() <= timestampOrigine + TOLERANCE_MS) return false;
  const [type, order] =
    effect === 'annulation' ? ['CANCELLED', "d'annulation"] : ['DELETED', 'de suppression'];
  console.warn(
    `[MultiCaisse] TICKET_${type} ignore (evenement perime) pour ${id} : le ticket a ete modifie apres cet ordre ${order}`,
  );
  return true;
}

function updateTicket(realm: ObjectStore, type: string, payload: TicketSyncPayload): void {
  const stored = realm.find('Ticket', payload.id);
  if (Number(stored?.termine) === 1 && Number(payload.termine) !== 1) {
    console.warn(
      `[MultiCaisse] ${type} ignore (regression d'etat) pour ${payload.id} : deja termine localement, le message entrant ne l'est pas`,
    );
    return;
  }
  writeSyncPayload(realm, payload, new Date());
}

function cancelTicket(realm: ObjectStore, payload: Cancellation, options: ApplyOptions): void {
  const { id, motifAnnulation, dateAnnulation } = payload;
  if (isOutdated(realm, id, options, 'annulation') || !realm.find('Ticket', id)) return;
  const { timestampOrigine } = options;
  realm.createOrUpdate('Ticket', {
    id,
    annule: true,
    motifAnnulation: motifAnnulation || null,
    dateAnnulation: dateAnnulation ? new Date(dateAnnulation) : new Date(),
    dateModification: typeof timestampOrigine === 'number' ? new Date(timestampOrigine) : new Date(),
  });
}

function deleteTicket(realm: ObjectStore, id: string, options: ApplyOptions): void {
  if (isOutdated(realm, id, options, 'suppression')) return;
  const ticket = realm.find('Ticket', id);
  if (!ticket) return;
  emptyTicket(realm, ticket);
  realm.delete(ticket);
}

function deletePrinter(realm: ObjectStore, id: string): void {
  const printer = realm.find('Imprimante', id);
  if (printer) realm.delete(printer);
}

/** Writes what another register tells into this one's database. */
export const MultiCaisseEventApplier = {
  /** Applies one event inside the caller's write transaction, which an exception undoes as a whole. */
  applyEvent(realm: ObjectStore, eventType: unknown, data: unknown, options: ApplyOptions = {}): void {
    if (MultiCaisseCatalogEvents.isMultiCaisseBlockedCatalog(eventType)) return;
    const effects: Record<string, (payload: never) => void> = {
      TICKET_CREATED: (payload) => updateTicket(realm, 'TICKET_CREATED', payload),
      TICKET_UPDATED: (payload) => updateTicket(realm, 'TICKET_UPDATED', payload),
      TICKET_CANCELLED: (payload) => cancelTicket(realm, payload, options),
      TICKET_DELETED: ({ id }) => deleteTicket(realm, id, options),
      IMPRIMANTE_CREATED: (payload) => writePrinter(realm, payload, new Date()),
      IMPRIMANTE_UPDATED: (payload) => writePrinter(realm, payload, new Date()),
      IMPRIMANTE_DELETED: ({ id }) => deletePrinter(realm, id),
    };
    const apply = Object.hasOwn(effects, String(eventType)) && effects[String(eventType)];
    const { id } = (data ?? {}) as { readonly id?: unknown };
    if (!apply) console.warn("[MultiCaisse] Type d'événement non géré:", eventType);
    else if (id && typeof id === 'string') apply(data as never);
  },
};
