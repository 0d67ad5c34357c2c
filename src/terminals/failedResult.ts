import { TpeError } from './TpeError';
import type { TpeTransactionResult } from './TpeTransactionResult';
import { terminalErrorText } from './terminalErrorText';

/** The code of a payment that the cashier cancelled, where the driver's error names it. */
const CANCELLED = 'API_CANCEL_ECR';

/** What stands for the outcome of a payment that failed before the terminal could decide, or while it did. */
export function failedResult(error: unknown): TpeTransactionResult {
  const known = error instanceof TpeError ? error : null;
  return {
    success: false,
    result: 'FAILURE',
    pendingCommit: false,
    errorMessage: terminalErrorText(error),
    resultCode: known?.resultCode === CANCELLED ? CANCELLED : 'EXCEPTION',
    receiptClient: null,
    receiptMerchant: null,
    answerLost: known?.answerLost ?? false,
    ...(known?.isSilent && { isSilent: true }),
    ...(known?.isEarlier && { isEarlier: true }),
  };
}
