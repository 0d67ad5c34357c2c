import { i18n } from '../../i18n/i18n';
import { NO_ROOM } from '../../platform/Files';
import { messageOf } from '../../platform/messageOf';

export type Failure = { readonly success: false; readonly error: string };

/** What the operator can do something about is said in the operator's words. */
export function failureOf(error: unknown): Failure {
  const message = messageOf(error);
  return { success: false, error: message.includes(NO_ROOM) ? i18n.t('services.backup.noRoom') : message };
}
