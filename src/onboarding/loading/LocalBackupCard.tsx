/*
 * Lists the backups of one volume at a time and restores the selected one. The list, the volume
 * and the selection live in useLocalBackups, the restoring in useRestore. A press on the button
 * wraps the selected backup into a load with a question and hands both to the shared loads object,
 * which asks, runs and reports. While any source is loading, neither the backups nor the button
 * can be pressed.
 */
import { StyleSheet, View } from 'react-native';
import { BackupVolumeSelector } from '../../backup/dialogs/BackupVolumeSelector';
import type { BackupListEntry } from '../../backup/files/backupFiles';
import { useRestore } from '../../backup/restore/useRestore';
import { formatDateTime } from '../../data/dates/dateTexts';
import { errorText } from '../../data/errorText';
import { useTranslation } from '../../i18n/useTranslation';
import { messageOf } from '../../platform/messageOf';
import { EmptyState } from '../../ui/EmptyState';
import { LoadingIndicator } from '../../ui/LoadingIndicator';
import { RadioCard } from '../../ui/RadioCard';
import { spacing } from '../../ui/theme/spacing';
import { LoadCard } from './LoadCard';
import { totalsIn } from './totalsIn';
import type { Loads } from './useLoads';
import { useLocalBackups } from './useLocalBackups';

/** Brings back a backup from a stick or from this machine. */
export function LocalBackupCard({ loads }: { loads: Loads }) {
  const { t } = useTranslation();
  // The restore can have something of its own to show meanwhile, so waitingPicture has to be drawn
  // inside the card.
  const { restore, waitingPicture } = useRestore();
  const local = useLocalBackups();
  const { running, start } = loads;

  // Restores the file and builds the success message. The signal is passed on so that leaving the
  // screen can still end the restore.
  async function load({ filename, filepath }: BackupListEntry, signal: AbortSignal) {
    const result = await restore({ file: filepath }, signal);
    // The restore reports a failure in its result, whereas useLoads recognises one by a rejection,
    // so it is turned into an error here. An empty error text gives way to the general sentence.
    if (!result.success) throw new Error(result.error || t('loadConfig.dialogs.localRestoreFailed'));
    // A total missing from the metadata comes back as an empty string, so it can be appended
    // unchecked: with only totalArticles given, the message ends after the line on articles.
    const { articles, tickets } = totalsIn(result.metadata, t);
    return {
      title: t('loadConfig.dialogs.localLoadedTitle'),
      message: t('loadConfig.dialogs.localLoadedMessage', { filename }) + articles + tickets,
    };
  }

  function submit(): void {
    // Held in a constant, so the file named in the question is the one restored, whatever is
    // selected by the time of the answer.
    const backup = local.selected;
    if (!backup) return;
    // The question is passed every time, so a local backup never replaces the data on a single
    // press.
    start(
      {
        source: 'local',
        run: (signal) => load(backup, signal),
        explain: (error) => errorText(error, messageOf(error, t('loadConfig.dialogs.localLoadError'))),
        log: 'Erreur restauration sauvegarde locale:',
      },
      {
        title: t('loadConfig.local.confirmTitle'),
        name: backup.filename,
        confirm: t('loadConfig.local.submit'),
      },
    );
  }

  // The button is blocked by a load from any source but shows progress for its own alone. Until
  // the first search has ended there are no volumes, so the indicator stands without the selector.
  return (
    <LoadCard
      icon="save-outline"
      title={t('loadConfig.local.title')}
      description={t('loadConfig.local.description')}
      submit={t('loadConfig.local.submit')}
      onSubmit={submit}
      disabled={!local.selected || running !== null}
      isRunning={running === 'local'}
    >
      {local.volumes.length > 0 ? (
        <BackupVolumeSelector
          volumes={local.volumes}
          selectedVolume={local.selectedVolume}
          onVolumeChange={local.chooseVolume}
          isDetecting={local.isSearching}
          showDefaultBadge={false}
          requireWritable={false}
        />
      ) : null}
      {local.isSearching ? (
        <LoadingIndicator label={t('settings.system.backupManager.detecting')} />
      ) : local.backups.length === 0 ? (
        <EmptyState icon="folder-open-outline" message={t('loadConfig.local.empty')} />
      ) : (
        <View role="radiogroup" style={styles.backups}>
          {local.backups.map((backup) => (
            <RadioCard
              key={backup.filepath}
              icon="document-outline"
              label={backup.filename}
              detail={`${formatDateTime(backup.date)} · ${backup.formattedSize}`}
              isChosen={backup.filepath === local.selected?.filepath}
              disabled={running !== null}
              name={backup.filename}
              onPress={() => local.select(backup)}
            />
          ))}
        </View>
      )}
      {waitingPicture}
    </LoadCard>
  );
}

const styles = StyleSheet.create({
  backups: { gap: spacing.sm },
});
