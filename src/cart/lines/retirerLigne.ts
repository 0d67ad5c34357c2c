/*
 * Takes a line out of the cart or cuts it down to its units on hold; a given id decides alone, and
 * without one the last line that fits the description is taken.
 */
import type { CartItem } from '../CartItem';
import type { LineDescription } from '../TicketAction';
import { chiffrerLigne } from './chiffrerLigne';
import { correspond } from './trouverLigne';

/** What a hold has frozen stays. */
export function retirerLigne(items: readonly CartItem[], description: LineDescription): readonly CartItem[] {
  const { itemId } = description;
  const ligne = items.findLast((item) => (itemId ? item.itemId === itemId : correspond(item, description)));
  if (!ligne) return items;
  if (!ligne.quantityOnHold) return items.filter((item) => item !== ligne);
  // Of 5 units with 2 on hold, 2 stay.
  return items.map((item) =>
    item === ligne ? chiffrerLigne(ligne, ligne.quantityOnHold, ligne.remise) : item,
  );
}
