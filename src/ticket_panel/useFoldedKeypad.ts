import { useState } from 'react';
import { useTicketSelector } from '../cart/useTicketSelector';
import { useWindow } from '../ui/useWindow';

/** In a lower window the keypad leaves less than three lines in view. */
const HAUTEUR_POUR_PAVE = 700;

/** "folded" until the operator wants it back; unfolded as long as this order, or this direct sale, is open. */
type Wish = 'folded' | { readonly unfoldedFor: string | null } | null;

/** Whether the keypad gives its room to the lines: it does while an order or a table is open, and in a low window. */
export function useFoldedKeypad() {
  const order = useTicketSelector((cart) => cart.tableNumber ?? cart.currentPendingTicketId);
  const hasItems = useTicketSelector((cart) => cart.hasItems);
  const hasRoom = useWindow().height >= HAUTEUR_POUR_PAVE;
  const [wish, setWish] = useState<Wish>(null);
  const [hadItems, setHadItems] = useState(hasItems);
  if (hadItems !== hasItems) {
    setHadItems(hasItems);
    if (!hasItems && wish !== 'folded') setWish(null);
  }
  const foldsByItself = order !== null || !hasRoom;
  const isWanted = wish !== null && wish !== 'folded' && wish.unfoldedFor === order;
  const isFolded = wish === 'folded' || (foldsByItself && !isWanted);
  return {
    isFolded,
    /** It stands in a window that is too low for it: everything around it gets smaller. */
    isTight: !isFolded && !hasRoom,
    toggle: () => setWish(isFolded ? { unfoldedFor: order } : foldsByItself ? null : 'folded'),
    /** As if the operator had never touched it. */
    reset: () => setWish(null),
  };
}
