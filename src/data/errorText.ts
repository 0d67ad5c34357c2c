import { i18n } from '../i18n/i18n';
import { TextError } from '../i18n/TextError';
import { RealmService } from './RealmService';

/** What an operator reads whose change failed: why, if there is something to say, else `otherwise`. */
export function errorText(error: unknown, otherwise: string): string {
  if (error instanceof TextError) return error.message;
  return RealmService.takesWrites() ? otherwise : i18n.t('device.cannotStore');
}
