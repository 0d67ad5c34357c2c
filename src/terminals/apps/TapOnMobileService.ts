/*
 * Takes and refunds card payments by opening the Worldline payment app and reading what it
 * returns. Payment and refund each build a request in cents, and both go through
 * `_launchTransaction`, which sends it as JSON and turns a missing or unreadable answer into a
 * failure of the same shape. Callers therefore look at `result` and, on a failure, at
 * `answerLost`.
 */
import { getDeviseActive } from '../../data/money/getDeviseActive';
import { AnswerLostError } from '../../platform/AnswerLostError';
import { messageOf } from '../../platform/messageOf';
import { platform } from '../../platform/platform';
import type { ActivityResult } from '../../platform/StartActivity';
import { inCents } from '../inCents';
import { openPaymentApp } from './openPaymentApp';
import { readWpiResponse } from './readWpiResponse';
import type { WpiResponse } from './WpiResponse';

type Payment = {
  /** In the currency, not in cents; the tip too. */
  readonly amount: number;
  readonly reference: string;
  readonly sessionId: string;
};

/**
 * `answerLost` is left out rather than set to false when nothing was lost.
 */
const failure = (errorCondition: string, remark: string, answerLost = false): WpiResponse => ({
  result: 'FAILURE',
  errorCondition,
  remark,
  ...(answerLost && { answerLost }),
});

const requestOf = ({ amount, reference }: Payment) => ({
  currency: getDeviseActive().code,
  requestedAmount: inCents(amount),
  reference,
  receiptFormat: ['FORMATTED'],
});

/** Cards tapped on this very device, in the Worldline payment app. Nothing here throws. */
export const TapOnMobileService = {
  // A tip of 0 is still sent as 0; only null or an omitted tip leaves the field out.
  startPayment({ tipAmount = null, ...payment }: Payment & { readonly tipAmount?: number | null }) {
    const request = {
      ...requestOf(payment),
      ...(tipAmount !== null && { tipAmount: inCents(tipAmount) }),
    };
    return TapOnMobileService._launchTransaction('WPI_SVC_PAYMENT', request, payment.sessionId);
  },

  /** Without the reference of a payment, money is given back that no payment is known for. */
  refundPayment({
    paymentSolutionReference,
    ...payment
  }: Payment & { readonly paymentSolutionReference?: string | null }) {
    // An empty reference is left out like a missing one.
    const request = {
      ...requestOf(payment),
      ...(paymentSolutionReference && { paymentSolutionReference }),
    };
    return TapOnMobileService._launchTransaction('WPI_SVC_REFUND', request, payment.sessionId);
  },

  async _launchTransaction(
    serviceType: 'WPI_SVC_PAYMENT' | 'WPI_SVC_REFUND',
    request: object,
    sessionId: string,
  ): Promise<WpiResponse> {
    if (platform.os !== 'android') return failure('UNSUPPORTED_PLATFORM', 'TapOnMobile nécessite Android');
    let answer: ActivityResult;
    try {
      answer = await openPaymentApp({
        action: 'com.worldline.payment.action.PROCESS_TRANSACTION',
        extras: {
          WPI_SERVICE_TYPE: serviceType,
          WPI_REQUEST: JSON.stringify(request),
          WPI_VERSION: '2.2',
          WPI_SESSION_ID: sessionId,
        },
      });
    } catch (error) {
      // Only an `AnswerLostError` leaves the outcome open. Other errors, such as no payment app on
      // the device, count as a plain failure.
      return failure('EXCEPTION', messageOf(error), error instanceof AnswerLostError);
    }
    const written = answer.extras?.WPI_RESPONSE;
    // The app had been opened by now, so an absent or empty answer may hide a charge. The same
    // holds for the unreadable ones below.
    if (!written) return failure('NO_RESPONSE', 'No response from TapOnMobile', true);
    try {
      return readWpiResponse(written) ?? failure('PARSING_ERROR', 'Réponse illisible', true);
    } catch (error) {
      return failure('PARSING_ERROR', messageOf(error), true);
    }
  },
};
