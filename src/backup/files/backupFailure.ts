import { errorText } from '../../data/errorText';
import { CommitUnknownError } from '../../data/store/CommitUnknownError';
import { i18n } from '../../i18n/i18n';
import { DISK_IS_FULL } from '../../platform/Files';
import { messageOf } from '../../platform/messageOf';

export type Failure = { readonly success: false; readonly error: string };

const REASONS = [
  // The device keeps room on its own disk: only another one gets full to the last byte.
  [/ENOSPC/, 'services.backup.volumeFull'],
  [DISK_IS_FULL, 'services.backup.noRoom'],
] as const;

function reasonOf(error: unknown, message: string) {
  // Told only once it is known that nothing was stored.
  if (error instanceof CommitUnknownError) return 'services.backup.unchanged';
  if (error instanceof SyntaxError) return 'services.backup.broken';
  return REASONS.find(([pattern]) => pattern.test(message))?.[1];
}

/** What the operator can do something about is said in the operator's words. */
export function backupFailure(error: unknown): Failure {
  const message = messageOf(error);
  const reason = reasonOf(error, message);
  return { success: false, error: reason ? i18n.t(reason) : errorText(error) };
}
