import type { TpeRefundResult } from './TpeRefundResult';

/** What whoever asks a terminal for money is given. */
export type Asking = {
  /** Tells the operator how it stands. */
  readonly say: (status: string) => void;
  /** Sends the request itself: from then on the money may have gone back. */
  readonly ask: <R>(send: () => Promise<R>) => Promise<R>;
};

/** What a terminal makes of it; a failure that it throws is one before anything was sent, unless the error says more. */
export type Answer = Omit<TpeRefundResult, 'type' | 'amountCents' | 'modePaiementId' | 'paiementId'>;
