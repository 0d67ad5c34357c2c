/*
 * Turns the SDK's raw transaction into the result that the rest of the register works with. Gaps
 * are filled with false, 0 or null, and a failure whose outcome is unknown is marked, so that it
 * can be told from a plain refusal.
 */
import { getDeviseActive } from '../../data/money/getDeviseActive';
import type { TimTransaction } from '../../platform/WorldlineTim';
import { NO_ANSWER } from '../NO_ANSWER';
import { TpeLogService } from '../TpeLogService';
import type { TpeTransactionResult } from '../TpeTransactionResult';

/** With these the SDK says that it doesn't know whether the card was charged. */
const OUTCOME_UNKNOWN = [
  'HOST_TIMEOUT_OUTCOME_UNKNOWN',
  'API_CONNECTION_LOST_TERMINAL',
  'API_TIMEOUT_TERMINAL',
];

export function parseTimResult(raw: TimTransaction | null | undefined): TpeTransactionResult {
  if (!raw) return NO_ANSWER;
  const own = getDeviseActive().code;
  // A transaction without a currency gets the register's own. A different one is only logged, and
  // the result keeps the terminal's currency.
  const currency = raw.currency || own;
  if (currency !== own) {
    TpeLogService.warn('transaction', `Devise du terminal (${currency}) differente de la caisse (${own})`);
  }
  const success = raw.result === 'SUCCESS';
  // The || also turns empty texts into null. The key answerLost exists only for a result other
  // than SUCCESS with one of the codes above: API_TIMEOUT_TERMINAL sets it, DECLINED_GENERIC
  // doesn't.
  return {
    success,
    result: raw.result,
    pendingCommit: raw.pendingCommit || false,
    authorizedAmount: raw.authorizedAmount || 0,
    tipAmount: raw.tipAmount || 0,
    currency,
    receiptClient: raw.receipts?.client || null,
    receiptMerchant: raw.receipts?.merchant || null,
    transactionRef: raw.transactionRef || null,
    acqTransRef: raw.acqTransRef || null,
    sixTrxRefNum: raw.sixTrxRefNum || null,
    transSeq: raw.transSeq || null,
    brandName: raw.brandName || null,
    cvm: raw.cvm || null,
    signatureRequired: raw.signatureRequired === true,
    errorMessage: raw.errorMessage || null,
    resultCode: raw.resultCode || null,
    ...(!success && OUTCOME_UNKNOWN.includes(raw.resultCode ?? '') && { answerLost: true }),
  };
}
