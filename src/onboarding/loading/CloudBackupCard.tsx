/*
 * Asks for a device code and a password, fetches the backup that belongs to them and restores it
 * on this register. The card keeps only the two texts; the state of the load lives in the loads it
 * is given, where start receives the work, the wording of its failures and perhaps a question. The
 * download comes first, then the restore, then the password and device code are stored.
 */
import { useState } from 'react';
import { Keyboard } from 'react-native';
import { BackupSyncService } from '../../backup/BackupSyncService';
import { CloudBackupError } from '../../backup/cloud/fetchBackup';
import { useRestore } from '../../backup/restore/useRestore';
import { errorText } from '../../data/errorText';
import { hasArticlesOrSales } from '../../data/hasArticlesOrSales';
import type { i18n } from '../../i18n/i18n';
import { useTranslation } from '../../i18n/useTranslation';
import { messageOf } from '../../platform/messageOf';
import { TextField } from '../../ui/TextField';
import { LoadCard } from './LoadCard';
import { totalsIn } from './totalsIn';
import type { Loads } from './useLoads';

/**
 * Chooses the words for a failed load, from the most specific case to the most general.
 */
function explain(error: unknown, t: typeof i18n.t): string {
  // A 401 has two meanings: the backup needs a password that wasn't given, or the one given is
  // wrong.
  if (error instanceof CloudBackupError && error.status === 401)
    return t(
      error.requiresPassword
        ? 'loadConfig.dialogs.cloudPasswordRequired'
        : 'loadConfig.dialogs.cloudPasswordWrong',
    );
  if (error instanceof CloudBackupError && error.status === 404) return t('loadConfig.dialogs.cloudNotFound');
  const message = messageOf(error, t('loadConfig.dialogs.cloudLoadError'));
  // Network failures are known only by the word in their message, so this test is case-sensitive.
  return message.includes('Network') ? t('loadConfig.dialogs.loadErrorNetwork') : errorText(error, message);
}

/** Makes this machine the register whose copy the cloud keeps. */
export function CloudBackupCard({ loads }: { loads: Loads }) {
  const { t } = useTranslation();
  const { restore, waitingPicture } = useRestore();
  const [deviceCode, setDeviceCode] = useState('');
  const [password, setPassword] = useState('');
  const { running, start } = loads;
  // Spaces around the code and its case don't matter: " ab12 " becomes "AB12". A blank field gives
  // an empty code, which keeps the button disabled.
  const code = deviceCode.trim().toUpperCase();

  async function load(signal: AbortSignal) {
    const secret = password.trim();
    // The same signal goes to the download and to the restore below, so that an abort can reach
    // either step.
    const answer = await BackupSyncService.getBackupFromCloud(code, secret, true, signal);
    // An answer can arrive and still be a failure: it counts only with success exactly true and
    // with data in it.
    if (answer.success !== true || !answer.backup_data)
      throw new Error(answer.error ? String(answer.error) : t('loadConfig.dialogs.cloudNoBackup'));
    const result = await restore(answer.backup_data, signal);
    if (!result.success) throw new Error(result.error || t('loadConfig.dialogs.cloudRestoreFailed'));

    // Only now: with that name and without its data, this register would soon overwrite the copy.
    const name = typeof answer.device_code === 'string' ? answer.device_code : '';
    // A blank password skips this call and leaves the password setting alone.
    if (secret) await BackupSyncService.setCloudPassword(secret);
    await BackupSyncService.setDeviceCode(name);
    const { articles, tickets } = totalsIn(result.metadata, t);
    return {
      title: t('loadConfig.dialogs.cloudLoadedTitle'),
      message: t('loadConfig.dialogs.cloudLoadedMessage', { code: name }) + tickets + articles,
    };
  }

  function submit(): void {
    Keyboard.dismiss();
    const question = {
      title: t('loadConfig.cloud.title'),
      name: code,
      confirm: t('loadConfig.cloud.submit'),
    };
    // The question is passed only when there are articles or sales to lose; otherwise null is
    // passed in its place.
    start(
      {
        source: 'cloud',
        run: load,
        explain: (error) => explain(error, t),
        log: 'Erreur chargement sauvegarde cloud:',
      },
      hasArticlesOrSales() ? question : null,
    );
  }

  // Any running load disables the fields and the button, but only a load from this card shows as
  // running here.
  return (
    <LoadCard
      icon="cloud-done-outline"
      title={t('loadConfig.cloud.title')}
      description={t('loadConfig.cloud.description')}
      submit={t('loadConfig.cloud.submit')}
      onSubmit={submit}
      disabled={!code || running !== null}
      isRunning={running === 'cloud'}
    >
      <TextField
        label={t('loadConfig.cloud.deviceCodeLabel')}
        placeholder={t('loadConfig.cloud.deviceCodePlaceholder')}
        value={deviceCode}
        onChangeText={setDeviceCode}
        autoCapitalize="characters"
        spellCheck={false}
        disabled={running !== null}
      />
      <TextField
        label={t('loadConfig.cloud.passwordLabel')}
        placeholder={t('loadConfig.cloud.passwordPlaceholder')}
        value={password}
        onChangeText={setPassword}
        secureTextEntry
        autoCapitalize="none"
        autoComplete="off"
        disabled={running !== null}
      />
      {waitingPicture}
    </LoadCard>
  );
}
