import type { YavinAnswer } from './YavinAnswer';
import type { YavinPaymentResult } from './YavinPaymentResult';
import { approvedPayment, refusedPayment } from './yavinResults';

/** An answer that says neither yes nor no approves when it names the transaction. */
function isApproved({ status, success, transactionId }: YavinAnswer): boolean {
  if (status === 'ok' || success === true) return true;
  return success !== false && status !== 'ko' && Boolean(transactionId);
}

export function mapTransactionResponse(
  answer: YavinAnswer,
  idempotentUuid: string,
  amount: number,
  timestamp: string,
): YavinPaymentResult {
  return isApproved(answer)
    ? approvedPayment(answer, { idempotentUuid, amount, timestamp })
    : refusedPayment(answer, idempotentUuid);
}
