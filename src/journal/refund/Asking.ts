import type { Ask } from '../../terminals/refunds/CardRefunds';
import type { TpeRefundResult } from './TpeRefundResult';

/** What whoever asks a terminal for money is given. */
export type Asking = {
  /** Tells the operator how it stands. */
  readonly say: (status: string) => void;
  readonly ask: Ask;
};

/** What a terminal makes of it; a failure that it throws is one before anything was sent, unless the error says more. */
export type Answer = Omit<TpeRefundResult, 'type' | 'amountCents' | 'modePaiementId' | 'paiementId'>;
