import { i18n } from '../i18n/i18n';
import { TextError } from '../i18n/TextError';
import { messageOf } from '../platform/messageOf';
import { RealmService } from './RealmService';

/**
 * What an operator reads when something failed: why, if the reason is written for them, or that nothing can be stored
 * now; else `otherwise`.
 */
export function errorText(error: unknown, otherwise = messageOf(error)): string {
  if (error instanceof TextError) return error.message;
  return RealmService.takesWrites() ? otherwise : i18n.t('device.cannotStore');
}
