/*
 * Adds to a ticket's state what can be worked out from it, so that totals and answers about an
 * article cannot drift from the lines. The functions read the items of this state only; the store
 * builds a new cart for each change.
 */
import type { Cart } from './Cart';
import { exactAmount } from './exactAmount';
import type { TicketState } from './TicketState';

export function toCart(state: TicketState, forceProfileOnTicket: boolean): Cart {
  const { items } = state;
  const firstOf = (articleId: string) => items.find(({ article }) => article.id === articleId);
  // An article that is not in the cart gives undefined, not 0, and so is not free.
  const isFree = (articleId: string) => firstOf(articleId)?.quantityOnHold === 0;
  return {
    ...state,
    hasItems: items.length > 0,
    itemCount: exactAmount(items.reduce((sum, { quantity }) => sum + quantity, 0)),
    getModifiableQuantity(articleId) {
      const { quantity = 0, quantityOnHold = 0 } = firstOf(articleId) ?? {};
      return quantity - quantityOnHold;
    },
    canModifyQuantity: isFree,
    canRemoveItem: isFree,
    forceProfileOnTicket,
  };
}
