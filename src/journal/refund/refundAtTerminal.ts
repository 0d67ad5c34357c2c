import { getDeviseActive } from '../../data/money/getDeviseActive';
import { NexiOpiService } from '../../terminals/NexiOpiService';
import { collectReceipts } from '../../terminals/opi/collectReceipts';
import { refundSale } from '../../terminals/opi/nexiPayments';
import { type TpeModel, terminalModelOf } from '../../terminals/TERMINAL_MODELS';
import { TpeError } from '../../terminals/TpeError';
import type { TpeTransactionResult } from '../../terminals/TpeTransactionResult';
import { WorldlineTimService } from '../../terminals/WorldlineTimService';
import type { Answer, Asking } from './Asking';

type Refund = {
  readonly ticketId: string;
  readonly model: Exclude<TpeModel, 'yavin_local'>;
  readonly type: 'credit' | 'reversal';
  readonly amountCents: number;
  /** Of the payment that a reversal takes back. */
  readonly transSeq: string | null;
};

async function connect({ model }: Refund): Promise<void> {
  const { driver, name } = terminalModelOf(model);
  if (driver.isConnected && model !== 'nexi_opi') return;
  const config = driver._loadConfigFromRealm();
  if (!config) throw new TpeError(`Configuration ${name} introuvable. Configurez le TPE dans Périphériques.`);
  if (model === 'nexi_opi') return NexiOpiService.makeReady(NexiOpiService.nextCancel);
  await driver.initialize(config);
  await driver.connect();
  await driver.login();
  await driver.activate();
}

async function askNexi(
  { ticketId, amountCents, type }: Refund,
  ask: Asking['ask'],
): Promise<TpeTransactionResult> {
  const collecting = collectReceipts(NexiOpiService);
  try {
    const sale = refundSale.of(ticketId);
    const answer = await NexiOpiService.startPayment(amountCents, getDeviseActive().code, type, sale, ask);
    return { ...NexiOpiService.parseTransactionResult(answer), ...collecting.receipts };
  } finally {
    collecting.remove();
  }
}

async function askWorldline({ amountCents, type, transSeq }: Refund): Promise<TpeTransactionResult> {
  const { code } = getDeviseActive();
  const answer = await WorldlineTimService.startPayment(amountCents, code, type, 0, false, false, transSeq);
  const result = WorldlineTimService.parseTransactionResult(answer);
  if (result.success && result.pendingCommit && type === 'credit') await confirm();
  return result;
}

/** Only what the terminal has confirmed went back. */
async function confirm(): Promise<void> {
  try {
    await WorldlineTimService.commit();
  } catch (error) {
    const isUndone = await WorldlineTimService.rollback().then(
      () => true,
      () => false,
    );
    const { message } = error as Error;
    throw new TpeError(message || 'Remboursement validé mais commit impossible sur le terminal.', {
      answerLost: !isUndone,
    });
  }
}

/** Gives money back at a Worldline or Nexi terminal. */
export async function refundAtTerminal(refund: Refund, { say, ask }: Asking): Promise<Answer> {
  const { model, type, amountCents } = refund;
  const { driver, isDrivenHere } = terminalModelOf(model);
  if (!isDrivenHere()) throw new TpeError('Le module Worldline TIM est disponible uniquement sur Android.');
  if (!driver.isAvailable()) throw new TpeError('Module TPE indisponible sur cet appareil.');
  await connect(refund);
  say(`Transaction ${type === 'reversal' ? 'Reversal' : 'Crédit'} en cours...`);
  const watching = driver.addEventListener('terminalStatusChanged', ({ displayContent }) => {
    if (displayContent?.trim()) say(displayContent.trim());
  });
  try {
    const result = await (model === 'nexi_opi' ? askNexi(refund, ask) : ask(() => askWorldline(refund)));
    if (!result.success) {
      const { resultCode, errorMessage, answerLost } = result;
      const reason = errorMessage || (resultCode && driver.translateError(resultCode, resultCode));
      return { success: false, error: reason || 'Le terminal a refusé la transaction.', answerLost };
    }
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
    watching.remove();
  }
}
