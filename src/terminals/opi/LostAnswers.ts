import { paiementStore } from '../../cart/paiements/paiementStore';
import { ticketStore } from '../../cart/ticketStore';
import { formatDateTime, formatTime } from '../../data/dates/dateTexts';
import { isSameDay } from '../../data/dates/days';
import { i18n } from '../../i18n/i18n';
import { messageOf } from '../../platform/messageOf';
import { platform } from '../../platform/platform';
import { untilAborted } from '../../platform/time/untilAborted';
import { wait } from '../../platform/time/wait';
import { openPaymentEvents } from '../openPaymentEvents';
import { TpeError } from '../TpeError';
import { TpeLogService } from '../TpeLogService';
import { isBusyAnswer, judgeRepeatedAnswer, type SentPayment } from './judgeRepeatedAnswer';
import {
  hasPaid,
  isBooked,
  isContradicted,
  isStored,
  nexiPayments,
  type OpenPayment,
  refundSale,
} from './nexiPayments';
import { type OpiOutcome, parseOpiResult } from './parseOpiResult';
import type { OpiCardServiceResponse } from './readMessages';

/** The terminal may repeat this transaction in place of a payment that it never got. */
const LAST_NOTED = 'nexi_last_transaction';
const ACTION = 'NexiOPI:unknown';
const OUTCOME_UNKNOWN =
  'Résultat de la transaction indéterminé : le terminal ne répond pas. Vérifiez manuellement via Contrôle TPE > Réimprimer le dernier reçu avant de relancer un paiement.';

/** A network is often back by then. */
const PATIENCE_WHEN_AWAY = 30_000;
/** The guest may still be at the terminal. */
const PATIENCE_WHEN_BUSY = 120_000;
const BETWEEN_TRIES = 2000;

type Asking = {
  /** Asks the terminal for its last answer. */
  readonly repeat: () => Promise<OpiCardServiceResponse>;
  /** With the reason to fail with. */
  readonly cancelled: AbortSignal;
};

/** Finds out what became of payments whose answer was lost: the card may have been charged. */
export class LostAnswers {
  /** To be called once the answer is noted, and not before: it tells nothing any more when it is repeated. */
  async remember({ trxReferenceNumber }: Pick<OpiOutcome, 'trxReferenceNumber'>): Promise<void> {
    if (!trxReferenceNumber) return;
    await platform.keyValue
      .set(LAST_NOTED, trxReferenceNumber)
      .catch((error) => console.error('Nexi: transaction non notée:', error));
  }

  /** Notes the payment before it is sent. It ends with `nexiPayments.end`, or as no card was charged. */
  async during(payment: OpenPayment, ask: () => Promise<OpiOutcome>): Promise<OpiOutcome> {
    const { cartId, currentPendingTicketId, total } = ticketStore.getSnapshot();
    const isPart = paiementStore.getSnapshot().montantTotal !== total;
    const noted = { ...payment, cart: currentPendingTicketId ?? cartId, isPart, sentAt: Date.now() };
    await nexiPayments.begin(noted);
    const answer = await ask().catch(async (error) => {
      if (!(error instanceof TpeError && error.answerLost)) await nexiPayments.forget(payment.sale);
      throw error;
    });
    if (hasPaid(answer)) await nexiPayments.note({ ...noted, answer });
    else await nexiPayments.forget(payment.sale);
    return answer;
  }

  /** For a payment that was just sent: asks until the terminal tells, is away too long, or the cashier cancels. */
  async find(payment: SentPayment, { repeat, cancelled }: Asking): Promise<OpiOutcome> {
    const { requestId, requestType } = payment;
    TpeLogService.warn(
      ACTION,
      `Résultat inconnu pour requestId=${requestId} (${requestType}), tentative RepeatLastMessage...`,
    );
    const start = performance.now();
    for (;;) {
      const asked = this.#ask(payment, repeat).catch((error: unknown) => ({ error }));
      const found = await untilAborted(cancelled, asked);
      if ('answer' in found) return found.answer;
      const patience = 'error' in found ? PATIENCE_WHEN_AWAY : found.isBusy ? PATIENCE_WHEN_BUSY : 0;
      if (performance.now() - start >= patience)
        throw new TpeError(OUTCOME_UNKNOWN, { resultCode: 'UNKNOWN_RESULT', answerLost: true });
      await untilAborted(cancelled, wait(BETWEEN_TRIES));
    }
  }

