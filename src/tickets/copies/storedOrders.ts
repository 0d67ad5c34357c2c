import { sha256 } from '@noble/hashes/sha2.js';
import { bytesToHex, utf8ToBytes } from '@noble/hashes/utils.js';
import { copyFields } from '../../data/copyFields';
import { exactAmount } from '../../data/money/roundToStep';
import type { LigneTicket, Ticket } from '../../data/records';
import type { ObjectStore } from '../../data/store/ObjectStore';
import { deletePaiements, emptyTicket } from '../emptyTicket';
import { deleteLine, resizeLine } from '../orders/changeLine';
import { deleteOrder, recountOrder } from '../orders/changeOrder';
import { EN_ATTENTE } from '../orders/pendingTickets';
import { readCalledCourses } from '../orders/readCalledCourses';
import { remiseGlobaleDuTicket } from '../orders/remiseGlobaleDuTicket';
import { paiementsEnregistres } from '../paiementsEnregistres';
import { readSent, sentText } from '../sent/sentQuantities';
import { estRendu } from '../tiroir/passages';
import { createLigne } from '../writeSyncPayload';
import { type Dish, dishOfLine, keyOfDish } from './Dish';
import { followLines, type Line } from './followLines';
import {
  canonicalText,
  EMPTY,
  hasDishes,
  leftOf,
  ORDER_SETTINGS,
  type OrderCopy,
  type SettingName,
  setAnew,
  settled,
  toldOf,
  whatStays,
} from './joinCopies';
import { withWaiting } from './knownCourses';
import { linesOfPortions } from './linesOfPortions';
import { orderIdOf, readNotes, readOrder, writeNotes, writeOrder } from './notes';
import { giveBack, withRefunded } from './payments';
import { ticketIdOf } from './ticketIdOf';
import { sentOf, withSent } from './told';
import { addUse, TAKEN_OFF } from './uses';

const FIELDS: { readonly [N in SettingName]: readonly (keyof Ticket)[] } = {
  table: ['table'],
  commentaire: ['commentaire'],
  remise: ['remiseType', 'remiseValeur', 'remiseLibelle'],
  niveauCourant: ['niveauCourant'],
  caissier: ['caissier'],
};

const fieldsOf = (ticket: Ticket, names: readonly (keyof Ticket)[]) =>
  names.map((name) => ticket[name] ?? null);

export const linesOf = ({ lignes }: Pick<Ticket, 'lignes'>): Line[] =>
  lignes.map((ligne) => ({ id: ligne.id, dish: dishOfLine(ligne) }));

const readCourses = (text: string | null): Record<string, string> =>
  Object.fromEntries(Object.entries(readCalledCourses(text)).map(([niveau, time]) => [niveau, String(time)]));

function withCourses({ courses }: OrderCopy, text: string | null): OrderCopy['courses'] {
  const called = readCourses(text);
  const levels = Object.keys({ ...courses, ...called });
  return Object.fromEntries(levels.map((level) => [level, setAnew(courses[level], called[level] ?? null)]));
}

function textOfCourses({ courses }: OrderCopy): string | null {
  const called = Object.entries(courses).flatMap(([level, { value }]) => (value ? [[level, value]] : []));
  return called.length > 0 ? JSON.stringify(Object.fromEntries(called)) : null;
}

/**
 * The copy with what its ticket says beside its lines. A course that was called in none of these orders has just been:
 * nothing of it waits any more.
 */
export function withTicket(
  order: OrderCopy,
  ticket: Ticket,
  before: readonly OrderCopy[] = [order],
): OrderCopy {
  const { numero, dateCreation, dateComptable, statut, utilisateur } = ticket;
  const courses = withCourses(order, ticket.suitesAppelees);
  const isNew = (niveau: number) =>
    Boolean(courses[niveau]?.value) && !before.some((other) => other.courses[niveau]?.value);
  return {
    ...withWaiting(order, ({ niveau }) => isNew(niveau), false),
    settings: Object.fromEntries(
      ORDER_SETTINGS.map((name) => [name, setAnew(order.settings[name], fieldsOf(ticket, FIELDS[name]))]),
    ),
    courses,
    head: order.head ?? {
      numero,
      dateCreation: dateCreation.toISOString(),
      dateComptable: dateComptable?.toISOString() ?? null,
      statut,
      utilisateurId: utilisateur?.id ?? null,
    },
  };
}

