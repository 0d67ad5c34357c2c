import { isSome } from '../../data/quantities';
import type { CartItem } from '../CartItem';
import { chiffrerLigne } from './chiffrerLigne';
import { cleDeLigne } from './cleDeLigne';

/** What was ordered, whatever became of its discount, VAT, note or course since. */
const platDeLigne = ({ article, prixUnitaireBase }: CartItem): string =>
  JSON.stringify([
    article.id,
    prixUnitaireBase,
    (article.sousArticles ?? [])
      .map(({ libelle, quantite, prixUnitaire }) =>
        JSON.stringify([libelle, quantite ?? 1, prixUnitaire ?? 0]),
      )
      .sort(),
  ]);

/** An order that was stored again has new ids, and units that were offered alone have an id and a price of their own. */
const NOMS = [({ itemId }: CartItem) => itemId, cleDeLigne, platDeLigne];

/** What the lines sell beyond others that are known already, such as those of an order that was opened again. */
export function lignesEnPlus(items: readonly CartItem[], connues: readonly CartItem[]): CartItem[] {
  const restes = connues.map(({ quantity }) => quantity);
  const enPlus = items.map(({ quantity }) => quantity);
  for (const nomDe of NOMS) {
    const noms = connues.map(nomDe);
    for (const [place, item] of items.entries()) {
      const nom = nomDe(item);
      for (const [connue, reste] of restes.entries()) {
        if (noms[connue] !== nom) continue;
        const couvert = Math.min(enPlus[place]!, reste);
        restes[connue] = reste - couvert;
        enPlus[place]! -= couvert;
      }
    }
  }
  return items.flatMap((item, place) => {
    const quantity = enPlus[place]!;
    if (quantity === item.quantity) return [item];
    return isSome(quantity) ? [chiffrerLigne(item, quantity, (item.remise / item.quantity) * quantity)] : [];
  });
}
