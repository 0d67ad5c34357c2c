import { createTicketStore } from './createTicketStore';
import { initialState } from './initialState';
import type { TicketAction } from './TicketAction';
import { ticketReducer } from './ticketReducer';
import { toCart } from './toCart';

const store = createTicketStore(toCart(initialState, false));

/** The one open cart. A change is there for the next read, in the same event. */
export const ticketStore = {
  ...store,

  dispatch(action: TicketAction): void {
    const cart = store.getSnapshot();
    const next = ticketReducer(cart, action);
    if (next === cart) return;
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
