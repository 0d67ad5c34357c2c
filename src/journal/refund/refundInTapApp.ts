/*
 * Checks the platform and the payment's reference first, then sends one refund through the
 * caller's `ask` and turns the response into an `Answer`. What is missing before the request is
 * thrown as a `TpeError`, while a refusal by the app is returned, so that its `answerLost` reaches
 * the caller.
 */
import { generateUUID } from '../../data/generateUUID';
import { i18n } from '../../i18n/i18n';
import { newReference } from '../../payment/card/newReference';
import { platform } from '../../platform/platform';
import { TapOnMobileService } from '../../terminals/apps/TapOnMobileService';
import { TpeError } from '../../terminals/TpeError';
import type { Answer, Asking } from './Asking';
import type { Paiement } from './refundContext';
import { referenceOf } from './reversalOf';

/** Gives back a card that was tapped on this very device. */
export async function refundInTapApp(
  paiement: Paiement,
  amountCents: number,
  { say, ask }: Asking,
): Promise<Answer> {
  if (platform.os !== 'android') throw new TpeError('TapOnMobile nécessite Android.');
  const paymentSolutionReference = referenceOf(paiement);
  if (!paymentSolutionReference)
    throw new TpeError('Référence de transaction TapOnMobile introuvable pour ce paiement.');
  say(i18n.t('services.tpeRefund.connecting'));
  // The app is given the amount in whole units, so 2200 cents go out as 22. Reference and session
  // id are made anew with each call.
  const response = await ask(() =>
    TapOnMobileService.refundPayment({
      amount: amountCents / 100,
      paymentSolutionReference,
      reference: newReference('REFUND'),
      sessionId: generateUUID(),
    }),
  );
  if (response.result !== 'WPI_RESULT_SUCCESS') {
    // `remark` goes first, then `errorCondition`; the fixed sentence only stands in when both are
    // empty.
    const { remark, errorCondition, answerLost } = response;
    const error = remark || errorCondition || 'Le terminal TapOnMobile a refusé le remboursement.';
    return { success: false, error, answerLost };
  }
  return {
    success: true,
    receiptClient: response.receipt?.formatted?.client,
    receiptMerchant: response.receipt?.formatted?.merchant,
    transactionRef: response.paymentSolutionReference,
    terminalIdentifier: response.terminalIdentifier,
    brandName: response.brandName,
    authorizedAmount: response.authorizedAmount ?? amountCents,
  };
}
