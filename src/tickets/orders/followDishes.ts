import type { Ticket } from '../../data/records';
import { toldAhead } from '../sent/toldAhead';
import { productionKeyOfLine } from './productionKeyOfLine';

/** Another order takes all dishes of this one: what single centres were told of them counts there. */
export function followDishes({ id, lignes }: Ticket, to: string): void {
  for (const ligne of lignes) {
    const key = productionKeyOfLine(ligne);
    if (key) toldAhead.follow(id, key, Number.POSITIVE_INFINITY, to);
  }
}
