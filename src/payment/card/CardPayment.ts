import type { ModeChoisi, PaymentEntry } from '../../cart/paiements/PaymentEntry';

/** A payment that a card terminal is asked for. */
export type CardPayment = {
  readonly mode: ModeChoisi;
  /** All that remains to pay; negative when it is given back. */
  readonly montant: number;
  /** What the guest gives on top. */
  readonly tip: number;
  /** Tells the sale from every other, and stays the same from one try to the next. A part stands behind its sale and a stroke. */
  readonly sale: string;
};

/** The terminal has taken the card, and nothing can take that back any more. */
export type CardTaken = {
  /** The payment first, then its tip. */
  readonly entries: readonly PaymentEntry[];
  /** The guest must sign the merchant's receipt before the sale ends. */
  readonly mustSign?: boolean;
  /** To be called once the sale holds the money for good. */
  readonly onStored?: () => Promise<void>;
};
