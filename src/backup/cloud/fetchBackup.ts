import { generateUUID } from '../../data/generateUUID';
import { toEnd } from '../../data/store/toEnd';
import { platform } from '../../platform/platform';
import type { BackupFile } from '../restore/BackupFile';
import { walkJson } from '../restore/walkJson';
import { cloudBackupAddress, cloudHeaders, readObject } from './cloudService';

const MEMBERS = ['success', 'device_code', 'error'];

/** Why there is no backup to be had. */
export class CloudBackupError extends Error {
  override readonly name = 'CloudBackupError';

  constructor(
    message: string,
    readonly status: number,
    readonly requiresPassword: boolean,
  ) {
    super(message);
  }
}

export type FetchedBackup = {
  readonly success?: unknown;
  readonly device_code?: unknown;
  readonly error?: unknown;
  /** May be too large to be held; `restoreBackupFromData` takes it, and removes it afterwards. */
  readonly backup_data?: BackupFile;
};

const NAME = 'cloud-backup-';

/**
 * The backup that the cloud keeps of a register, whichever it is. It may take minutes to arrive; the signal ends that.
 */
export async function getBackupFromCloud(
  code: string,
  password = '',
  regenerate = true,
  signal?: AbortSignal,
): Promise<FetchedBackup> {
  const query = `?code=${encodeURIComponent(code)}${regenerate ? '&regenerate=1' : ''}`;
  await removeOldBackups();
  // A name of its own: the end of one that was given up must not be taken for this one.
  const path = `${platform.files.caches}/${NAME}${generateUUID()}.json`;
  const { status, refusal = '' } = await platform.files.download({
    url: `${cloudBackupAddress()}/api/get-backup.php${query}`,
    headers: cloudHeaders(),
    body: JSON.stringify({ code, password }),
    path,
    onProgress: () => signal?.throwIfAborted(),
  });
  if (status < 200 || status > 299) {
    const { error, requires_password } = readObject(refusal);
    throw new CloudBackupError(String(error || `HTTP ${status}`), status, requires_password === true);
  }
  try {
    return await readAnswer(path);
  } catch (error) {
    await platform.files.delete(path);
    throw error;
  }
}

/** What a power cut or the end of a download has left. */
async function removeOldBackups(): Promise<void> {
  const files = await platform.files.list(platform.files.caches).catch(() => []);
  for (const { name, path } of files)
    if (name.startsWith(NAME)) await platform.files.delete(path).catch(() => {});
}

async function readAnswer(path: string): Promise<FetchedBackup> {
  const text = await platform.files.openText(path);
  const answer: Record<string, unknown> = {};
  let hasBackup = false;
  try {
    toEnd(
      walkJson(() => text.next(), {
        opens: ([member, ...rest], isList) => {
          if (member === 'backup_data' && rest.length === 0 && !isList) hasBackup = true;
          return member === undefined;
        },
        wants: ([member]) => MEMBERS.includes(String(member)),
        visit: ([member], value) => {
          answer[String(member)] = value;
        },
      }),
    );
  } finally {
    text.close();
  }
  if (!hasBackup) await platform.files.delete(path);
  return hasBackup ? { ...answer, backup_data: { file: path, isTemporary: true } } : answer;
}
