/*
 * Takes payments and refunds through the Yavin app on an Android device. The request travels as
 * JSON inside a link, and the app's answer is read back and mapped to the same result type as
 * other Yavin payments. Failures come back as results, with `answerLost` where the card may have
 * been charged.
 */
import { generateUUID } from '../../data/generateUUID';
import { AnswerLostError } from '../../platform/AnswerLostError';
import { messageOf } from '../../platform/messageOf';
import { platform } from '../../platform/platform';
import type { ActivityResult } from '../../platform/StartActivity';
import { TpeError } from '../TpeError';
import type { YavinAnswer } from '../yavin/YavinAnswer';
import type { YavinPaymentResult } from '../yavin/YavinPaymentResult';
import { approvedPayment, refusedPayment } from '../yavin/yavinResults';
import { openPaymentApp } from './openPaymentApp';
import { readYavinAppAnswer } from './readYavinAppAnswer';

type Payment = {
  /** In cents, like the tip. */
  readonly amount: number;
  readonly giftAmount?: number;
  readonly transactionType?: 'PAYMENT' | 'REFUND';
  readonly reference: string;
  readonly idempotentUuid?: string | null;
};

/**
 * Encoding keeps characters such as & or # in a reference from breaking the link. A missing host
 * throws, which `startPayment` turns into a failure without `answerLost`, since no app was opened.
 */
function linkOf(request: object): string {
  const host = platform.settings.yavinAppHost;
  if (!host) throw new TpeError("L'application de paiement n'est pas configurée sur cet appareil.");
  return `yavin://${host}/v4/payment?data=${encodeURIComponent(JSON.stringify(request))}`;
}

/** The maker's own pay: the Yavin payment app on this device. Nothing here throws. */
export const ZaziveDorService = {
  generateIdempotentUuid: generateUUID,

  async startPayment({
    amount,
    giftAmount = 0,
    transactionType = 'PAYMENT',
    reference,
    idempotentUuid: given = null,
  }: Payment): Promise<YavinPaymentResult> {
    const failure = (error: string, more: Partial<YavinPaymentResult> = {}): YavinPaymentResult => {
      return { success: false, error, status: 'FAILURE', ...more };
    };
    if (platform.os !== 'android') return failure('ZaziveDor payment is only available on Android');
    // A caller that repeats a payment can hand in the earlier identifier; null or an empty one
    // gets a new one.
    const idempotentUuid = given || generateUUID();
    let result: ActivityResult;
    try {
      const data = linkOf({
        amount,
        giftAmount,
        transactionType: transactionType === 'REFUND' ? 'refund' : 'debit',
        vendor: { softwareVersion: '0.0.1', softwareName: 'KV POS' },
        reference,
        idempotentUuid,
      });
      result = await openPaymentApp({ action: 'android.intent.action.VIEW', data });
    } catch (error) {
      return failure(messageOf(error), error instanceof AnswerLostError ? { answerLost: true } : {});
    }
    const timestamp = new Date().toISOString();

    // From here on the app has returned, so an answer that is absent or can't be read leaves the
    // outcome open.
    const lost = { idempotentUuid, answerLost: true };
    let answer: YavinAnswer | null;
    try {
      answer = readYavinAppAnswer(result);
    } catch {
      return failure('Erreur lors du parsing de la réponse', lost);
    }
    if (!answer) return failure('Aucune réponse du terminal Yavin', lost);
    // Either sign of approval is enough. An answer with neither, such as a bare transaction id,
    // counts as refused.
    if (answer.status !== 'ok' && answer.success !== true) return refusedPayment(answer, idempotentUuid);
    // This app writes 0 where it doesn't name the amount.
    const named = { ...answer, amount: Number(answer.amount) || null };
    // The requested amount goes along for the case that the app names none: asked for 1250 and
    // answered with 0, the result says 1250.
    return approvedPayment(named, { idempotentUuid, amount, timestamp });
  },
};
