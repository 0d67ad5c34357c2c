import { messageOf } from '../platform/messageOf';
import { untilAborted } from '../platform/time/untilAborted';
import { wait } from '../platform/time/wait';
import { TpeError } from './TpeError';

const ATTEMPTS = 3;
const PAUSE = 2000;

type Connecting = {
  /** Wraps each step, so that a payment that was given up doesn't go on connecting under the next one. */
  connect(step: <R>(work: Promise<R>) => Promise<R>): Promise<void>;
  /** Hears of each attempt, as in "2/3". */
  onAttempt(attempt: string): void;
  onFailure(text: string): void;
};

/** Three attempts with ever longer pauses between them, unless the cashier cancels. */
export async function reconnectPatiently(cancelled: AbortSignal, connecting: Connecting): Promise<true> {
  for (let attempt = 1; ; attempt++) {
    connecting.onAttempt(`${attempt}/${ATTEMPTS}`);
    try {
      await connecting.connect((work) => untilAborted(cancelled, work));
      return true;
    } catch (error) {
      cancelled.throwIfAborted();
      const text = messageOf(error);
      connecting.onFailure(text);
      if (attempt === ATTEMPTS) {
        throw new TpeError(`Reconnexion échouée après ${ATTEMPTS} tentatives: ${text}`);
      }
      await untilAborted(cancelled, wait(PAUSE * attempt));
    }
  }
}
