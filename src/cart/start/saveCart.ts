import { platform } from '../../platform/platform';
import type { Cart } from '../Cart';
import { unstoredPayments } from '../paiements/hasUnstoredMoney';
import { paiementStore } from '../paiements/paiementStore';
import { ticketStore } from '../ticketStore';

/** The totals are counted again when the cart is loaded. */
export const SAVED = [
  'items',
  'orderType',
  'tableNumber',
  'currentPendingTicketId',
  'absorbedTicketIds',
  'copies',
  'remiseGlobale',
  'note',
  'cartBaseline',
  'cartId',
  'lastUpdated',
] as const satisfies readonly (keyof Cart)[];

/** The money that only the cart knows of, and what was taken off its orders. */
function savedPayments() {
  const { retires, aVerifier } = paiementStore.getSnapshot();
  return { paiements: unstoredPayments(), paiementsRetires: retires, paiementsAVerifier: aVerifier };
}

export type SavedPayments = ReturnType<typeof savedPayments>;

/** Writes the cart and its money down as they are now. Fails when the device doesn't take them. */
export async function saveCart(): Promise<void> {
  const cart = ticketStore.getSnapshot();
  const part = Object.fromEntries(SAVED.map((name) => [name, cart[name]]));
  await platform.keyValue.set('currentTicket', JSON.stringify({ ...part, ...savedPayments() }));
}
