import { serialDisplay } from '../serialDisplay';
import { ticketStore } from '../ticketStore';

const PAUSE_MS = 3000;

/** After a moment without a change, the customer sees the total in place of the last article. */
export function showTotalLater(): () => void {
  let last = ticketStore.getSnapshot();
  let timer: ReturnType<typeof setTimeout> | undefined;

  function show(): void {
    const { hasItems, total, items } = last;
    if (hasItems) serialDisplay()?.displayTotal(total, items.length);
  }

  const end = ticketStore.subscribe(() => {
    const cart = ticketStore.getSnapshot();
    const isSame = cart.total === last.total && cart.items.length === last.items.length;
    last = cart;
    if (isSame) return;
    clearTimeout(timer);
    timer = setTimeout(show, PAUSE_MS);
  });
  return () => {
    clearTimeout(timer);
    end();
  };
}
