import { platform } from '../../platform/platform';
import type { Cart } from '../Cart';
import { unstoredPayments } from '../paiements/hasUnstoredMoney';
import { paiementStore } from '../paiements/paiementStore';
import { ticketStore } from '../ticketStore';

const PAUSE_MS = 400;
const RETRY_MS = 1000;

/** The totals are counted again when the cart is loaded. */
const SAVED = [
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
  const { retires } = paiementStore.getSnapshot();
  return { paiements: unstoredPayments(), paiementsRetires: retires };
}

export type SavedPayments = ReturnType<typeof savedPayments>;

/** Saves the cart a moment after its last change, and its money at once. Returns the function that ends it. */
export function keepCartSaved(): () => void {
  let last = ticketStore.getSnapshot();
  let { paiements } = paiementStore.getSnapshot();
  let timer: ReturnType<typeof setTimeout> | undefined;
  let isFailing = false;
  let isDue = false;
  let isOver = false;

  function saveAfter(pause: number): void {
    clearTimeout(timer);
    if (!isOver) timer = setTimeout(save, pause);
  }

  /** As it is at the end of the present event. */
  function saveNow(): void {
    if (isDue) return;
    isDue = true;
    queueMicrotask(() => {
      isDue = false;
      if (!isOver) void save();
    });
  }

  async function save(): Promise<void> {
    try {
      const part = Object.fromEntries(SAVED.map((name) => [name, last[name]]));
      await platform.keyValue.set('currentTicket', JSON.stringify({ ...part, ...savedPayments() }));
      isFailing = false;
    } catch (error) {
      if (!isFailing) console.error('Erreur lors de la sauvegarde du ticket:', error);
      isFailing = true;
      // What was saved before must not come back at the next start: the device may be away for a moment only.
      saveAfter(RETRY_MS);
    }
  }

  const end = ticketStore.subscribe(() => {
    const cart = ticketStore.getSnapshot();
    if (!cart.lastUpdated || SAVED.every((name) => cart[name] === last[name])) return;
    const isEmptied = last.hasItems && !cart.hasItems;
    last = cart;
    saveAfter(PAUSE_MS);
    // A cart that has been paid must not come back after a power cut; one whose only line is being replaced,
    // which takes it out for a moment, must.
    if (isEmptied) saveNow();
  });
  const endPaiements = paiementStore.subscribe(() => {
    const now = paiementStore.getSnapshot().paiements;
    if (now !== paiements) saveNow();
    paiements = now;
  });
  return () => {
    isOver = true;
    clearTimeout(timer);
    end();
    endPaiements();
  };
}