/** Changes with the lines of a ticket and what it says of the kitchen, and not when the catalogue changes. */
function markOf({ lignes, quantitesImprimees }: Ticket): string {
  const lines = lignes.map(({ id, quantite, prixTotal, tauxTVA, commentaire, niveauSuite }) =>
    [id, quantite, prixTotal, tauxTVA, commentaire, niveauSuite].join(' '),
  );
  return bytesToHex(sha256(utf8ToBytes([quantitesImprimees, ...lines].join('\n')))).slice(0, 16);
}

/** A stored order as a copy. What was written to its ticket in other ways counts as a change made here. */
export function orderOfTicket(realm: ObjectStore, ticket: Ticket): OrderCopy {
  const { order: known = EMPTY, mark } = readNotes(realm, orderIdOf(realm, ticket.id));
  // An article that isn't in this catalogue leaves its line, but not its order.
  if (mark && mark === markOf(ticket)) return withTicket(known, ticket);
  const [order] = followLines([{ copy: known, lines: linesOf(ticket) }]);
  const sent = readSent(ticket.quantitesImprimees);
  return withTicket(
    canonicalText(sent) === canonicalText(sentOf(order!)) ? order! : withSent(order!, sent),
    ticket,
  );
}

/** What an order was created with; of two such orders under one id all registers take the same. */
function headOf(realm: ObjectStore, { head = {} }: OrderCopy, now: Date) {
  const dateOf = (name: string) => (head[name] ? new Date(String(head[name])) : null);
  return {
    numero: String(head.numero ?? ''),
    dateCreation: dateOf('dateCreation') ?? now,
    dateComptable: dateOf('dateComptable'),
    statut: String(head.statut || 'en_cours'),
    utilisateur: realm.find('Utilisateur', String(head.utilisateurId ?? '')),
  };
}

function createTicket(realm: ObjectStore, id: string, order: OrderCopy, now: Date): Ticket {
  return realm.create('Ticket', {
    id,
    ...headOf(realm, order, now),
    ...EN_ATTENTE,
    totalHT: 0,
    totalTVA: 0,
    totalTTC: 0,
    remise: 0,
    annule: false,
    exporte: false,
    compteurImpressionsTicket: 0,
    compteurImpressionsNote: 0,
  });
}

function writeSettings(ticket: Ticket, { settings }: OrderCopy): boolean {
  let isChanged = false;
  for (const name of ORDER_SETTINGS) {
    const values = settings[name]?.value;
    if (!Array.isArray(values) || canonicalText(values) === canonicalText(fieldsOf(ticket, FIELDS[name])))
      continue;
    Object.assign(
      ticket,
      Object.fromEntries(FIELDS[name].map((field, place) => [field, values[place] ?? null])),
    );
    isChanged = true;
  }
  return isChanged;
}

/** Lines that say what the order holds stay as they are. */
function writeLines(realm: ObjectStore, ticket: Ticket, order: OrderCopy, now: Date): boolean {
  const stored = new Map<string, LigneTicket[]>();
  for (const ligne of ticket.lignes.filter(({ quantite }) => quantite > 0)) {
    const key = keyOfDish(dishOfLine(ligne));
    stored.set(key, [...(stored.get(key) ?? []), ligne]);
  }
  let isChanged = false;
  const missing: Dish[] = [];
  for (const dish of linesOfPortions(order.portions)) {
    const key = keyOfDish(dish);
    const lignes = stored.get(key) ?? [];
    stored.delete(key);
    const [ligne, ...others] = lignes;
    if (!ligne) missing.push(dish);
    else if (
      others.length > 0 ||
      exactAmount(ligne.quantite - dish.quantite) !== 0 ||
      exactAmount(ligne.prixTotal - dish.prixTotal) !== 0
    ) {
      for (const other of others) deleteLine(other);
      resizeLine(ligne, dish.quantite, dish.prixTotal);
      isChanged = true;
    }
  }
  for (const ligne of [...stored.values()].flat()) {
    deleteLine(ligne);
    isChanged = true;
  }
  if (missing.length === 0) return isChanged;
  const last = Math.max(-1, ...ticket.lignes.map(({ ordre }) => ordre));
  ticket.lignes = [
    ...ticket.lignes,
    ...missing.map((dish, place) => createLigne(realm, ticket, { ...dish, ordre: last + 1 + place }, now)),
  ];
  return true;
}

