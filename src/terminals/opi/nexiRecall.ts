/*
 * Finds out what became of a payment: notCharged when the recall finds nothing, unknown when it
 * finds a payment without an answer, else the parsed result.
 */
import { NexiOpiService } from '../NexiOpiService';
import type { Recall } from '../Recall';
import { nexiPayments } from './nexiPayments';

export const nexiRecall: Recall = {
  async find(id, enough) {
    const cancel = () => void NexiOpiService.cancel();
    enough.addEventListener('abort', cancel);
    // The listener goes even when the recall fails, so a later abort can't cancel something else.
    const found = await NexiOpiService.recall(id).finally(() => enough.removeEventListener('abort', cancel));
    if (!found) return 'notCharged';
    return found.answer ? NexiOpiService.parseTransactionResult(found.answer) : 'unknown';
  },
  end: nexiPayments.end,
};
