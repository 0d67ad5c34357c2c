/*
 * Compares the cart with its stored order and stops at the first difference; useTables uses the
 * answer to choose between saving, asking and simply emptying the cart.
 */
import type { Cart } from '../../cart/Cart';
import type { PaymentEntry } from '../../cart/paiements/PaymentEntry';
import { shouldConfirmTableDeselection } from '../../cart/shouldConfirmTableDeselection';
import { TicketLoadingService } from '../../payment/TicketLoadingService';

type Payments = {
  readonly paiements: readonly PaymentEntry[];
  readonly paiementsBaseline: string | null;
};

/** Whether something would be lost if another order took the place of what is in the cart. */
export function hasUnsavedTableChanges(cart: Cart, { paiements, paiementsBaseline }: Payments): boolean {
  const { hasItems, currentPendingTicketId, items } = cart;
  if (!hasItems) return false;
  const ticket = TicketLoadingService.findPendingTicketById(currentPendingTicketId);
  if (!ticket) return true;
  if (shouldConfirmTableDeselection({ ...cart, paiements, paiementsBaseline })) return true;
  // An order line without a comment and a line that the order doesn't have both give null, so a
  // missing comment is no change.
  const notes = new Map(ticket.lignes.map(({ id, commentaire }) => [id, commentaire ?? null]));
  return items.some(({ itemId, commentaire }) => commentaire !== (notes.get(itemId) ?? null));
}
