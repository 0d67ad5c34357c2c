import { platform } from '../../platform/platform';
import { storedJson } from '../../platform/storedJson';
import type { YavinRefund } from './refundAtYavin';
import type { TpeRefundResult } from './TpeRefundResult';

/** A refund that a terminal was asked for, and that isn't stored with its ticket. */
export type OpenRefund = {
  readonly type: 'credit' | 'reversal';
  readonly amountCents: number;
  /** Of the payment that is given back. */
  readonly modePaiementId: string | null;
  /** A Yavin terminal can be asked the same again: it answers with the refund that it holds. */
  readonly yavin?: YavinRefund;
  /** The money went back. Without it, nobody knows. */
  readonly result?: TpeRefundResult;
};

const keyOf = (ticketId: string) => `tpe_refund_${ticketId}`;

/** Remembers over a power cut what the terminals were asked to give back, so that no money goes back twice. */
class OpenRefunds {
  /** Refunds that were approved while the disk took nothing. */
  readonly #unsaved = new Map<string, OpenRefund>();

  async find(ticketId: string): Promise<OpenRefund | null> {
    const unsaved = this.#unsaved.get(ticketId);
    if (unsaved) return unsaved;
    return storedJson<OpenRefund | null>(keyOf(ticketId), null);
  }

  /** Before the terminal is asked; when this fails, it must not be. */
  async begin(ticketId: string, refund: OpenRefund): Promise<void> {
    await platform.keyValue.set(keyOf(ticketId), JSON.stringify(refund));
  }

  async approve(ticketId: string, refund: OpenRefund & { readonly result: TpeRefundResult }): Promise<void> {
    this.#unsaved.set(ticketId, refund);
    try {
      await this.begin(ticketId, refund);
      this.#unsaved.delete(ticketId);
    } catch (error) {
      console.error('Remboursement TPE gardé en mémoire seulement:', error);
    }
  }

  /** It was refused, or is stored with its ticket. */
  async end(ticketId: string): Promise<void> {
    this.#unsaved.delete(ticketId);
    try {
      await platform.keyValue.remove(keyOf(ticketId));
    } catch (error) {
      console.error('Remboursement TPE terminé, mais toujours noté comme ouvert:', error);
    }
  }
}

export const openRefunds = new OpenRefunds();
