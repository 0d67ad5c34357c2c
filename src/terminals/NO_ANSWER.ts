import type { TpeTransactionResult } from './TpeTransactionResult';

/** What stands for the outcome where a terminal gave none. */
export const NO_ANSWER: TpeTransactionResult = {
  success: false,
  result: 'FAILURE',
  pendingCommit: false,
  errorMessage: 'Aucune réponse du terminal',
  answerLost: true,
};
