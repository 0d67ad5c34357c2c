/*
 * Runs one credit or reversal through a terminal driver and turns its result into an Answer. The
 * checks throw before ask is used, so such a failure leaves no open refund behind. While the
 * terminal works, its display texts are passed on to the operator.
 */
import type { CardRefunds, Refund } from '../../terminals/refunds/CardRefunds';
import { type TpeModel, terminalModelOf } from '../../terminals/TERMINAL_MODELS';
import { TpeError } from '../../terminals/TpeError';
import type { Answer, Asking } from './Asking';

/** Gives money back at a terminal that a driver speaks to. */
export async function refundAtTerminal(
  model: TpeModel,
  refunds: CardRefunds,
  refund: Refund,
  { say, ask }: Asking,
): Promise<Answer> {
  const { type, amountCents } = refund;
  const { driver, label, name, isDrivenHere } = terminalModelOf(model);
  if (!isDrivenHere()) throw new TpeError(`Le module ${label} est disponible uniquement sur Android.`);
  if (!driver.isAvailable()) throw new TpeError('Module TPE indisponible sur cet appareil.');
  if (!(await refunds.connect()))
    throw new TpeError(`Configuration ${name} introuvable. Configurez le TPE dans Périphériques.`);
  say(`Transaction ${type === 'reversal' ? 'Reversal' : 'Crédit'} en cours...`);
  // Listens before the refund starts so that early messages aren't missed; blank ones would wipe
  // the last status.
  const watching = driver.addEventListener('terminalStatusChanged', ({ displayContent }) => {
    if (displayContent?.trim()) say(displayContent.trim());
  });
  try {
    const result = await refunds.giveBack(refund, ask);
    if (!result.success) {
      const { resultCode, errorMessage, answerLost } = result;
      // The terminal's own message wins over the translated code; with neither, a general text is
      // used.
      const reason = errorMessage || (resultCode && driver.translateError(resultCode, resultCode));
      return { success: false, error: reason || 'Le terminal a refusé la transaction.', answerLost };
    }
    // An authorized amount that is missing or 0 is replaced by the amount asked for.
    return {
      success: true,
      receiptClient: result.receiptClient,
      receiptMerchant: result.receiptMerchant,
      transactionRef: result.transactionRef,
      terminalIdentifier: result.sixTrxRefNum || result.terminalId,
      transSeq: result.transSeq,
      brandName: result.brandName,
      authorizedAmount: result.authorizedAmount || amountCents,
    };
  } finally {
    // Also runs when giveBack throws; otherwise this listener would keep reporting during later
    // transactions.
    watching.remove();
  }
}
