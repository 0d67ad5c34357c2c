import type { ModeChoisi, PaymentEntry } from '../../cart/paiements/PaymentEntry';

/** A payment that a card terminal is asked for. */
export type CardPayment = {
  readonly mode: ModeChoisi;
  /** All that remains to pay; negative when it is given back. */
  readonly montant: number;
  /** What the guest gives on top. */
  readonly tip: number;
  /** The terminal, the cart and the sale know the payment by it. */
  readonly id: string;
  /** A terminal that lost its answer is asked for the same once more: the card may have been charged already. */
  readonly isRepeated?: boolean;
};

/** The terminal has taken the card, and nothing can take that back any more. */
export type CardTaken = {
  /** The payment first, then its tip. */
  readonly entries: readonly PaymentEntry[];
  /** The guest must sign the merchant's receipt before the sale ends. */
  readonly mustSign?: boolean;
};
