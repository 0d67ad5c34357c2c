import { platform } from '../../platform/platform';
import type { SentPayment } from './judgeRepeatedAnswer';
import type { OpiOutcome } from './parseOpiResult';

export type OpenPayment = SentPayment & {
  /** Stays the same from one try to the next, and differs from that of every other sale. */
  readonly sale: string;
  /** Once the terminal has taken the card. */
  readonly answer?: OpiOutcome;
};

const STORE = 'nexi_open_payment';

/** Once the terminal has answered, the payment goes on whatever the disk says. */
async function note(payment: OpenPayment | null): Promise<void> {
  try {
    await (payment ? platform.keyValue.set(STORE, JSON.stringify(payment)) : platform.keyValue.remove(STORE));
  } catch (error) {
    console.error('Nexi: paiement en cours non noté:', error);
  }
}

/** Remembers over a power cut what a card was asked for, so that it doesn't pay its sale twice. */
export const openPayment = {
  async read(): Promise<OpenPayment | null> {
    const stored = await platform.keyValue.get(STORE);
    return stored ? JSON.parse(stored) : null;
  },

  /** The terminal isn't asked when this can't be noted. */
  async during(payment: OpenPayment, ask: () => Promise<OpiOutcome>): Promise<OpiOutcome> {
    await platform.keyValue.set(STORE, JSON.stringify(payment));
    return openPayment.settledBy(payment, ask);
  },

  /** A payment whose answer is there stays until the next one: it may not be stored with its sale yet. */
  async settledBy(payment: OpenPayment, find: () => Promise<OpiOutcome>): Promise<OpiOutcome> {
    let answer: OpiOutcome | null = null;
    try {
      answer = await find();
      return answer;
    } finally {
      await note(answer?.overallResult === 'Success' ? { ...payment, answer } : null);
    }
  },
};
