import { answerOr } from '../../data/answerOr';
import { logFailure } from '../../data/logFailure';
import { TextError } from '../../i18n/TextError';
import { Emitter } from '../../platform/Emitter';
import { platform } from '../../platform/platform';

const TYPE = '@quillora_backup_type';
const PASSWORD = '@quillora_cloud_password';

/** Tells once that a restored register sends nothing: a backup brings the cloud as its place, but never the password. */
export const cloudAccessEvents = new Emitter<Record<'passwordMissing', void>>();
let isPasswordAskedFor = false;

export type BackupType = 'local' | 'cloud';

function readType(): Promise<string | null> {
  return platform.keyValue.get(TYPE).catch((error) => {
    console.warn('Type de backup illisible:', error);
    return null;
  });
}

export async function getBackupType(): Promise<BackupType> {
  return (await readType()) === 'cloud' ? 'cloud' : 'local';
}

/** A new machine has chosen nothing yet, and may have come to replace one whose copy is in the cloud. */
export async function mayLoadFromCloud(): Promise<boolean> {
  const type = await readType();
  return type === 'cloud' || (!type && Boolean(platform.settings.cloudBackupAddress));
}

/** Without the cloud there is no password either. */
export function setBackupType(type: string): Promise<void> {
  return logFailure('Erreur lors de la sauvegarde du type de backup:', async () => {
    if (type !== 'local' && type !== 'cloud') return;
    await platform.keyValue.set(TYPE, type);
    if (type === 'local') await platform.secure.remove(PASSWORD);
  });
}

export function getCloudPassword(): Promise<string | null> {
  return answerOr(null, 'Mot de passe cloud illisible:', async () => {
    const stored = (await platform.secure.get(PASSWORD)) || null;
    return stored ?? takeOverOldPassword();
  });
}

/** Earlier versions kept it among the plain values. */
async function takeOverOldPassword(): Promise<string | null> {
  const password = await platform.keyValue.get(PASSWORD);
  if (!password) return null;
  await platform.secure.set(PASSWORD, password);
  await platform.keyValue.remove(PASSWORD);
  return password;
}

export function setCloudPassword(password?: string | null): Promise<void> {
  return logFailure('Erreur lors de la sauvegarde du mot de passe:', async () => {
    const trimmed = password?.trim();
    if (trimmed) await platform.secure.set(PASSWORD, trimmed);
    else await platform.secure.remove(PASSWORD);
  });
}

/** For what is sent without anybody waiting for it. */
export async function askForMissingPassword(): Promise<void> {
  if (isPasswordAskedFor || (await getCloudPassword())) return;
  isPasswordAskedFor = true;
  cloudAccessEvents.emit('passwordMissing');
}

/** The whole network hears the device code: without a password the copy in the cloud would be open to all. */
export async function requireCloudPassword(): Promise<string> {
  const password = await getCloudPassword();
  if (!password) throw new TextError('modals.backupConfig.errors.passwordRequiredBeforeSync');
  return password;
}
