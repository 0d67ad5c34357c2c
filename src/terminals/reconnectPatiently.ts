import { messageOf } from '../platform/messageOf';
import { TpeError } from './TpeError';
import { tryPatiently } from './tryPatiently';

const ATTEMPTS = 3;

type Connecting = {
  /** Wraps each step, so that a payment that was given up doesn't go on connecting under the next one. */
  connect(step: <R>(work: Promise<R>) => Promise<R>): Promise<void>;
  /** Hears of each attempt, as in "2/3". */
  onAttempt(attempt: string): void;
  onFailure(text: string): void;
};

/** Three attempts with ever longer pauses between them, unless the cashier cancels. */
export async function reconnectPatiently(cancelled: AbortSignal, connecting: Connecting): Promise<true> {
  let text = '';
  const isConnected = await tryPatiently({
    attempts: ATTEMPTS,
    pause: 2000,
    ended: cancelled,
    async attempt(step, number) {
      connecting.onAttempt(`${number}/${ATTEMPTS}`);
      await connecting.connect(step);
    },
    onFailure(error) {
      text = messageOf(error);
      connecting.onFailure(text);
    },
  });
  if (!isConnected) throw new TpeError(`Reconnexion échouée après ${ATTEMPTS} tentatives: ${text}`);
  return true;
}
