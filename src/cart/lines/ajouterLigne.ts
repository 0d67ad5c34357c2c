/*
 * Prices the addition as a line first, because its key has to be compared with those of the lines
 * already there.
 */
import type { CartItem } from '../CartItem';
import type { Addition } from '../TicketAction';
import { byCourse } from './byCourse';
import { chiffrerLigne } from './chiffrerLigne';
import { cleDeLigne } from './cleDeLigne';
import { creerLigne } from './creerLigne';

/** Adds to the last line that sells the same, else a line of its own. */
export function ajouterLigne(
  items: readonly CartItem[],
  addition: Addition,
  niveauCourant: number,
): CartItem[] {
  const nouvelle = creerLigne(addition, niveauCourant);
  const cle = cleDeLigne(nouvelle);
  const place = items.findLastIndex(
    (item) => item.article.id === nouvelle.article.id && cleDeLigne(item) === cle,
  );
  const ligne = items[place];
  if (!ligne) return byCourse([...items, nouvelle]);
  // The key holds the discount of one unit, so the totals add up: 2 units with 1.00 off and 1 with
  // 0.50 off give 3 with 1.50 off.
  const reunie = chiffrerLigne(ligne, ligne.quantity + nouvelle.quantity, ligne.remise + nouvelle.remise);
  return byCourse(items.with(place, { ...reunie, customPrice: nouvelle.customPrice }));
}
