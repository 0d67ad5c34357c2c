import { platform } from '../../platform/platform';
import type { Cart } from './Cart';
import { ticketStore } from './ticketStore';

const PAUSE_MS = 400;

/** The totals are counted again when the cart is loaded. */
const SAVED = [
  'items',
  'orderType',
  'tableNumber',
  'currentPendingTicketId',
  'remiseGlobale',
  'note',
  'cartBaseline',
  'lastUpdated',
] as const satisfies readonly (keyof Cart)[];

async function save(cart: Cart): Promise<void> {
  try {
    const part = Object.fromEntries(SAVED.map((name) => [name, cart[name]]));
    await platform.keyValue.set('currentTicket', JSON.stringify(part));
  } catch (error) {
    console.error('Erreur lors de la sauvegarde du ticket:', error);
  }
}

/** Saves the cart a moment after its last change. Returns the function that ends it. */
export function keepCartSaved(): () => void {
  let last = ticketStore.getSnapshot();
  let timer: ReturnType<typeof setTimeout> | undefined;
  const end = ticketStore.subscribe(() => {
    const cart = ticketStore.getSnapshot();
    if (!cart.lastUpdated || SAVED.every((name) => cart[name] === last[name])) return;
    const isEmptied = last.hasItems && !cart.hasItems;
    last = cart;
    clearTimeout(timer);
    timer = setTimeout(save, PAUSE_MS, cart);
    // A cart that has been paid must not come back after a power cut; one whose only line is being replaced,
    // which takes it out for a moment, must.
    if (isEmptied) queueMicrotask(() => last.hasItems || save(last));
  });
  return () => {
    clearTimeout(timer);
    end();
  };
}
