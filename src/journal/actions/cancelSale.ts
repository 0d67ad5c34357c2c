import { answerOr } from '../../data/answerOr';
import { TicketService } from '../../tickets/TicketService';
import type { TpeRefundResult } from '../refund/TpeRefundResult';
import { TpeRefundService } from '../refund/TpeRefundService';
import { readSale } from './readSale';

type Cancelling = {
  readonly motif: string;
  /** Hears how the refund stands; never called when no terminal is asked. */
  readonly onStatus: (status: string) => void;
};

/** Cancels a sale whose money the guest has back, or won't have back by a terminal. */
export async function cancelWithoutRefund(id: string, motif: string): Promise<void> {
  // Another register may have been quicker while the terminal was at work.
  if (TicketService.getTicketById(id)?.annule) return;
  if (!(await TicketService.cancelTicket(id, motif))) throw new Error("Échec de l'annulation");
}

/**
 * Gives the card money of a sale back and cancels it. When the refund doesn't succeed the sale stays as it is: the
 * result says why. Started again after a failure, this only does what is still missing.
 */
export async function cancelSale(id: string, { motif, onStatus }: Cancelling): Promise<TpeRefundResult> {
  const refund = await TpeRefundService.refundTicket(readSale(id, { annule: false }), { onStatus });
  if (!refund.success) return refund;
  if (!refund.skipped) {
    const isWritten = await answerOr(false, 'Remboursement TPE non enregistré:', () =>
      TpeRefundService.persistRefundOnTicket(id, refund),
    );
    if (!isWritten)
      throw new Error(
        'Le remboursement terminal est fait, mais impossible de sauvegarder le ticket de crédit/reversal.',
      );
  }
  await cancelWithoutRefund(id, motif);
  return refund;
}
