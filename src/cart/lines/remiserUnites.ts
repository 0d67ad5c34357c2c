import { exactAmount } from '../../data/money/roundToStep';
import type { CartItem } from '../CartItem';
import { chiffrerLigne } from './chiffrerLigne';
import { cleDeLigne } from './cleDeLigne';

export type RemiseDUnites = {
  readonly itemId: string;
  /** The whole line unless it is less. */
  readonly quantity: number;
  /** On all these units together, in place of the discount that they had. */
  readonly remise: number;
};

/**
 * Gives units of a line a discount of their own. They stay what they are for the kitchen, beside the units that keep
 * their price, and join others that are sold just like them.
 */
export function remiserUnites(
  items: readonly CartItem[],
  { itemId, quantity: wanted, remise }: RemiseDUnites,
): readonly CartItem[] {
  const place = items.findIndex((item) => item.itemId === itemId);
  const ligne = items[place];
  if (!ligne || !(wanted > 0)) return items;
  const quantity = Math.min(wanted, ligne.quantity);
  const reste = exactAmount(ligne.quantity - quantity);
  const gardees = Math.min(reste, ligne.quantityOnHold);

  const remisee = chiffrerLigne(
    {
      ...ligne,
      itemId: reste > 0 ? `${itemId}_${Math.random().toString(36).slice(2, 11)}` : itemId,
      quantityOnHold: ligne.quantityOnHold - gardees,
      customPrice: (ligne.prixOriginal ?? ligne.total + ligne.remise) / ligne.quantity,
    },
    quantity,
    remise,
  );
  const autres = items.toSpliced(
    place,
    1,
    ...(reste > 0
      ? [{ ...chiffrerLigne(ligne, reste, (ligne.remise / ligne.quantity) * reste), quantityOnHold: gardees }]
      : []),
  );

  const cle = cleDeLigne(remisee);
  const pareille = autres.findIndex((item) => cleDeLigne(item) === cle);
  const same = autres[pareille];
  if (!same) return autres.toSpliced(reste > 0 ? place + 1 : place, 0, remisee);
  return autres.with(pareille, {
    ...chiffrerLigne(same, same.quantity + quantity, same.remise + remisee.remise),
    quantityOnHold: same.quantityOnHold + remisee.quantityOnHold,
  });
}
