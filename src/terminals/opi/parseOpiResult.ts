import { getDeviseActive } from '../../data/money/getDeviseActive';
import { inCents } from '../inCents';
import { NO_ANSWER } from '../NO_ANSWER';
import type { TpeTransactionResult } from '../TpeTransactionResult';
import type { OpiCardServiceResponse } from './extractCardServiceResponse';
import { translateOpiError } from './translateOpiError';

/** A terminal's answer, or what stands for it when the terminal never had the request. */
export type OpiOutcome = Pick<OpiCardServiceResponse, 'overallResult'> & Partial<OpiCardServiceResponse>;

/** Receipts aren't part of the answer: they come as events while the guest pays. */
export function parseOpiResult(response: OpiOutcome | null | undefined): TpeTransactionResult {
  if (!response) return NO_ANSWER;
  const success = response.overallResult === 'Success';
  const reason = response.hostDeclineReason || response.terminalDeclineReason || response.overallResult;
  return {
    success,
    result: success ? 'SUCCESS' : 'FAILURE',
    pendingCommit: false,
    authorizedAmount: inCents(Number.parseFloat(response.totalAmount || '0')) || 0,
    currency: response.currency || getDeviseActive().code,
    receiptClient: null,
    receiptMerchant: null,
    transactionRef: response.trxReferenceNumber || null,
    acqTransRef: response.approvalCode || null,
    sixTrxRefNum: null,
    brandName: response.cardCircuit || null,
    errorMessage: success ? null : translateOpiError(reason),
    resultCode: reason,
    approvalCode: response.approvalCode || null,
    maskedCardNumber: response.maskedCardNumber || null,
    stan: response.stan || null,
    terminalId: response.terminalId || null,
  };
}
