import type { CartItem } from './CartItem';
import type { CartTotals } from './CartTotals';
import type { RemiseGlobale } from './RemiseGlobale';

export type OrderType = 'dineIn' | 'takeAway';

/** The one open cart. */
export type TicketState = CartTotals & {
  /** By course, and in the order of entry within one. */
  readonly items: readonly CartItem[];
  readonly orderType: OrderType;
  /** Always text: "07" and "12A" are tables too. */
  readonly tableNumber: string | null;
  /** The stored ticket that the cart edits. */
  readonly currentPendingTicketId: string | null;
  readonly status: string;
  /** Null as long as nothing has happened that is worth saving. */
  readonly lastUpdated: string | null;
  /** What stands on the keypad: a quantity, a table, a price, or "quantity x price". */
  readonly numericInput: string;
  readonly lastHoldTime: string | null;
  readonly remiseGlobale: RemiseGlobale | null;
  readonly note: string | null;
  /** The course that new lines join. */
  readonly niveauCourant: number;
  /** What the cart looked like when its ticket was loaded. */
  readonly cartBaseline: string | null;
};
