import type { CartItem } from './CartItem';
import type { CartTotals, RemiseGlobale } from './CartTotals';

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
  /** Other stored tickets whose lines the cart has taken over: they end when the cart is stored. */
  readonly absorbedTicketIds: readonly string[];
  /** What the orders and the reopened sale held when the cart took it from them, by their ids; `tickets` reads it. */
  readonly copies: Readonly<Record<string, unknown>>;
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
  /** Tells this cart from every other, so that it is sold only once; none while nothing was put into it. */
  readonly cartId: string | null;
};

export const initialState: TicketState = {
  items: [],
  orderType: 'dineIn',
  tableNumber: null,
  currentPendingTicketId: null,
  absorbedTicketIds: [],
  copies: {},
  status: 'active',
  subtotal: 0,
  tax: 0,
  total: 0,
  hasReductions: false,
  lastUpdated: null,
  numericInput: '',
  lastHoldTime: null,
  totauxParTva: new Map(),
  tauxTvaMapping: new Map(),
  isTicketMixte: false,
  remiseGlobale: null,
  note: null,
  montantRemise: 0,
  niveauCourant: 0,
  cartBaseline: null,
  cartId: null,
};
