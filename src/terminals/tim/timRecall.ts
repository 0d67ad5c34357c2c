/*
 * Answers each search with 'notCharged', without asking a terminal.
 */
import type { Recall } from '../Recall';

export const timRecall: Recall = {
  isConfirmed: true,
  find: async () => 'notCharged',
  end: async () => {},
};