  /**
   * Asks for the last payment if nobody knows its outcome: to be called before anything else is sent, as the terminal
   * knows only its last one. Answers the payment that stays open all the same. With patience, a guest who is still at the
   * terminal may end it first.
   */
  async settle({ repeat, cancelled }: Asking, isPatient = false): Promise<OpenPayment | null> {
    const open = (await nexiPayments.read()).find(({ answer, isForgotten }) => !answer && !isForgotten);
    if (!open) return null;
    const asked = isPatient
      ? this.find(open, { repeat, cancelled }).then((answer) => ({ answer }))
      : this.#ask(open, repeat);
    const found = await untilAborted(cancelled, asked).catch((error: unknown) => {
      // It is away, so nothing else can be sent either.
      if (!(error instanceof TpeError && (error.isUnanswered || isPatient))) throw error;
      return null;
    });
    if (!found || !('answer' in found)) return open;
    const { answer } = found;
    const isPaid = hasPaid(answer);
    if (isPaid || isBooked(open) || refundSale.ticketIn(open.sale))
      await nexiPayments.noteFound({ ...open, answer });
    else await nexiPayments.forget(open.sale);
    await this.remember(answer);
    openPaymentEvents.emit('told', { id: open.sale, told: isPaid ? parseOpiResult(answer) : 'notCharged' });
    return null;
  }

  /**
   * The cashier must know of a payment whose end nobody knows, or which its sale counts otherwise than the terminal. Each stops
   * one further payment, and no more, as else no card would ever be taken again.
   */
  async stopOnce(): Promise<void> {
    for (const open of await nexiPayments.read()) {
      const { sale, requestType, amountCents, currency, sentAt, answer, isForgotten, isTold } = open;
      if (answer ? refundSale.ticketIn(sale) : isForgotten) continue;
      if (answer && !isContradicted(open)) await nexiPayments.forget(sale);
      else if (!isTold) {
        await nexiPayments.note({ ...open, isTold: true });
        const [unheard, none] =
          requestType === 'CardPayment'
            ? (['chargedUnheard', 'notCharged'] as const)
            : (['refundedUnheard', 'notRefunded'] as const);
        const text = !answer ? 'earlierUnknown' : hasPaid(answer) ? unheard : none;
        // The till may have been closed since, and opened next morning.
        const write = isSameDay(new Date(sentAt ?? 0), new Date()) ? formatTime : formatDateTime;
        const time = sentAt ? write(sentAt) : '?';
        const message = { amount: (amountCents / 100).toFixed(2), currency, time };
        throw new TpeError(i18n.t(`modals.encaissement.errors.${text}`, message), { isEarlier: true });
      }
    }
  }

  async #ask(
    payment: SentPayment,
    repeat: Asking['repeat'],
  ): Promise<{ readonly answer: OpiOutcome } | { readonly isBusy: boolean }> {
    const { requestId, requestType } = payment;
    const repeated = await repeat().catch((error) => {
      TpeLogService.error(ACTION, `RepeatLastMessage a échoué: ${messageOf(error)}`);
      throw error;
    });
    const noted = await platform.keyValue.get(LAST_NOTED);
    const isKnown = (reference: string) => reference === noted || isStored(reference);
    const verdict = judgeRepeatedAnswer(payment, repeated, isKnown);
    if (verdict === 'unclear') {
      const { overallResult, totalAmount, currency } = repeated;
      TpeLogService.error(ACTION, `Réponse incertaine: ${overallResult} ${totalAmount} ${currency}`);
      return { isBusy: isBusyAnswer(repeated) };
    }
    if (verdict === 'notReceived') {
      TpeLogService.warn(
        ACTION,
        "RepeatLastMessage ne correspond pas à la transaction envoyée : elle n'a probablement pas atteint le PINpad.",
        { resultCode: 'OPI_REQUEST_NOT_RECEIVED' },
      );
      return { answer: { overallResult: 'Failure', requestType, requestId } };
    }
    const original = repeated.originalHeader ?? repeated;
    TpeLogService.info(ACTION, `Résultat retrouvé via RepeatLastMessage: ${original.overallResult}`);
    return {
      answer: { ...repeated, overallResult: original.overallResult, requestType: original.requestType },
    };
  }
}
