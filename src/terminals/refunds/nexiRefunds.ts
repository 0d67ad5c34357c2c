/*
 * Gives card money back through the Nexi service and adds the receipts collected during the refund
 * to the result.
 */
import { getDeviseActive } from '../../data/money/getDeviseActive';
import { NexiOpiService } from '../NexiOpiService';
import { collectReceipts } from '../opi/collectReceipts';
import { refundSale } from '../opi/nexiPayments';
import type { CardRefunds } from './CardRefunds';

export const nexiRefunds: CardRefunds = {
  async connect() {
    // Settings are loaded only when there is no connection yet.
    if (!NexiOpiService.isConnected && !NexiOpiService._loadConfigFromRealm()) return false;
    await NexiOpiService.makeReady(NexiOpiService.nextCancel);
    return true;
  },

  async findLost(takenAway) {
    await NexiOpiService.makeReady(takenAway);
    await NexiOpiService.findLostAnswer(takenAway);
  },

  async giveBack({ ticketId, amountCents, type }, ask) {
    // Collecting starts before the payment, so that receipts arriving during it are caught;
    // `finally` ends it after a failure too.
    const collecting = collectReceipts(NexiOpiService);
    try {
      const sale = refundSale.of(ticketId);
      const answer = await NexiOpiService.startPayment(amountCents, getDeviseActive().code, type, sale, ask);
      return { ...NexiOpiService.parseTransactionResult(answer), ...collecting.receipts };
    } finally {
      collecting.remove();
    }
  },
};
