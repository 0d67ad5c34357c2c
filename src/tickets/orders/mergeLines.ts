import type { CartItem } from '../../cart/CartItem';
import { chiffrerLigne } from '../../cart/lines/chiffrerLigne';
import { cleDeLigne } from '../../cart/lines/cleDeLigne';
import { parNiveau } from '../../cart/lines/parNiveau';

/** The lines of two orders as one: those that the cart itself would put together are put together. */
export function mergeLines(items: readonly CartItem[], added: readonly CartItem[]): CartItem[] {
  const merged = [...items];
  for (const line of added) {
    const cle = cleDeLigne(line);
    const place = merged.findIndex((item) => cleDeLigne(item) === cle);
    const same = merged[place];
    if (same) merged[place] = chiffrerLigne(same, same.quantity + line.quantity, same.remise + line.remise);
    else merged.push(line);
  }
  return parNiveau(merged);
}
