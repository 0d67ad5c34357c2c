import { errorText } from '../data/errorText';
import { i18n } from '../i18n/i18n';
import { messageOf } from '../platform/messageOf';
import { TpeError } from './TpeError';

/** What an operator reads when an operation of a terminal failed. */
export function terminalErrorText(error: unknown, otherwise = messageOf(error)): string {
  const isSilent = error instanceof TpeError && error.isSilent;
  return errorText(error, isSilent ? i18n.t('modals.tpeControl.errors.noAnswer') : otherwise);
}
