import type { CartItem } from '../../sale/cart/CartItem';
import type { RemiseGlobale } from '../../sale/cart/CartTotals';
import type { TicketFinalise } from '../finalising/toTicket';

/** One part of a split bill, paid in place of the cart. */
export type SeparationContext = {
  readonly items: readonly CartItem[];
  readonly total: number;
  readonly tax: number;
  readonly subtotal: number;
  readonly montantRemise?: number;
  readonly remiseGlobale?: RemiseGlobale | null;
  /** Gets the stored sale of the part. */
  readonly onPartPaid: (ticket: TicketFinalise) => unknown;
};
