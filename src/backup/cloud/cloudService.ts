import { TextError } from '../../i18n/TextError';
import { isSafeAddress } from '../../platform/isSafeAddress';
import { platform } from '../../platform/platform';

/** Where the service listens that keeps copies of registers; paths follow it. */
export function cloudBackupAddress(): string {
  const address = platform.settings.cloudBackupAddress;
  if (!address) throw new TextError('services.backupSync.noAddress');
  if (!isSafeAddress(address)) throw new TextError('services.backupSync.unsafeAddress');
  return address.replace(/\/$/, '');
}

/** What every request carries. */
export const cloudKey = () => ({ 'X-API-Key': platform.settings.cloudBackupKey ?? '' });

export const cloudHeaders = () => ({ ...cloudKey(), 'Content-Type': 'application/json' });

export type CloudAnswer = {
  readonly message?: string;
  readonly backup_id?: unknown;
};

/** What the service says of an upload, if it has taken it. */
export function readUploadAnswer(
  { status, text }: { readonly status: number; readonly text: string },
  otherwise: string,
): CloudAnswer {
  if (status < 200 || status > 299) throw new Error(`HTTP ${status}: ${text}`);
  const answer = readObject(text);
  if (answer.success !== true) throw new Error(String(answer.error || otherwise));
  return answer;
}

/** Empty for what isn't a JSON object. */
export function readObject(text: string): Readonly<Record<string, unknown>> {
  try {
    return { ...JSON.parse(text) };
  } catch {
    return {};
  }
}
