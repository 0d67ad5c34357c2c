import type { ArticleVendu } from './ArticleVendu';
import type { CartItem } from './CartItem';
import type { CartTotals, RemiseGlobale } from './CartTotals';
import type { RemiseDUnites } from './lines/remiserUnites';
import type { OrderType, TicketState } from './TicketState';

/** Every way in which the cart can change. */
export const TICKET_ACTIONS = {
  ADD_ITEM: 'ADD_ITEM',
  SET_NIVEAU_COURANT: 'SET_NIVEAU_COURANT',
  CHANGE_ITEM_SUITE: 'CHANGE_ITEM_SUITE',
  SET_ITEM_NOTE: 'SET_ITEM_NOTE',
  REMOVE_ITEM: 'REMOVE_ITEM',
  UPDATE_QUANTITY: 'UPDATE_QUANTITY',
  DISCOUNT_UNITS: 'DISCOUNT_UNITS',
  CLEAR_CART: 'CLEAR_CART',
  SET_ORDER_TYPE: 'SET_ORDER_TYPE',
  SET_TABLE: 'SET_TABLE',
  SET_CURRENT_PENDING_TICKET_ID: 'SET_CURRENT_PENDING_TICKET_ID',
  SET_TICKET_STATUS: 'SET_TICKET_STATUS',
  LOAD_TICKET: 'LOAD_TICKET',
  LOAD_TICKET_ITEMS: 'LOAD_TICKET_ITEMS',
  SAVE_TICKET: 'SAVE_TICKET',
  HOLD_TICKET: 'HOLD_TICKET',
  RESUME_TICKET: 'RESUME_TICKET',
  SET_NUMERIC_INPUT: 'SET_NUMERIC_INPUT',
  CLEAR_NUMERIC_INPUT: 'CLEAR_NUMERIC_INPUT',
  SAVE_HOLD_QUANTITIES: 'SAVE_HOLD_QUANTITIES',
  UPDATE_ITEMS_TVA: 'UPDATE_ITEMS_TVA',
  RECALCULATE_TVA: 'RECALCULATE_TVA',
  SET_REMISE_GLOBALE: 'SET_REMISE_GLOBALE',
  SET_NOTE: 'SET_NOTE',
  SET_COPIES: 'SET_COPIES',
  FOLLOW_ORDER: 'FOLLOW_ORDER',
} as const;

/** An article on its way into the cart. */
export type Addition = {
  readonly article: ArticleVendu;
  readonly quantity: number;
  /** A typed price, or the unit price that a discount or an offer leads to. */
  readonly customPrice?: number | null;
  readonly tauxTva?: number | null;
  /** The discount on the whole line, in place of the one that `customPrice` implies. */
  readonly remiseDirecte?: number | null;
  /** With `remiseDirecte`: the unit price of an article that has none. */
  readonly prixOriginalLibre?: number | null;
  /** The course that the catalogue gives the article. */
  readonly niveauSuiteDefaut?: number | null;
};

/** Names one line by its id, or any line that looks like this. */
export type LineReference = {
  readonly itemId?: string | null;
  readonly articleId?: string;
  readonly tauxTva?: number | null;
};

/** A line to change or remove, as the screen that shows it knows it. */
export type LineDescription = LineReference & {
  readonly customPrice?: number | null;
  readonly remise?: number | null;
};

type Payloads = {
  ADD_ITEM: Addition;
  SET_NIVEAU_COURANT: { readonly niveau?: number | null };
  CHANGE_ITEM_SUITE: LineReference & { readonly niveau?: number | null };
  SET_ITEM_NOTE: LineReference & { readonly note: string | null };
  REMOVE_ITEM: LineDescription;
  UPDATE_QUANTITY: LineDescription & { readonly quantity: number };
  DISCOUNT_UNITS: RemiseDUnites;
  CLEAR_CART: undefined;
  SET_ORDER_TYPE: { readonly orderType: OrderType };
  SET_TABLE: { readonly tableNumber: string | number | null };
  SET_CURRENT_PENDING_TICKET_ID: { readonly ticketId: string | null };
  SET_TICKET_STATUS: { readonly status: string };
  LOAD_TICKET: Partial<Omit<TicketState, 'tableNumber'>> & { readonly tableNumber?: string | number | null };
  LOAD_TICKET_ITEMS: {
    readonly items: readonly CartItem[];
    readonly remiseGlobale?: RemiseGlobale | null;
    readonly note?: string | null;
    readonly niveauCourant?: number | null;
    readonly absorbedTicketIds?: readonly string[];
    readonly copies?: TicketState['copies'];
    /** The lines are those of a stored ticket: later changes are measured against them. */
    readonly setBaseline?: boolean;
  };
  SAVE_TICKET: Pick<CartTotals, 'subtotal' | 'tax' | 'total' | 'hasReductions'> & Partial<CartTotals>;
  HOLD_TICKET: undefined;
  RESUME_TICKET: undefined;
  SET_NUMERIC_INPUT: string;
  CLEAR_NUMERIC_INPUT: undefined;
  SAVE_HOLD_QUANTITIES: undefined;
  UPDATE_ITEMS_TVA: { readonly items: readonly CartItem[] };
  RECALCULATE_TVA: undefined;
  SET_REMISE_GLOBALE: { readonly remiseGlobale?: RemiseGlobale | null };
  SET_NOTE: { readonly note: string | null };
  SET_COPIES: { readonly copies: TicketState['copies'] };
  /** What another register has changed in the orders that the cart came from. */
  FOLLOW_ORDER: Pick<
    TicketState,
    | ('items' | 'tableNumber' | 'remiseGlobale' | 'note' | 'cartBaseline')
    | ('currentPendingTicketId' | 'absorbedTicketIds' | 'copies')
  >;
};

export type TicketAction = {
  [T in keyof typeof TICKET_ACTIONS]: undefined extends Payloads[T]
    ? { readonly type: T; readonly payload?: undefined }
    : { readonly type: T; readonly payload: Payloads[T] };
}[keyof typeof TICKET_ACTIONS];
