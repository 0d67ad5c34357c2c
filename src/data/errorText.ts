import { i18n } from '../i18n/i18n';
import { TextError } from '../i18n/TextError';
import { DISK_IS_FULL } from '../platform/Files';
import { messageOf } from '../platform/messageOf';
import { RealmService } from './RealmService';

/** What the machine says, in the operator's words. */
const REASONS = [
  [/The device is gone|The device did not answer/, 'device.reasons.away'],
  // Where a stick lay before it was pulled out, the register may look at nothing.
  [/ENOENT|Outside the register's folders/, 'device.reasons.noFile'],
  [/Network request/, 'device.reasons.noNetwork'],
] as const;

/**
 * What an operator reads when something failed: why, if the reason is written for them, or that nothing can be stored
 * now; else `otherwise`.
 */
export function errorText(error: unknown, otherwise = messageOf(error)): string {
  if (error instanceof TextError) return error.message;
  if (!RealmService.takesWrites()) return i18n.t('device.cannotStore');
  // Nothing can be sold before somebody makes room, whatever was tried.
  if (DISK_IS_FULL.test(messageOf(error))) return i18n.t('device.reasons.diskFull');
  const programme = /^spawn (.+) E/.exec(otherwise)?.[1];
  if (programme) return i18n.t('device.reasons.noProgram', { programme });
  const reason = REASONS.find(([pattern]) => pattern.test(otherwise))?.[1];
  return reason ? i18n.t(reason) : otherwise;
}
