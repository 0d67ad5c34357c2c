/*
 * Runs one card payment or refund through a terminal's driver and turns the result into the
 * entries that the sale records. A failure is put on the screen and told as null or "unknown",
 * depending on whether the answer was lost and on what the model's recall says of itself. An
 * approval goes through takenAtTerminal, which serves answers recalled later as well. Where the
 * terminal still waits for a commit, confirm has the cart store the entries first, then commits,
 * and asks for a rollback when either step fails.
 */
import { errorText } from '../../data/errorText';
import { i18n } from '../../i18n/i18n';
import { messageOf } from '../../platform/messageOf';
import { type TpeModel, terminalModelOf } from '../../terminals/TERMINAL_MODELS';
import type { TpeDriver } from '../../terminals/TpeDriver';
import type { TpePaymentHook } from '../../terminals/TpePaymentHook';
import type { TpeTransactionResult } from '../../terminals/TpeTransactionResult';
import { terminalIdentifier } from '../../terminals/terminalIdentifier';
import { amountTaken } from './amountTaken';
import type { CardPayment, CardTaken } from './CardPayment';
import type { CardProgress } from './CardProgress';
import { noteDoubt } from './noteDoubt';
import { terminalTip } from './terminalTip';

const CANCELLED_HERE = ['API_CANCEL_ECR', 'Aborted'];
const CANCELLED_BY_GUEST = ['CARDHOLDER_STOP', 'CARDHOLDER_TIMEOUT', 'CARD_INSERTION_TIMEOUT'];

/** Where the terminal didn't come to decide. */
const NO_DECISION = 'EXCEPTION';

/**
 * The order of the tests decides when several apply. A payment cancelled at the register is called
 * that even if its answer was lost too, while CARDHOLDER_STOP together with a lost answer is a
 * communicationError, not cancelledByClient. What no test claims counts as a refusal.
 */
function titleOf({ answerLost, isEarlier, resultCode }: TpeTransactionResult, isRefund: boolean) {
  if (CANCELLED_HERE.includes(resultCode ?? '')) return 'transactionCancelled';
  if (isEarlier) return 'earlierPayment';
  if (answerLost || resultCode === NO_DECISION) return 'communicationError';
  if (CANCELLED_BY_GUEST.includes(resultCode ?? '')) return 'cancelledByClient';
  return isRefund ? 'refundRefused' : 'paymentRefused';
}

/** What a terminal's approval is for the sale. */
export function takenAtTerminal(
  payment: CardPayment,
  result: TpeTransactionResult,
  model: TpeModel,
): CardTaken {
  const { takesTips } = terminalModelOf(model);
  const { id, mode, montant } = payment;
  // Without any text on the merchant's receipt mustSign stays false, even when the terminal sets
  // signatureRequired; with text, either that flag or the word "signature" in it is enough.
  const receipt = result.receiptMerchant?.trim() ?? '';
  // The entry records the amount that amountTaken makes of the authorised cents, not simply what
  // was asked. When it reports a part, no tip entry is added.
  const taken = amountTaken(montant, { cents: result.authorizedAmount, currency: result.currency });
  return {
    entries: [
      {
        id,
        modePaiement: mode,
        montant: taken.montant,
        date: new Date(),
        receiptClient: result.receiptClient,
        receiptMerchant: result.receiptMerchant,
        brandName: result.brandName,
        paymentSolutionReference: result.transactionRef,
        terminalIdentifier: terminalIdentifier.of(result.sixTrxRefNum || result.terminalId, result.transSeq),
        authorizedAmount: result.authorizedAmount,
      },
      ...(!takesTips || taken.isPart ? [] : terminalTip(payment, result.tipAmount)),
    ],
    mustSign: receipt !== '' && (result.signatureRequired === true || /signature/i.test(receipt)),
  };
}

/**
 * Takes a card at a terminal that a driver speaks to. Null when it wasn't charged, and "unknown" when nobody knows: the
 * operator has then read why.
 */
