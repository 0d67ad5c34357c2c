import type { Ticket } from '../../data/records';
import type { ObjectStore } from '../../data/store/ObjectStore';
import { estVente } from '../estVente';
import { paiementsEnregistres } from '../paiementsEnregistres';
import { readSent } from '../sent/sentQuantities';
import { followLines } from './followLines';
import { EMPTY, first, type OrderCopy } from './joinCopies';
import { waitingDishes } from './knownCourses';
import { readNotes } from './notes';
import { linesOf, orderOfTicket } from './storedOrders';
import { withSent } from './told';

/** What the open cart knows of an order: the cart is one more copy of it. */
export type CartCopy = {
  readonly order: OrderCopy;
  /** The ids of its payments. */
  readonly paiements: readonly string[];
};

/** What was sold, and what the kitchen knows of it. */
export function dishesOfSale(realm: ObjectStore, ticket: Ticket): OrderCopy {
  const [order] = followLines([{ copy: EMPTY, lines: linesOf(ticket) }]);
  const { portions, ...sold } = withSent(order!, readSent(ticket.quantitesImprimees));
  const { waits = [] } = readNotes(realm, ticket.id);
  return {
    ...sold,
    portions: portions.map((portion) => ({
      ...portion,
      ...(portion.told && {
        course: first({ niveau: portion.dish!.value.niveauSuite, waits: waits.includes(portion.id) }),
      }),
    })),
    toldNote: first(ticket.commentaire),
  };
}

/** What a sale has to remember of its order: opened again, its courses can still be called. */
export function waitingLines(sold: OrderCopy): { readonly waits?: readonly string[] } {
  const waits = waitingDishes({ ...sold, paidDishes: {} }).map(({ id }) => id.replace(/\+\d+$/, ''));
  return waits.length > 0 ? { waits } : {};
}

/** For the cart that takes over an order or a sale. */
export function copyForCart(realm: ObjectStore, id: string): Record<string, CartCopy> {
  const ticket = realm.find('Ticket', id);
  if (!ticket) return {};
  const order = estVente(ticket) ? dishesOfSale(realm, ticket) : orderOfTicket(realm, ticket);
  return { [id]: { order, paiements: paiementsEnregistres(realm, ticket).map((paiement) => paiement.id) } };
}
