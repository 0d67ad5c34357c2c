import type { TpeTransactionResult } from './TpeTransactionResult';

/** How the payment dialog takes a card payment, whichever driver does it. */
export type TpePaymentHook = {
  /**
   * Amounts are in the currency, not in cents. Never fails: a failure is a result too. A Nexi terminal is given the same
   * reference for each try of a sale, and another one for each other sale.
   */
  startPayment(
    amount: number,
    reference: string,
    type?: 'purchase' | 'credit',
    tip?: number,
    tipAllowed?: boolean,
    /** The terminal is connected, and is asked now. */
    onReady?: () => void,
  ): Promise<TpeTransactionResult>;
  commitTransaction(): Promise<unknown>;
  rollbackTransaction(): Promise<void>;
  /** Closes the terminal's day. */
  balance(): Promise<unknown>;
  readonly isAvailable: boolean;
};
