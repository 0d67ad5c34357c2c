import type { TpeDriverEvents } from './TpeDriverEvents';
import type { TpeTransactionResult } from './TpeTransactionResult';

/**
 * What every driver of a physical terminal offers. Its state is that of the whole register: not initialised,
 * initialised, connected, logged in. Whatever speaks to the terminal fails with a message for the cashier; a refusal
 * by the terminal or the bank is no failure, but a result.
 */
export interface TpeDriver {
  isAvailable(): boolean;
  /** Makes the terminal ready in the background. Never fails: false when it couldn't. */
  autoConnect(delay?: number, attempts?: number, tag?: string): Promise<boolean>;
  /** `dispose` ends it. */
  readonly isAutoConnecting: boolean;
  /** The outcome of the automatic connection that runs; false at once when none does. */
  waitForAutoConnect(): Promise<boolean>;
  /** Null when the terminal isn't set up. */
  _loadConfigFromRealm(): object | null;
  initialize(config: object): Promise<unknown>;
  connect(): Promise<unknown>;
  disconnect(): Promise<unknown>;
  reconnect(): Promise<true>;
  login(): Promise<unknown>;
  logout(): Promise<unknown>;
  /** Opens the terminal's shift, where it has one. */
  activate(): Promise<unknown>;
  deactivate(): Promise<unknown>;
  /** Answers what `parseTransactionResult` reads. */
  startPayment(
    amountCents: number,
    currency?: string,
    type?: 'purchase' | 'credit' | 'reversal',
  ): Promise<unknown>;
  commit(): Promise<unknown>;
  rollback(): Promise<unknown>;
  /** Ends the payment under way, also one that waits to be sent. */
  cancel(): Promise<unknown>;
  /**
   * Aborted by the next `cancel`, with the error to fail with. Who makes the terminal ready for a payment takes it
   * before, and doesn't send the payment once it is aborted.
   */
  readonly nextCancel: AbortSignal;
  /** Closes the terminal's day. */
  balance(): Promise<unknown>;
  getStatus(): Promise<object>;
  isReady(): Promise<boolean>;
  readonly isConnected: boolean;
  /** Forgets everything, the listeners too. */
  dispose(): Promise<unknown>;
  addEventListener<E extends keyof TpeDriverEvents>(
    name: E,
    callback: (payload: TpeDriverEvents[E]) => void,
  ): { remove(): void };
  removeAllListeners(): void;
  /** The text for the cashier: the code's own, else the message, else a general one. */
  translateError(code: string | null | undefined, message?: string | null): string;
  parseTransactionResult(raw: unknown): TpeTransactionResult;
}
