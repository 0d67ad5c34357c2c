import { RealmService } from '../../data/RealmService';
import { messageOf } from '../../platform/messageOf';
import { TpeError } from '../TpeError';
import { TpeLogService } from '../TpeLogService';
import { judgeRepeatedAnswer, type SentPayment } from './judgeRepeatedAnswer';
import { type OpenPayment, openPayment } from './openPayment';
import type { OpiOutcome } from './parseOpiResult';
import type { OpiCardServiceResponse } from './readMessages';

const ACTION = 'NexiOPI:unknown';
const OUTCOME_UNKNOWN =
  'Résultat de la transaction indéterminé : le terminal ne répond pas. Vérifiez manuellement via Contrôle TPE > Réimprimer le dernier reçu avant de relancer un paiement.';

type ChargedPayment = OpenPayment & { readonly answer: OpiOutcome };
/** Together they tell a payment from every other one. */
const KEYS = ['sale', 'amountCents', 'requestType'] as const;

/** Finds out what became of payments whose answer was lost: the card may have been charged. */
export class LostAnswers {
  /** Transactions answered since the start; the stored receipts know the older ones. */
  readonly #answered = new Set<string>();
  /** The payment during which the register ended, if a card was charged; undefined until that is known. */
  #before: ChargedPayment | null | undefined;
  #isTold = false;

  remember({ trxReferenceNumber }: Pick<OpiOutcome, 'trxReferenceNumber'>): void {
    if (trxReferenceNumber) this.#answered.add(trxReferenceNumber);
  }

  /** `repeat` asks the terminal for its last answer. Fails when even that leaves the outcome open. */
  async find(payment: SentPayment, repeat: () => Promise<OpiCardServiceResponse>): Promise<OpiOutcome> {
    const { requestId, requestType } = payment;
    TpeLogService.warn(
      ACTION,
      `Résultat inconnu pour requestId=${requestId} (${requestType}), tentative RepeatLastMessage...`,
    );
    const unknown = new TpeError(OUTCOME_UNKNOWN, { resultCode: 'UNKNOWN_RESULT', answerLost: true });
    const repeated = await repeat().catch((error) => {
      TpeLogService.error(ACTION, `RepeatLastMessage a échoué: ${messageOf(error)}`);
      throw unknown;
    });
    const verdict = judgeRepeatedAnswer(payment, repeated, (reference) => this.#isKnown(reference));
    this.remember(repeated);
    if (verdict === 'notReceived') {
      TpeLogService.warn(
        ACTION,
        "RepeatLastMessage ne correspond pas à la transaction envoyée : elle n'a probablement pas atteint le PINpad.",
        { resultCode: 'OPI_REQUEST_NOT_RECEIVED' },
      );
      return { overallResult: 'Failure', requestType, requestId };
    }
    if (verdict === 'unclear') {
      const { overallResult, totalAmount, currency } = repeated;
      TpeLogService.error(ACTION, `Réponse incertaine: ${overallResult} ${totalAmount} ${currency}`);
      throw unknown;
    }
    const original = repeated.originalHeader ?? repeated;
    TpeLogService.info(ACTION, `Résultat retrouvé via RepeatLastMessage: ${original.overallResult}`);
    return { ...repeated, overallResult: original.overallResult, requestType: original.requestType };
  }

  /**
   * The answer to a payment during which the register ended, once its sale is paid again; null when there is none. Any
   * other sale fails once if a card was charged then: the cashier must know.
   */
  async fromBefore(
    now: Partial<OpenPayment>,
    repeat: () => Promise<OpiCardServiceResponse>,
  ): Promise<OpiOutcome | null> {
    if (this.#before === undefined) {
      this.#before = null;
      this.#before = await this.#findFromBefore(repeat);
    }
    const before = this.#before;
    if (!before || now.sale === undefined) return null;
    if (KEYS.every((key) => before[key] === now[key])) {
      this.#before = null;
      return before.answer;
    }
    if (this.#isTold) return null;
    this.#isTold = true;
    const amount = (before.amountCents / 100).toFixed(2);
    throw new TpeError(
      `Avant l'arrêt de la caisse, une carte a été débitée de ${amount} ${before.currency}. Vérifiez cette vente avant de relancer le paiement.`,
    );
  }

  async #findFromBefore(repeat: () => Promise<OpiCardServiceResponse>): Promise<ChargedPayment | null> {
    const open = await openPayment.read();
    if (!open || this.#isKnown(open.answer?.trxReferenceNumber ?? '')) return null;
    const answer = await openPayment.settledBy(open, async () => open.answer ?? this.find(open, repeat));
    return answer.overallResult === 'Success' ? { ...open, answer } : null;
  }

  #isKnown(reference: string): boolean {
    if (!reference) return false;
    if (this.#answered.has(reference)) return true;
    const receipts = RealmService.getReadable().all('RecuCB');
    return receipts.where({ paymentSolutionReference: reference }).exists();
  }
}
