import { messageOf } from '../platform/messageOf';
import { failedResult } from './failedResult';
import type { TpeDriver } from './TpeDriver';
import { TpeLogService } from './TpeLogService';
import type { TpeTransactionResult } from './TpeTransactionResult';

/** A payment from its first step on, which makes the terminal ready. Whatever fails is a result too. */
export async function attemptPayment(
  driver: TpeDriver,
  pay: (cancelled: AbortSignal) => Promise<TpeTransactionResult>,
): Promise<TpeTransactionResult> {
  try {
    return await pay(driver.nextCancel);
  } catch (error) {
    console.error('TPE: paiement échoué:', error);
    TpeLogService.error('transaction', `Paiement échoué: ${messageOf(error)}`);
    return failedResult(error);
  }
}
