import { deletedPayments, unstoredPayments } from '../../cart/paiements/hasUnstoredMoney';
import type { PaymentEntry } from '../../cart/paiements/PaymentEntry';
import { paiementStore } from '../../cart/paiements/paiementStore';
import { ticketStore } from '../../cart/ticketStore';
import { RealmService } from '../../data/RealmService';
import type { PaiementTicket } from '../../data/records';
import { type CartCopy, copyForCart } from '../../tickets/copies/cartCopies';
import { hasDishes, isSameCopy } from '../../tickets/copies/joinCopies';
import { orderIdOf, readOrder } from '../../tickets/copies/notes';
import { ticketIdOf } from '../../tickets/copies/ticketIdOf';
import { estRendu } from '../../tickets/tiroir/passages';

/** An order that the open cart came from or has taken over. */
export type OrderOfCart = {
  /** As the cart names it. */
  readonly id: string;
  /** What is left of a sold order goes by another id. */
  readonly ticketId: string;
  readonly shown: CartCopy;
  readonly stored: CartCopy;
  /** It was sold, deleted or moved: at most its money is still there. */
  readonly isOver: boolean;
};

/** Whether the open cart came from this order, or has taken it over. */
export function isInCart(id: string): boolean {
  const { currentPendingTicketId, absorbedTicketIds } = ticketStore.getSnapshot();
  return [currentPendingTicketId, ...absorbedTicketIds].includes(id);
}

/** The orders of the open cart, first the one that it edits. */
export function ordersOfCart(): OrderOfCart[] {
  const { copies, currentPendingTicketId, absorbedTicketIds } = ticketStore.getSnapshot();
  const realm = RealmService.getReadable();
  return [...new Set([currentPendingTicketId, ...absorbedTicketIds])].flatMap((id): OrderOfCart[] => {
    if (!id || !Object.hasOwn(copies, id)) return [];
    const shown = copies[id] as CartCopy;
    const orderId = orderIdOf(realm, id);
    const ticketId = ticketIdOf(realm, orderId);
    const open = copyForCart(realm, ticketId)[ticketId];
    const stored = open ?? { order: readOrder(realm, orderId), paiements: [] };
    const isOver = !open || (hasDishes(shown.order) && !hasDishes(stored.order));
    return [{ id, ticketId, shown, stored, isOver }];
  });
}

/** Of the money in the cart what none of its orders ever had: the rest stands where it was stored, or was given back. */
export const moneyTaken = (orders: readonly OrderOfCart[]): PaymentEntry[] =>
  unstoredPayments().filter(({ id }) => !orders.some(({ shown }) => shown.paiements.includes(id ?? '')));

/** Money that the guest has back though it still counts where it was stored. */
export const moneyGivenBack = (): PaiementTicket[] =>
  deletedPayments().filter(({ id, ticketId }) => ticketId && !estRendu(RealmService.getReadable(), id));

/** Money of its orders that the cart doesn't show though nobody took it out: stored so, it would count as given back. */
export function lacksMoney(orders: readonly OrderOfCart[]): boolean {
  const { paiements, retires } = paiementStore.getSnapshot();
  const known = new Set([...retires, ...paiements.map(({ id }) => id)]);
  return orders.some(({ stored }) => stored.paiements.some((id) => !known.has(id)));
}

const namesOf = ({ paiements }: CartCopy) => paiements.toSorted().join(' ');

/**
 * Whether something has happened to the order, or to its money, since the cart last followed it. Once its sale is heard of,
 * what is left of it goes by another id.
 */
export const hasChanged = ({ id, ticketId, shown, stored, isOver }: OrderOfCart): boolean =>
  isOver || id !== ticketId || namesOf(shown) !== namesOf(stored) || !isSameCopy(stored.order, shown.order);
