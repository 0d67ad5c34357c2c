import { NexiOpiService } from '../NexiOpiService';

/** The terminal prints its receipts while the guest pays. Not all of them say whose copy they are. */
export function collectReceipts() {
  const receipts: { receiptClient?: string; receiptMerchant?: string } = {};
  const { remove } = NexiOpiService.addEventListener('receiptReceived', ({ text, ticketType }) => {
    if (!text.trim()) return;
    const isMerchants = ticketType === 'MerchantReceipt' || receipts.receiptClient !== undefined;
    receipts[isMerchants ? 'receiptMerchant' : 'receiptClient'] = text;
  });
  return { receipts, remove };
}
