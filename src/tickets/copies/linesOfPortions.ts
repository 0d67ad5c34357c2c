import { exactAmount } from '../../data/money/roundToStep';
import { isSameQuantity } from '../../data/quantities';
import { type Dish, keyOfDish, totalOfDish } from './Dish';
import { canonicalText, leftOf, type Portion } from './joinCopies';

/** The dish as a line of this quantity. */
function lineOf(dish: Dish, quantite: number): Dish {
  const prixTotal = totalOfDish(dish, quantite);
  const ofQuantity = quantite / dish.quantite;
  const ofTotal = dish.prixTotal ? prixTotal / dish.prixTotal : ofQuantity;
  return {
    ...dish,
    quantite,
    prixTotal,
    remise: dish.remise && dish.remise * ofQuantity,
    montantTva: dish.montantTva * ofTotal,
    sousArticles: dish.sousArticles.map((option) => ({
      ...option,
      montantTVA: option.montantTVA * ofTotal,
      montantTTC: option.montantTTC * ofTotal,
    })),
  };
}

/**
 * The lines that an order has, by the key of their portions: on each stands what is sold alike. Rounded, a quarter of a
 * cheap dish may have another key than the whole.
 */
export function linesByKey(portions: readonly Portion[]): Map<string, Dish> {
  const groups = new Map<string, { quantity: number; dishes: Dish[] }>();
  for (const portion of portions) {
    const left = leftOf(portion);
    if (!portion.dish || left <= 0) continue;
    const key = keyOfDish(portion.dish.value);
    const { quantity, dishes } = groups.get(key) ?? { quantity: 0, dishes: [] };
    groups.set(key, {
      quantity: exactAmount(quantity + left),
      dishes: [...dishes, portion.dish.value],
    });
  }
  const lines = new Map<string, Dish>();
  for (const [key, { quantity, dishes }] of groups) {
    const exact = dishes.filter(({ quantite }) => isSameQuantity(quantite, quantity));
    const [dish] = (exact.length > 0 ? exact : dishes).toSorted((a, b) =>
      canonicalText(a) > canonicalText(b) ? -1 : 1,
    );
    lines.set(key, lineOf(dish!, quantity));
  }
  return lines;
}

/** Every register makes the same ones. */
export const linesOfPortions = (portions: readonly Portion[]): Dish[] => [...linesByKey(portions).values()];
