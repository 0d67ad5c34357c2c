/*
 * Prices a line again for its new quantity; when none matches, the list comes back as it was and
 * the console gets both the request and the lines there.
 */
import type { CartItem } from '../CartItem';
import type { LineDescription } from '../TicketAction';
import { chiffrerLigne } from './chiffrerLigne';
import { trouverLigne } from './trouverLigne';

type Change = LineDescription & { readonly quantity: number };

function warnOfMissingLine(items: readonly CartItem[], change: Change): void {
  const itemsDisponibles = items.map((item) => ({
    articleId: item.article.id,
    quantity: item.quantity,
    tauxTva: item.tauxTva,
    prixUnitaireBase: item.prixUnitaireBase,
    customPrice: item.customPrice,
    remise: item.remise,
    itemId: item.itemId,
  }));
  console.warn(
    'UPDATE_QUANTITY - Aucun matchingItem trouvé dans state.items:',
    items.length,
    itemsDisponibles,
  );
  console.warn('⚠️ UPDATE_QUANTITY - Item non trouvé:', { ...change, itemsDisponibles });
}

/** The line's discount grows and shrinks with its quantity. Without any quantity left the line goes. */
export function changerQuantite(items: readonly CartItem[], change: Change): readonly CartItem[] {
  const ligne = trouverLigne(items, change);
  if (!ligne) {
    warnOfMissingLine(items, change);
    return items;
  }
  // Units on hold can't be taken off: asked for 1 on a line with 2 on hold, this gives 2.
  const quantity = Math.max(change.quantity, ligne.quantityOnHold ?? 0);
  if (quantity <= 0) return items.filter((item) => item !== ligne);
  // 3 units with 1.50 off become 2 with 1.00 off; a line of quantity 0 divides by 1 instead.
  const remise = (ligne.remise / (ligne.quantity || 1)) * quantity;
  return items.map((item) => (item === ligne ? chiffrerLigne(ligne, quantity, remise) : item));
}
