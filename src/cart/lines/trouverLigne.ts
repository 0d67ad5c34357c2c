import type { CartItem } from '../CartItem';
import type { LineDescription } from '../TicketAction';
import { estPrixOuvert } from './estPrixOuvert';

const near = (a: number, b: number) => Math.abs(a - b) < 0.01;

/** Whether this is a line as described, for callers that don't know its id. */
export function correspond(ligne: CartItem, description: LineDescription): boolean {
  const { articleId, tauxTva, customPrice, remise } = description;
  return (
    ligne.article.id === articleId &&
    near(ligne.tauxTva ?? 0, tauxTva ?? 0) &&
    ligne.remise > 0 === (remise ?? 0) > 0 &&
    (customPrice
      ? near(ligne.customPrice ?? 0, customPrice)
      : !(ligne.customPrice && estPrixOuvert(ligne.article)))
  );
}

/** The line with this id, else the first one that looks like this. */
export function trouverLigne(items: readonly CartItem[], description: LineDescription): CartItem | undefined {
  return (
    items.find(({ itemId }) => itemId === description.itemId) ??
    items.find((item) => correspond(item, description))
  );
}
