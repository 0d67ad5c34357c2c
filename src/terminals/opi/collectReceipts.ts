import type { TpeDriver } from '../TpeDriver';

/** The terminal prints its receipts one by one while it is asked. Not all of them say whose copy they are. */
export function collectReceipts(terminal: Pick<TpeDriver, 'addEventListener'>) {
  const receipts: { receiptClient?: string; receiptMerchant?: string } = {};
  const { remove } = terminal.addEventListener('receiptReceived', ({ text, ticketType }) => {
    if (!text.trim()) return;
    const isMerchants = ticketType === 'MerchantReceipt' || receipts.receiptClient !== undefined;
    receipts[isMerchants ? 'receiptMerchant' : 'receiptClient'] = text;
  });
  return { receipts, remove };
}
