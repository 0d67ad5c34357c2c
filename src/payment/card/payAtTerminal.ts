import type { PaymentEntry } from '../../cart/paiements/PaymentEntry';
import { errorText } from '../../data/errorText';
import { i18n } from '../../i18n/i18n';
import { messageOf } from '../../platform/messageOf';
import { nexiPayments } from '../../terminals/opi/nexiPayments';
import { type TpeModel, terminalModelOf } from '../../terminals/TERMINAL_MODELS';
import type { TpeDriver } from '../../terminals/TpeDriver';
import type { TpePaymentHook } from '../../terminals/TpePaymentHook';
import type { TpeTransactionResult } from '../../terminals/TpeTransactionResult';
import { terminalIdentifier } from '../../terminals/terminalIdentifier';
import { amountTaken } from './amountTaken';
import type { CardPayment, CardTaken } from './CardPayment';
import type { CardProgress } from './CardProgress';
import { newReference } from './newReference';
import { terminalTip } from './terminalTip';

const CANCELLED_HERE = ['API_CANCEL_ECR', 'Aborted'];
const CANCELLED_BY_GUEST = ['CARDHOLDER_STOP', 'CARDHOLDER_TIMEOUT', 'CARD_INSERTION_TIMEOUT'];

/** Where the terminal didn't come to decide. */
const NO_DECISION = 'EXCEPTION';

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
  const { takesTips, remembersPayments } = terminalModelOf(model);
  const { mode, montant, sale } = payment;
  const receipt = result.receiptMerchant?.trim() ?? '';
  const { currency, askedBefore } = result;
  const taken = amountTaken(montant, { cents: result.authorizedAmount, currency, askedBefore });
  return {
    entries: [
      {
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
    ...(remembersPayments && { onStored: () => nexiPayments.forget(sale) }),
  };
}

/** Takes a card at a Worldline or Nexi terminal. Null when it wasn't charged, which the operator has then read. */
export async function payAtTerminal(
  payment: CardPayment,
  screen: CardProgress,
  model: Exclude<TpeModel, 'yavin_local'>,
  terminal: TpePaymentHook,
  takenAway: AbortSignal,
  /** Nobody could tell after a power cut whether a payment was confirmed. */
  noteDoubt: (entries: readonly PaymentEntry[]) => Promise<void>,
): Promise<CardTaken | null> {
  const { t } = i18n;
  const { driver, takesTips, remembersPayments } = terminalModelOf(model);
  const { montant, sale } = payment;
  const tip = takesTips ? payment.tip : 0;
  screen.follow({
    amount: Math.abs(montant),
    isRefund: montant < 0,
    statusMessage: t('modals.encaissement.status.connecting'),
    cancel: () => driver.cancel(),
  });
  const watching = driver.addEventListener('terminalStatusChanged', ({ displayContent }) => {
    if (displayContent) screen.say(displayContent);
  });
  try {
    const type = montant < 0 ? 'credit' : 'purchase';
    const result = await terminal.startPayment(
      Math.abs(montant),
      remembersPayments ? sale : newReference(),
      type,
      tip,
      tip > 0 || undefined,
      () => screen.say(t('modals.encaissement.status.paymentSent')),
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
          mayBeCharged: result.answerLost && !(remembersPayments && title === 'communicationError'),
        },
      );
      return null;
    }
    screen.lock(t('modals.encaissement.status.savingPayment'));
    const taken = takenAtTerminal(payment, result, model);
    if (result.pendingCommit && !(await confirm(terminal, driver, screen, () => noteDoubt(taken.entries))))
      return null;
    return taken;
  } catch (error) {
    const title = t('modals.encaissement.errorTitles.communicationError');
    screen.refuse(title, driver.translateError('', messageOf(error)));
    return null;
  } finally {
    watching.remove();
  }
}

/** Only what the terminal has confirmed is money. */
async function confirm(
  terminal: TpePaymentHook,
  driver: TpeDriver,
  screen: CardProgress,
  noteDoubt: () => Promise<void>,
): Promise<boolean> {
  screen.say(i18n.t('modals.encaissement.status.confirmingTerminal'));
  try {
    await noteDoubt();
    await terminal.commitTransaction();
    return true;
  } catch (error) {
    const errorCode = messageOf(error);
    const reason = errorText(error, '');
    const isUndone = await driver.rollback().then(
      () => true,
      // Confirmed too late, the terminal has taken the payment back by itself.
      () => errorCode.includes('TRX_COMMIT_TIMEOUT'),
    );
    const outcome = i18n.t(`modals.encaissement.errors.${isUndone ? 'saveFailedRollback' : 'checkTerminal'}`);
    screen.refuse(
      i18n.t(`modals.encaissement.errorTitles.${isUndone ? 'saveError' : 'communicationError'}`),
      `${outcome} ${reason}`.trim(),
      { errorCode: reason ? null : errorCode },
    );
    return false;
  }
}