/** Money that was given back, perhaps while it stood on another order. */
function dropRefunded(realm: ObjectStore, ticket: Ticket, { refunded }: OrderCopy): void {
  const isGone = ({ id }: { readonly id: string }) => refunded.includes(id) || estRendu(realm, id);
  deletePaiements(realm, ticket.paiements.filter(isGone));
}

/**
 * Makes the ticket of an order say what the order holds, inside the caller's write transaction. An order without
 * dishes and payments has none any more.
 */
export function showOrder(
  realm: ObjectStore,
  orderId: string,
  order: OrderCopy,
  awaitsPayments = false,
): Ticket | null {
  const now = new Date();
  const id = ticketIdOf(realm, orderId);
  const stored = realm.find('Ticket', id);
  if (stored) dropRefunded(realm, stored, order);
  const hasPayments = awaitsPayments || (stored && paiementsEnregistres(realm, stored).length > 0);
  if (!hasDishes(order) && !hasPayments) {
    if (stored) {
      emptyTicket(realm, stored);
      deleteOrder(stored);
    }
    return null;
  }
  const ticket = stored ?? createTicket(realm, id, order, now);
  if (order.head && order.head.numero !== ticket.numero) Object.assign(ticket, headOf(realm, order, now));
  // What is left of a sold order has a ticket of its own, which must lead back to it.
  if (id !== orderId && !stored) writeNotes(realm, id, { ...readNotes(realm, id), orderId });
  const areLinesChanged = writeLines(realm, ticket, order, now);
  const isChanged = writeSettings(ticket, order) || areLinesChanged;
  if (isChanged) recountOrder(ticket, remiseGlobaleDuTicket(ticket));
  const sent = sentText(sentOf(order));
  if (ticket.quantitesImprimees !== sent) ticket.quantitesImprimees = sent;
  const courses = textOfCourses(order);
  if (canonicalText(readCourses(ticket.suitesAppelees)) !== canonicalText(readCourses(courses)))
    ticket.suitesAppelees = courses;
  return ticket;
}

/** Remembers what an order holds, and lets its ticket say it. */
export function keepOrder(
  realm: ObjectStore,
  orderId: string,
  order: OrderCopy,
  awaitsPayments = false,
): Ticket | null {
  const ticket = showOrder(realm, orderId, order, awaitsPayments);
  writeOrder(realm, orderId, ticket ? order : whatStays(order), ticket ? markOf(ticket) : undefined);
  return ticket;
}

/** As this register has it; without anything if it never heard of it. */
export function storedOrder(realm: ObjectStore, orderId: string): OrderCopy {
  const ticket = realm.find('Ticket', ticketIdOf(realm, orderId));
  return ticket ? orderOfTicket(realm, ticket) : readOrder(realm, orderId);
}

/**
 * Takes everything off an order, money included: it is over. Inside the caller's write transaction. Unless its dishes are
 * wanted elsewhere, nobody makes them. Who has ended it here gives its money back here, too.
 */
export function endOrder(
  realm: ObjectStore,
  ticket: Ticket,
  { isWanted = false, isHere = false } = {},
): void {
  const orderId = orderIdOf(realm, ticket.id);
  const order = orderOfTicket(realm, ticket);
  const paiements = paiementsEnregistres(realm, ticket).map((each) => copyFields('PaiementTicket', each));
  emptyTicket(realm, ticket);
  const portions = order.portions.map((portion) => {
    const off = (portion.off ?? 0) + (isWanted ? 0 : toldOf(portion));
    const uses = isWanted ? portion.uses : addUse(portion.uses, TAKEN_OFF, leftOf(portion));
    return settled({ ...portion, gone: portion.quantity, ...(off > 0 && { off }), ...(uses && { uses }) });
  });
  const ended = { ...order, portions };
  keepOrder(
    realm,
    orderId,
    isHere ? giveBack(realm, orderId, ended, paiements) : withRefunded(ended, paiements),
  );
}
