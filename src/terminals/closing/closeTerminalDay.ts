/*
 * Closes the day at a Nexi or a Worldline terminal: makes the connection ready, asks for the
 * balance and hands the outcome to onClosed. The steps are bound to takenAway, so a terminal that
 * doesn't answer can't hold up a closing that was called off. A terminal that reports failure
 * still counts as "closed" here, with the failure in the outcome, whereas a step that breaks
 * throws to the caller.
 */
import { i18n } from '../../i18n/i18n';
import { untilAborted } from '../../platform/time/untilAborted';
import { NexiOpiService } from '../NexiOpiService';
import { WorldlineTimService } from '../WorldlineTimService';
import { formatNexiReconciliation } from './formatNexiReconciliation';
import type { Cloture } from './generateClosingTicket';

/** What the terminal says of its closing. */
export type ClosingOutcome = Pick<Cloture, 'success' | 'error' | 'receiptClient' | 'receiptMerchant'>;

type Closing = (
  takenAway: AbortSignal,
  /** Hears the outcome before the terminal is left, which may take long or fail. */
  onClosed: (outcome: ClosingOutcome) => Promise<void>,
) => Promise<'closed' | 'not set up'>;

const failure = (error: string | null | undefined) => error || i18n.t('services.tpeBalance.unknownError');

/** The connection stays for the next payment. */
export const closeNexiDay: Closing = async (takenAway, onClosed) => {
  const step = <R>(work: Promise<R>) => untilAborted(takenAway, work);
  // The configuration is looked for only without a connection, and before onClosed can be called,
  // so "not set up" leaves no record.
  if (!NexiOpiService.isConnected && !NexiOpiService._loadConfigFromRealm()) return 'not set up';
  await NexiOpiService.makeReady(takenAway);
  const { overallResult, reconciliationDetails } = await step(NexiOpiService.balance());
  const success = overallResult === 'Success';
  await onClosed({
    success,
    error: success ? null : failure(overallResult),
    receiptClient: formatNexiReconciliation(reconciliationDetails),
  });
  return 'closed';
};

/** The next payment connects anew. */
export const closeTimDay: Closing = async (takenAway, onClosed) => {
  const step = <R>(work: Promise<R>) => untilAborted(takenAway, work);
  // When it fails, it ends every connection.
  await step(WorldlineTimService.waitForAutoConnect());
  try {
    if (!WorldlineTimService.isConnected) {
      const config = WorldlineTimService._loadConfigFromRealm();
      if (!config) return 'not set up';
      await step(WorldlineTimService.initialize(config));
      await step(WorldlineTimService.connect());
      await step(WorldlineTimService.login());
      await step(WorldlineTimService.activate());
    }
    await step(WorldlineTimService.deactivate());
    const { success, receipts, error } = await step(WorldlineTimService.balance());
    // Only a plain true counts as success; a missing value becomes a failure with a text.
    await onClosed({
      success: success === true,
      error: success === true ? null : failure(error),
      receiptClient: receipts?.client || null,
      receiptMerchant: receipts?.merchant || null,
    });
    return 'closed';
  } finally {
    // After an abort the connection may already serve someone else, so it isn't touched. An error
    // in leaving is swallowed, as it would otherwise replace the closing's own result or error.
    if (!takenAway.aborted) await leave(step).catch(() => {});
  }
};

async function leave(step: <R>(work: Promise<R>) => Promise<R>): Promise<void> {
  // A step that fails skips those after it.
  await step(WorldlineTimService.logout());
  await step(WorldlineTimService.disconnect());
  await step(WorldlineTimService.dispose());
}
