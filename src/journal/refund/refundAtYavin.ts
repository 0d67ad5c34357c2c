import { generateUUID } from '../../data/generateUUID';
import { i18n } from '../../i18n/i18n';
import { newReference } from '../../payment/card/newReference';
import { YavinLocalApiService } from '../../terminals/yavin/YavinLocalApiService';
import type { Answer, Asking } from './Asking';
import type { RefundContext } from './refundContext';

/** What a Yavin terminal is asked for; with the same key it gives the money back once, however often it is asked. */
export type YavinRefund = {
  readonly transactionType: 'REFUND' | 'REVERSAL';
  /** In cents, like the tip. */
  readonly amount: number;
  readonly giftAmount: number;
  readonly reference: string;
  readonly idempotentUuid: string;
  readonly receiptTicketJson: string | null;
};

/** A reversal when it names the transaction that it takes back. */
export function yavinRefund(
  { baseCents, tipCents, amountCents }: RefundContext,
  transactionId: string | null = null,
): YavinRefund {
  const isWhole = baseCents + tipCents === amountCents;
  const amount = isWhole ? baseCents : amountCents;
  const giftAmount = isWhole ? tipCents : 0;
  const taken = { transactionId, amount, ...(giftAmount > 0 && { giftAmount }) };
  return {
    transactionType: transactionId ? 'REVERSAL' : 'REFUND',
    amount,
    giftAmount,
    reference: newReference(transactionId ? 'REVERSAL' : 'REFUND'),
    idempotentUuid: generateUUID(),
    receiptTicketJson: transactionId ? JSON.stringify(taken) : null,
  };
}

/** Gives money back at a Yavin terminal. One that was asked before keeps what it did to itself until it answers. */
export async function refundAtYavin(
  refund: YavinRefund,
  wasAsked: boolean,
  { say, ask }: Asking,
): Promise<Answer> {
  const { t } = i18n;
  const host = YavinLocalApiService.getConfiguredHostFromRealm();
  if (!host) return { success: false, error: t('services.tpeRefund.yavinNoAddress'), answerLost: wasAsked };
  const isReversal = refund.transactionType === 'REVERSAL';
  say(t(isReversal ? 'services.tpeRefund.yavinReversal' : 'services.tpeRefund.yavinRefund'));
  const answer = await ask(() => YavinLocalApiService.startPayment({ ...refund, host }));
  if (answer.success && answer.status === 'SUCCESS')
    return {
      success: true,
      receiptClient: answer.clientCardTicket,
      receiptMerchant: answer.merchantCardTicket,
      transactionRef: answer.transactionId,
      terminalIdentifier: answer.transactionId,
      brandName: answer.scheme,
      authorizedAmount: answer.amount || refund.amount + refund.giftAmount,
    };
  const refusal = isReversal
    ? 'Annulation (reversal) refusée sur le terminal Yavin.'
    : 'Remboursement refusé sur le terminal Yavin.';
  return {
    success: false,
    error: answer.neverSent ? t('modals.tpeControl.errors.noAnswer') : answer.error || refusal,
    answerLost: answer.answerLost || (wasAsked && answer.neverSent),
  };
}
