import { paiementStore } from '../paiements/paiementStore';
import { ticketStore } from '../ticketStore';
import { SAVED, saveCart } from './saveCart';

const PAUSE_MS = 400;
const RETRY_MS = 1000;

/** Saves the cart a moment after its last change, and its money at once. Returns the function that ends it. */
export function keepCartSaved(): () => void {
  let last = ticketStore.getSnapshot();
  let { paiements, aVerifier } = paiementStore.getSnapshot();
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
      await saveCart();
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
    const now = paiementStore.getSnapshot();
    if (now.paiements !== paiements || now.aVerifier !== aVerifier) saveNow();
    ({ paiements, aVerifier } = now);
  });
  return () => {
    isOver = true;
    clearTimeout(timer);
    end();
    endPaiements();
  };
}
