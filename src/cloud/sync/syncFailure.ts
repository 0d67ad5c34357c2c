import type { TextKey } from '../../i18n/TextKey';
import { BackOfficeRefusal } from '../client/BackOfficeRefusal';
import { hadNoAnswer } from '../client/hadNoAnswer';
import { NotPairedError } from '../client/NotPairedError';

/** What an operator can do about a sync that failed. Texts say nothing: a row's id may hold a 401. */
export function syncFailure(error: unknown): 'pairing' | 'connection' | 'other' {
  const status = error instanceof BackOfficeRefusal ? error.status : 0;
  if (error instanceof NotPairedError || status === 401 || status === 403) return 'pairing';
  if (status >= 500 || hadNoAnswer(error)) return 'connection';
  return 'other';
}

/** By what can be done about it. */
export const SYNC_FAILURE_TEXTS = {
  pairing: 'modals.sorvakSync.error.notPaired',
  connection: 'modals.sorvakSync.error.connectionFailed',
  other: 'modals.sorvakSync.error.updateFailed',
} as const satisfies Record<ReturnType<typeof syncFailure>, TextKey>;
