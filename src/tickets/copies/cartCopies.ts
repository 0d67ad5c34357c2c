import type { Ticket } from '../../data/records';
import type { ObjectStore } from '../../data/store/ObjectStore';
import { estVente } from '../estVente';
import { paiementsEnregistres } from '../paiementsEnregistres';
import { readSent } from '../sent/sentQuantities';
import { followLines } from './followLines';
import { EMPTY, first, type OrderCopy } from './joinCopies';
import { linesOf, orderOfTicket } from './storedOrders';
import { withSent } from './told';

/** What the open cart knows of an order: the cart is one more copy of it. */
export type CartCopy = {
  readonly order: OrderCopy;
  /** The ids of its payments. */
  readonly paiements: readonly string[];
};

/** What was sold, and what the kitchen knows of it. */
export function dishesOfSale(ticket: Ticket): OrderCopy {
  const [order] = followLines([{ copy: EMPTY, lines: linesOf(ticket) }]);
  return { ...withSent(order!, readSent(ticket.quantitesImprimees)), toldNote: first(ticket.commentaire) };
}

/** For the cart that takes over an order or a sale. */
export function copyForCart(realm: ObjectStore, id: string): Record<string, CartCopy> {
  const ticket = realm.find('Ticket', id);
  if (!ticket) return {};
  const order = estVente(ticket) ? dishesOfSale(ticket) : orderOfTicket(realm, ticket);
  return { [id]: { order, paiements: paiementsEnregistres(realm, ticket).map((paiement) => paiement.id) } };
}
