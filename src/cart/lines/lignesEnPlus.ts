import type { CartItem } from '../CartItem';
import { chiffrerLigne } from './chiffrerLigne';
import { cleDeLigne } from './cleDeLigne';

/** What the lines sell beyond others that are known already, such as those of an order that was opened again. */
export function lignesEnPlus(items: readonly CartItem[], connues: readonly CartItem[]): CartItem[] {
  const restes = connues.map((ligne) => ({
    itemId: ligne.itemId,
    cle: cleDeLigne(ligne),
    quantity: ligne.quantity,
  }));
  /** How much of the quantity these known lines don't cover. */
  function sansCelles(estMeme: (reste: (typeof restes)[number]) => boolean, quantity: number): number {
    return restes.filter(estMeme).reduce((manque, reste) => {
      const couvert = Math.min(manque, reste.quantity);
      reste.quantity -= couvert;
      return manque - couvert;
    }, quantity);
  }

  const parId = items.map((item) => sansCelles(({ itemId }) => itemId === item.itemId, item.quantity));
  return items.flatMap((item, place) => {
    // An order that was stored again has new ids.
    const enPlus = sansCelles(({ cle }) => cle === cleDeLigne(item), parId[place]!);
    if (enPlus === item.quantity) return [item];
    return enPlus > 0 ? [chiffrerLigne(item, enPlus, (item.remise / item.quantity) * enPlus)] : [];
  });
}
