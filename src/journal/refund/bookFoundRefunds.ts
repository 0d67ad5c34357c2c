import { generateUUID } from '../../data/generateUUID';
import { createQueue } from '../../platform/createQueue';
import { NexiOpiService } from '../../terminals/NexiOpiService';
import { openPaymentEvents } from '../../terminals/openPaymentEvents';
import { nexiPayments, type OpenPayment, refundSale } from '../../terminals/opi/nexiPayments';
import { openRefunds } from './openRefunds';
import { refundClaim } from './refundClaim';
import { storeRefund } from './storeRefund';
import type { TpeRefundResult } from './TpeRefundResult';

const inTurn = createQueue();

async function book(ticketId: string, answer: NonNullable<OpenPayment['answer']>): Promise<void> {
  const refund = await openRefunds.find(ticketId);
  // Without one it stands on its ticket already.
  if (!refund) return;
  const told = NexiOpiService.parseTransactionResult(answer);
  if (!told.success) {
    refundClaim.giveBack(ticketId);
    return openRefunds.end(ticketId);
  }
  const { type, amountCents, modePaiementId, result: known } = refund;
  const { transactionRef, terminalId, brandName, authorizedAmount } = told;
  const result: TpeRefundResult = known ?? {
    success: true,
    type,
    amountCents,
    modePaiementId,
    paiementId: generateUUID(),
    transactionRef,
    terminalIdentifier: terminalId,
    brandName,
    authorizedAmount,
  };
  // Under the same id whenever the register ends.
  if (!known) await openRefunds.approve(ticketId, { ...refund, result });
  await storeRefund(ticketId, result);
}

/** Writes refunds down on their tickets whose answer was lost, once a Nexi terminal has told how they ended. */
export function bookFoundRefunds(): Promise<void> {
  return inTurn(async () => {
    for (const { sale, answer } of await nexiPayments.read()) {
      const ticketId = refundSale.ticketIn(sale);
      if (!ticketId || !answer) continue;
      await book(ticketId, answer);
      await nexiPayments.forget(sale);
    }
  });
}

/** Does so now, and whenever the terminal is asked before something else is sent there. Returns the function that ends it. */
export function followFoundRefunds(): () => void {
  const follow = () => {
    bookFoundRefunds().catch((error) => console.error('Remboursement TPE retrouvé, non enregistré:', error));
  };
  follow();
  return openPaymentEvents.on('told', follow);
}