export async function payAtTerminal(
  payment: CardPayment,
  screen: CardProgress,
  model: Exclude<TpeModel, 'yavin_local'>,
  terminal: TpePaymentHook,
  takenAway: AbortSignal,
): Promise<CardTaken | 'unknown' | null> {
  const { t } = i18n;
  const { driver, takesTips, recall } = terminalModelOf(model);
  const { id, montant } = payment;
  // A tip typed at the register is dropped for a model that takes none, so that neither the amount
  // nor the flag after it reaches startPayment.
  const tip = takesTips ? payment.tip : 0;
  // Only positive amounts go to the screen and the driver; the sign lives on in isRefund and type.
  // A montant of -12.5 is shown as a refund of 12.5 and sent as a 'credit' of 12.5.
  screen.follow({
    amount: Math.abs(montant),
    isRefund: montant < 0,
    statusMessage: t('modals.encaissement.status.connecting'),
    cancel: () => driver.cancel(),
  });
  // Registered before the payment starts, so that its first messages are shown, and removed in the
  // finally block, or it would go on writing to this screen during later payments.
  const watching = driver.addEventListener('terminalStatusChanged', ({ displayContent }) => {
    if (displayContent) screen.say(displayContent);
  });
  try {
    const type = montant < 0 ? 'credit' : 'purchase';
    // An approval that comes after takenAway was aborted throws below and ends in the catch block:
    // no entries are returned for it.
    const result = await terminal.startPayment(Math.abs(montant), id, type, tip, tip > 0 || undefined, () =>
      screen.say(t('modals.encaissement.status.paymentSent')),
    );
    // Nobody would record it any more, so it isn't confirmed either.
    takenAway.throwIfAborted();
    if (!result.success) {
      const title = titleOf(result, montant < 0);
      screen.refuse(
        t(`modals.encaissement.errorTitles.${title}`),
        driver.translateError(result.resultCode, result.errorMessage),
        {
          errorCode: result.resultCode === NO_DECISION ? null : result.resultCode,
          // Where the register asks for a lost answer itself, the driver says so in more detail.
          mayBeCharged: result.answerLost && (recall.isConfirmed || title !== 'communicationError'),
        },
      );
      // A lost answer is "unknown" only while recall.isConfirmed is false; where it is true the
      // same loss ends as null, and the catch block below follows the same rule.
      return result.answerLost && !recall.isConfirmed ? 'unknown' : null;
    }
    screen.lock(t('modals.encaissement.status.savingPayment'));
    const taken = takenAtTerminal(payment, result, model);
    // Awaited here rather than returned as a bare promise: the finally block would otherwise
    // remove the status listener while the commit is still going on.
    return result.pendingCommit ? await confirm(taken, terminal, driver, screen) : taken;
  } catch (error) {
    const title = t('modals.encaissement.errorTitles.communicationError');
    screen.refuse(title, driver.translateError('', messageOf(error)));
    return recall.isConfirmed ? null : 'unknown';
  } finally {
    watching.remove();
  }
}

/** Only what the terminal has confirmed is money. */
async function confirm(
  taken: CardTaken,
  terminal: TpePaymentHook,
  driver: TpeDriver,
  screen: CardProgress,
): ReturnType<typeof payAtTerminal> {
  screen.say(i18n.t('modals.encaissement.status.confirmingTerminal'));
  try {
    // Nobody could tell after a power cut whether it was confirmed: there is no terminal to ask any more.
    await noteDoubt(taken.entries);
    // Reached only once the cart is stored. A save that fails throws before this line, so the
    // rollback then concerns a payment that was never committed.
    await terminal.commitTransaction();
    return taken;
  } catch (error) {
    const errorCode = messageOf(error);
    const reason = errorText(error, '');
    // A rollback that fails still counts as undone if the first error was the commit timeout;
    // after any other error nobody can tell, and the result is "unknown".
    const isUndone = await driver.rollback().then(
      () => true,
      // Confirmed too late, the terminal has taken the payment back by itself.
      () => errorCode.includes('TRX_COMMIT_TIMEOUT'),
    );
    // The outcome comes first, then the reason if there is one. Without a reason, trim drops the
    // space left over and the raw message goes out as errorCode instead.
    const outcome = i18n.t(`modals.encaissement.errors.${isUndone ? 'saveFailedRollback' : 'checkTerminal'}`);
    screen.refuse(
      i18n.t(`modals.encaissement.errorTitles.${isUndone ? 'saveError' : 'communicationError'}`),
      `${outcome} ${reason}`.trim(),
      { errorCode: reason ? null : errorCode },
    );
    return isUndone ? null : 'unknown';
  }
}
