import type { TpeTransactionResult } from '../TpeTransactionResult';

export type Refund = {
  /** Of the sale whose card money goes back. */
  readonly ticketId: string;
  /** A reversal takes the payment itself back, a credit is a new transaction. */
  readonly type: 'credit' | 'reversal';
  readonly amountCents: number;
  /** Of the payment that a reversal takes back. */
  readonly transSeq: string | null;
};

/** Sends the request itself: from then on the money may have gone back. */
export type Ask = <R>(send: () => Promise<R>) => Promise<R>;

/** How a terminal's driver gives a card its money back. */
export type CardRefunds = {
  /** False when the terminal isn't set up. */
  connect(): Promise<boolean>;
  giveBack(refund: Refund, ask: Ask): Promise<TpeTransactionResult>;
  /** Asks what became of one that was cut short, where the terminal still knows: `openPaymentEvents` tells of it. */
  findLost?(takenAway: AbortSignal): Promise<void>;
};
