import type { ObjectStore } from '../../data/store/ObjectStore';
import { type Passage, passagesDe } from '../tiroir/passages';
import { EMPTY, type OrderCopy } from './joinCopies';
import { apartForWire, type Cuisine } from './orderOnWire';
import type { Station } from './preparation';
import { isOverpaid } from './uses';

/**
 * What registers note beside a record, under its id: of a ticket, and carried by each frame that tells of it; of a payment, a
 * cash session, an article or a prep station.
 */
export type Notes = {
  /** The order that this ticket is or was. */
  readonly order?: OrderCopy;
  /** By what the ticket said when it last told of this order: see `markOf`. It stays on this register. */
  readonly mark?: string;
  /** More of a dish was paid than there was of it. It stays on this register. */
  readonly isOverpaid?: true;
  /** The id of the order that it was taken from, if that isn't its own. */
  readonly orderId?: string;
  /** Of a sale the lines that the kitchen hadn't been asked for yet. */
  readonly waits?: readonly string[];
  /** How often it was cancelled or reactivated. */
  readonly cancellations?: number;
  /** The cash session that cancelled it last, if that was done here. It stays on this register. */
  readonly cancelledHere?: string;
  /** Of a cash session that came with a backup: the number of the register that had made it. */
  readonly restoredAs?: number;
  /** How payments and cash moves name this session, where that isn't its id. */
  readonly sessionName?: string;
  /** How they named it at the register that had made it. */
  readonly formerNames?: readonly string[];
  /** How often its payments were booked anew, by their ids. */
  readonly payments?: Readonly<Record<string, number>>;
  /** Of an article without a category here: who prepares it, as another register says. */
  readonly centres?: readonly string[];
  /** Of a prep station that isn't here: as another register has it. */
  readonly centre?: Station;
  /** Of a sale that gave up its id, because another register had sold the same order: that id. */
  readonly formerId?: string;
};

export function readNotes(realm: ObjectStore, id: string): Notes {
  const stored = realm.find('SuiviTicket', id);
  return stored ? (JSON.parse(stored.contenu) as Notes) : {};
}

/** Inside the caller's write transaction. */
export function writeNotes(realm: ObjectStore, id: string, notes: Notes): void {
  realm.createOrUpdate('SuiviTicket', {
    id,
    contenu: JSON.stringify(notes),
    dateModification: new Date(),
  });
}

/** The order of which a ticket tells: the one with its own id, unless it is what was left of another one. */
export const orderIdOf = (realm: ObjectStore, ticketId: string): string =>
  readNotes(realm, ticketId).orderId ?? ticketId;

export const readOrder = (realm: ObjectStore, orderId: string): OrderCopy =>
  readNotes(realm, orderId).order ?? EMPTY;

export function writeOrder(realm: ObjectStore, orderId: string, order: OrderCopy, mark?: string): void {
  const { mark: _mark, isOverpaid: _overpaid, ...notes } = readNotes(realm, orderId);
  const more = {
    ...(mark && { mark }),
    ...(order.portions.some(isOverpaid) && { isOverpaid: true as const }),
  };
  writeNotes(realm, orderId, { ...notes, order, ...more });
}

/** What a frame carries of a ticket beside its record. */
export type Suivi = Omit<Notes, 'mark' | 'isOverpaid' | 'cancelledHere'> & {
  readonly cuisine?: Cuisine;
  /** All that its order and the sales of that have given back or taken once more. */
  readonly passages?: readonly Passage[];
};

/** With a sale comes what is left of its order; an order is told as it is now. */
export function suiviOf(realm: ObjectStore, ticketId: string, current?: OrderCopy): Suivi {
  const { mark: _mark, isOverpaid: _overpaid, cancelledHere: _here, ...stored } = readNotes(realm, ticketId);
  const notes = { ...stored, passages: passagesDe(realm, stored.orderId ?? ticketId) };
  const order = current ?? notes.order ?? (notes.orderId && readOrder(realm, notes.orderId));
  return order ? { ...notes, ...apartForWire(order) } : notes;
}
