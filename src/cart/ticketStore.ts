/*
 * Keeps the open cart as a single snapshot that each effective change replaces. A dispatch runs
 * the reducer on the current cart, toCart adds the derived values to its result, and the new cart
 * is put in place before listeners are notified. The forced-profile flag takes the same path
 * without the reducer. When the register is emptied, a LOAD_TICKET with an empty payload goes
 * through dispatch too.
 */
import { exactAmount } from '../data/money/roundToStep';
import { totalQuantity } from '../data/quantities';
import { REGISTER_EMPTIED_EVENT } from '../data/REGISTER_EMPTIED_EVENT';
import { deviceEvents } from '../platform/deviceEvents';
import type { Cart } from './Cart';
import { createTicketStore } from './createTicketStore';
import type { TicketAction } from './TicketAction';
import { initialState, type TicketState } from './TicketState';
import { ticketReducer } from './ticketReducer';

/**
 * The functions close over the items of this one state, so they must be built anew for every
 * change. A whole cart may be passed in as well: its old derived members are overwritten by the
 * keys after the spread.
 */
function toCart(state: TicketState, forceProfileOnTicket: boolean): Cart {
  const { items } = state;
  const firstOf = (articleId: string) => items.find(({ article }) => article.id === articleId);
  // False for an article that isn't in the cart, since undefined isn't 0; getModifiableQuantity
  // gives 0 for it. With 3 in the cart and 1 on hold, 2 can be modified, but isFree is false.
  const isFree = (articleId: string) => firstOf(articleId)?.quantityOnHold === 0;
  return {
    ...state,
    hasItems: items.length > 0,
    itemCount: exactAmount(totalQuantity(items)),
    getModifiableQuantity(articleId) {
      const { quantity = 0, quantityOnHold = 0 } = firstOf(articleId) ?? {};
      return quantity - quantityOnHold;
    },
    canModifyQuantity: isFree,
    canRemoveItem: isFree,
    forceProfileOnTicket,
  };
}

const store = createTicketStore(toCart(initialState, false));

/** The one open cart. A change is there for the next read, in the same event. */
export const ticketStore = {
  ...store,

  dispatch(action: TicketAction): void {
    const cart = store.getSnapshot();
    const next = ticketReducer(cart, action);
    // The reducer answers with the same object when nothing changes, and then nobody is notified.
    if (next === cart) return;
    // The flag is handed on from the current cart, because toCart sets it from its argument and
    // not from the state.
    store.publier(toCart(next, cart.forceProfileOnTicket));
    store.notifier();
  },

  setForceProfile(force: boolean): void {
    const cart = store.getSnapshot();
    if (force === cart.forceProfileOnTicket) return;
    store.publier(toCart(cart, force));
    store.notifier();
  },
};

// Its articles are gone, and its amounts may be in another currency.
deviceEvents.on(REGISTER_EMPTIED_EVENT, () => ticketStore.dispatch({ type: 'LOAD_TICKET', payload: {} }));
