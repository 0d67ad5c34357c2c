import { generateUUID } from '../../data/generateUUID';
import { messageOf } from '../../platform/messageOf';
import { TpeError } from '../../terminals/TpeError';
import { TpeLogService } from '../../terminals/TpeLogService';
import { terminalErrorText } from '../../terminals/terminalErrorText';
import type { Answer, Asking } from './Asking';
import { type OpenRefund, openRefunds } from './openRefunds';
import type { TpeRefundResult } from './TpeRefundResult';

/** One way to give the money back. */
export type Way = {
  readonly refund: OpenRefund;
  /** The terminal was asked for this before, and its answer was lost. */
  readonly wasAsked?: boolean;
  readonly run: (asking: Asking) => Promise<Answer>;
};

/** Tries one way, and remembers what became of it until the ticket tells. */
async function attempt(
  ticketId: string,
  { refund, wasAsked = false, run }: Way,
  say: Asking['say'],
  takenAway?: AbortSignal,
): Promise<TpeRefundResult> {
  const { type, amountCents, modePaiementId } = refund;
  let isAsked = false;
  const ask: Asking['ask'] = async (send) => {
    takenAway?.throwIfAborted();
    await openRefunds.begin(ticketId, refund);
    isAsked = true;
    return send();
  };
  let answer: Answer;
  try {
    answer = await run({ say, ask });
  } catch (error) {
    console.error('Remboursement TPE échoué:', error);
    TpeLogService.error('refund', `Remboursement échoué: ${messageOf(error)}`);
    const answerLost = error instanceof TpeError && error.answerLost;
    answer = {
      success: false,
      error: terminalErrorText(error),
      answerLost: answerLost || (wasAsked && !isAsked),
    };
  }
  if (answer.success) {
    const result = { ...answer, type, amountCents, modePaiementId, paiementId: generateUUID() };
    await openRefunds.approve(ticketId, { ...refund, result });
    return result;
  }
  if (isAsked && !answer.answerLost) await openRefunds.end(ticketId);
  return { ...answer, type, amountCents, modePaiementId };
}

/**
 * Tries these ways one after the other. The next one is only safe after a refusal: while nobody knows what a terminal
 * has done, the money may be on its way back already.
 */
export async function giveBack(
  ticketId: string,
  ways: readonly Way[],
  say: Asking['say'],
  { takenAway, onRefused }: { takenAway?: AbortSignal; onRefused?: (error: string | undefined) => void } = {},
): Promise<TpeRefundResult> {
  const [first, ...others] = ways as readonly [Way, ...Way[]];
  const result = await attempt(ticketId, first, say, takenAway);
  if (result.success || result.answerLost || others.length === 0 || takenAway?.aborted) return result;
  onRefused?.(result.error);
  return giveBack(ticketId, others, say, { takenAway, onRefused });
}
