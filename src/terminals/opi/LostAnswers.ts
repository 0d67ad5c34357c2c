import { RealmService } from '../../data/RealmService';
import { messageOf } from '../../platform/messageOf';
import { TpeError } from '../TpeError';
import { TpeLogService } from '../TpeLogService';
import type { OpiCardServiceResponse } from './extractCardServiceResponse';
import { judgeRepeatedAnswer, type SentPayment } from './judgeRepeatedAnswer';
import type { OpiOutcome } from './parseOpiResult';

const ACTION = 'NexiOPI:unknown';
const OUTCOME_UNKNOWN =
  'Résultat de la transaction indéterminé : le terminal ne répond pas. Vérifiez manuellement via Contrôle TPE > Réimprimer le dernier reçu avant de relancer un paiement.';

/** Finds out what became of payments whose answer was lost: the card may have been charged. */
export class LostAnswers {
  /** Transactions answered since the start; the stored receipts know the older ones. */
  readonly #answered = new Set<string>();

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

  #isKnown(reference: string): boolean {
    if (this.#answered.has(reference)) return true;
    const receipts = RealmService.getReadable().all('RecuCB');
    return receipts.where({ paymentSolutionReference: reference }).exists();
  }
}
