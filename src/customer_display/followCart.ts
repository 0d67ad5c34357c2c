import { cartEvents } from '../cart/cartEvents';
import { ticketStore } from '../cart/ticketStore';
import { AfficheurDisplayService } from './AfficheurDisplayService';
import { AfficheurService } from './AfficheurService';

const PAUSE_MS = 3000;

/** The display that follows single events of the sale; a terminal's second screen is sent the whole cart instead. */
function serialDisplay(): typeof AfficheurDisplayService | null {
  const afficheur = AfficheurService.getAfficheurClient();
  return afficheur && afficheur.modele !== 'LCD' ? AfficheurDisplayService : null;
}

function showTotal({ total, items } = ticketStore.getSnapshot()): void {
  serialDisplay()?.displayTotal(total, items.length);
}

/**
 * Shows the customer each article as it is sold, and after a moment without a change the total, which stays until
 * `onceRead` says that the operator has read what was paid. Returns the function that ends it.
 */
export function followCart(onceRead: (then: () => void) => void): () => void {
  let last = ticketStore.getSnapshot();
  let timer: ReturnType<typeof setTimeout> | undefined;
  function welcome(): void {
    // The next sale may have begun meanwhile.
    if (ticketStore.getSnapshot().hasItems) return;
    clearTimeout(timer);
    serialDisplay()?.displayWelcome();
  }
  const ends = [
    // The article stands on the operator's own screen first.
    cartEvents.on('article', ({ article, quantity }) =>
      setTimeout(() => serialDisplay()?.displayArticle(article, quantity)),
    ),
    cartEvents.on('total', () => showTotal()),
    cartEvents.on('cleared', () => setTimeout(() => onceRead(welcome))),
    ticketStore.subscribe(() => {
      const cart = ticketStore.getSnapshot();
      const isSame = cart.total === last.total && cart.items.length === last.items.length;
      last = cart;
      if (isSame || !cart.hasItems) return;
      clearTimeout(timer);
      timer = setTimeout(() => showTotal(cart), PAUSE_MS);
    }),
  ];
  return () => {
    clearTimeout(timer);
    for (const end of ends) end();
  };
}
