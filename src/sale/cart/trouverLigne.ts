import type { CartItem } from './CartItem';
import { correspond } from './correspond';
import type { LineDescription } from './TicketAction';

/** The line with this id, else the first one that looks like this. */
export function trouverLigne(items: readonly CartItem[], description: LineDescription): CartItem | undefined {
  return (
    items.find(({ itemId }) => itemId === description.itemId) ??
    items.find((item) => correspond(item, description))
  );
}
