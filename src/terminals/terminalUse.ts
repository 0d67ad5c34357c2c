import { i18n } from '../i18n/i18n';
import { untilAborted } from '../platform/time/untilAborted';
import { TpeError } from './TpeError';

/**
 * The register's terminal does one thing at a time: a payment with its confirmation, a refund, a closing, a connection
 * test. Each of them could end the connection under another one.
 */
class TerminalUse {
  #current: AbortController | null = null;

  get isBusy(): boolean {
    return this.#current !== null;
  }

  /**
   * Runs the operation, or fails at once with "terminal busy" while another one runs. When the terminal is taken away
   * meanwhile, this fails with the signal's reason; the operation must then leave the terminal alone.
   */
  async run<R>(operation: (takenAway: AbortSignal) => Promise<R>): Promise<R> {
    if (this.#current) throw new TpeError(i18n.t('modals.tpeControl.transactionStatus.BUSY'));
    const use = new AbortController();
    this.#current = use;
    try {
      return await untilAborted(use.signal, operation(use.signal));
    } finally {
      if (this.#current === use) this.#current = null;
    }
  }

  /**
   * The way out of a terminal that hangs: what runs fails now, and the next operation may begin. False when nothing
   * ran.
   */
  takeAway(): boolean {
    const use = this.#current;
    this.#current = null;
    use?.abort(new TpeError(i18n.t('modals.tpeControl.errors.interrupted'), { answerLost: true }));
    return use !== null;
  }
}

export const terminalUse = new TerminalUse();
