import type { TicketState } from './TicketState';

/** The cart as screens see it. */
export type Cart = TicketState & {
  readonly hasItems: boolean;
  /** Of units, not of lines. */
  readonly itemCount: number;
  /** How much of the article's first line isn't on hold. */
  readonly getModifiableQuantity: (articleId: string) => number;
  readonly canModifyQuantity: (articleId: string) => boolean;
  readonly canRemoveItem: (articleId: string) => boolean;
  /** All lines follow the order type with their VAT, also those that were there before it was chosen. */
  readonly forceProfileOnTicket: boolean;
};
