import type { TpeTransactionResult } from './TpeTransactionResult';

export type Told = TpeTransactionResult | 'notCharged';

/**
 * What can be found out later about a payment whose answer was lost. Terminal, cart and stored payment know it by the same
 * id.
 */
export type Recall = {
  /** No payment counts that the register hasn't confirmed: an answer that was lost before that leaves no doubt. */
  readonly isConfirmed?: boolean;
  /** Where the terminal in use is, when it answers with the payment that it holds if it is asked for the same again. */
  readonly repeatsAt?: () => string;
  /** Waits until the terminal tells. Whoever has had enough of that ends it, and with it a payment that still goes on. */
  find(id: string, enough: AbortSignal): Promise<Told | 'unknown'>;
  /** The money is saved with its cart, or the operator has said whether the card paid. */
  end(id: string, wasMade: boolean): Promise<void>;
};
