/*
 * Gives card money back through the Worldline TIM service. A new connection passes through
 * initialize, connect, login and activate in that order, and a credit with a pending commit is
 * committed before its result is returned.
 */
import { getDeviseActive } from '../../data/money/getDeviseActive';
import { TpeError } from '../TpeError';
import { WorldlineTimService } from '../WorldlineTimService';
import type { CardRefunds } from './CardRefunds';

export const timRefunds: CardRefunds = {
  async connect() {
    if (WorldlineTimService.isConnected) return true;
    const config = WorldlineTimService._loadConfigFromRealm();
    if (!config) return false;
    await WorldlineTimService.initialize(config);
    await WorldlineTimService.connect();
    await WorldlineTimService.login();
    await WorldlineTimService.activate();
    return true;
  },

  giveBack: ({ amountCents, type, transSeq }, ask) =>
    ask(async () => {
      const { code } = getDeviseActive();
      const answer = await WorldlineTimService.startPayment(
        amountCents,
        code,
        type,
        0,
        false,
        false,
        transSeq,
      );
      const result = WorldlineTimService.parseTransactionResult(answer);
      // This still runs inside `ask`, so a failed commit makes the whole request fail.
      if (result.success && result.pendingCommit && type === 'credit') await confirm();
      return result;
    }),
};

/** Only what the terminal has confirmed went back. */
async function confirm(): Promise<void> {
  try {
    await WorldlineTimService.commit();
  } catch (error) {
    // The second handler turns a failed rollback into false, so that it can't replace the commit's
    // error, which is the one reported below.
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
