import { createDefaultModePaiement } from '../../data/payment_modes/createDefaultModePaiement';
import { STAND_IN } from '../../data/standIns';
import type { ObjectStore } from '../../data/store/ObjectStore';
import { isObject } from '../../platform/isObject';
import { estVente } from '../estVente';
import type { TicketSyncPayload } from '../toSyncPayload';
import { writeSyncPayload } from '../writeSyncPayload';
import { storeArticlesSold } from './articlesSold';
import { followTickets } from './followTickets';
import { EMPTY, isSameCopy, type OrderCopy } from './joinCopies';
import { readSuivi } from './readSuivi';
import { receiveOrder } from './receiveOrder';
import { receiveSale } from './receiveSale';
import { endOrder, keepOrder, orderOfTicket } from './storedOrders';
import { answerCopy } from './tellOrder';
import { textIn } from './textIn';

/** Whoever knows more of an order than a copy that came tells all. */
function answer(orderId: string, known: OrderCopy | null, theirs: OrderCopy | undefined): void {
  if (known && !isSameCopy(known, theirs ?? EMPTY)) answerCopy(orderId);
}

/** A register that knows of no copies has changed an order or sold it: that counts as if it had happened here. */
function takeOver(realm: ObjectStore, payload: TicketSyncPayload): void {
  const stored = realm.find('Ticket', payload.id);
  if (payload.termine === 1) {
    if (stored && !estVente(stored)) endOrder(realm, stored, { isWanted: true });
    receiveSale(realm, payload, {});
    return;
  }
  if (stored) followTickets([stored], () => writeSyncPayload(realm, payload, new Date()));
  else keepOrder(realm, payload.id, orderOfTicket(realm, writeSyncPayload(realm, payload, new Date())));
}

/** Whoever is new in the house sells before each register has fetched her: the sale would be nobody's for good. */
function storeOperator(realm: ObjectStore, { utilisateurId: id, caissier, suivi }: TicketSyncPayload): void {
  if (!id || realm.find('Utilisateur', id)) return;
  const told = isObject(suivi) && isObject(suivi.operateur) ? suivi.operateur : {};
  realm.create('Utilisateur', {
    id,
    nom: textIn(told.nom) ?? caissier ?? '',
    prenom: textIn(told.prenom) ?? '',
    actif: false,
    ...STAND_IN.Utilisateur,
    dateCreation: new Date(),
  });
}

/** Nor would anybody know how it was paid: the house may have deleted the mode before this register had it. */
function storeModes(realm: ObjectStore, { suivi }: TicketSyncPayload): void {
  const told = isObject(suivi) && isObject(suivi.modes) ? suivi.modes : {};
  for (const [id, mode] of Object.entries(told)) {
    const { type, libelle } = isObject(mode) ? mode : {};
    if (!id || !textIn(type) || !textIn(libelle) || realm.find('ModePaiement', id)) continue;
    const named = createDefaultModePaiement(textIn(type)!, textIn(libelle)!, 0, null, id);
    realm.create('ModePaiement', { ...named, actif: false, ...STAND_IN.ModePaiement });
  }
}

/**
 * Joins a ticket of another register with what is stored, inside the caller's write transaction. How late, how often and
 * in what order copies come doesn't matter.
 */
export function receiveTicket(realm: ObjectStore, payload: TicketSyncPayload): void {
  const suivi = readSuivi(payload.suivi);
  storeArticlesSold(realm, payload, suivi?.order);
  storeOperator(realm, payload);
  storeModes(realm, payload);
  if (!suivi) {
    takeOver(realm, payload);
    return;
  }
  if (payload.termine === 1) {
    const orderId = suivi.orderId ?? suivi.formerId ?? payload.id;
    answer(orderId, receiveSale(realm, payload, suivi), suivi.order);
    return;
  }
  const orderId = suivi.orderId ?? payload.id;
  const theirs = suivi.order ?? EMPTY;
  answer(orderId, receiveOrder(realm, orderId, theirs, suivi, payload), theirs);
}

/** Another register tells of an order that is over. */
export function receiveEnd(realm: ObjectStore, id: string, told: unknown): void {
  const suivi = readSuivi(told);
  if (!suivi?.order) {
    const ticket = realm.find('Ticket', id);
    // A sale stays, whoever still took it for an order. Its dishes may stand on another one now.
    if (ticket && !estVente(ticket)) endOrder(realm, ticket, { isWanted: true });
    return;
  }
  storeArticlesSold(realm, { suivi: told }, suivi.order);
  const orderId = suivi.orderId ?? id;
  answer(orderId, receiveOrder(realm, orderId, suivi.order, suivi), suivi.order);
}
