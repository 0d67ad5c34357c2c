/*
 * Gives a settings page its backup functions: making one, choosing the volume, and restoring,
 * sharing or deleting what is listed. Opening the manager starts a search for volumes; the
 * selected volume it finds sets off the effect that lists the backups there. A selected backup
 * then passes through a question before anything is done with it. The work runs through useChange,
 * which wants exceptions, so results that merely report a failure go through succeeded first. The
 * page has to draw backupDialogs, or none of the windows can appear.
 */
import { type ReactNode, useEffect, useState } from 'react';
import { BackupService } from '../backup/BackupService';
import { BackupConfigModal } from '../backup/dialogs/BackupConfigModal';
import { BackupManagerModal } from '../backup/dialogs/BackupManagerModal';
import type { Failure } from '../backup/files/backupFailure';
import type { BackupListEntry } from '../backup/files/backupFiles';
import { useRestore } from '../backup/restore/useRestore';
import type { StorageVolume } from '../backup/volumes/backupVolumes';
import { type FoundVolumes, findBackupVolumes } from '../backup/volumes/findBackupVolumes';
import { formatDate } from '../data/dates/dateTexts';
import { errorText } from '../data/errorText';
import { useTranslation } from '../i18n/useTranslation';
import { platform } from '../platform/platform';
import { useToast } from '../ui/toasts/useToast';
import { useChange } from '../ui/useChange';
import type { Messages } from '../ui/useMessageDialog';

type BackupActions = {
  readonly isCreating: boolean;
  readonly openConfig: () => void;
  readonly createNow: () => void;
  /** To be drawn somewhere in the page. */
  readonly backupDialogs: ReactNode;
};

/** Makes backups, and restores, shares and deletes those that are there. Each step says when it fails. */
export function useBackupActions({ showMessage }: Pick<Messages, 'showMessage'>): BackupActions {
  const { t } = useTranslation();
  const { showSuccess, showWarning } = useToast();
  // Kept apart from changing, so that isCreating tells of new backups alone and the list isn't
  // read again after other work.
  const creating = useChange();
  const changing = useChange();
  const { restore, isRestoring, waitingPicture } = useRestore();
  // One value for both dialogs, so they can't be open together: opening the manager closes the
  // configuration.
  const [opened, setOpened] = useState<'config' | 'manager' | null>(null);
  // Null while the volumes are being looked for, which the manager shows as a search in progress.
  const [found, setFound] = useState<FoundVolumes | null>(null);
  const [backups, setBackups] = useState<readonly BackupListEntry[]>([]);
  const [selected, setSelected] = useState<BackupListEntry | null>(null);

  // Empty until the manager is open and its volumes are found, so nothing is listed before that.
  const volume = opened === 'manager' ? found?.selected.path : null;
  // biome-ignore lint/correctness/useExhaustiveDependencies: a backup that was being made belongs to the list, too
  useEffect(() => {
    if (!volume) return;
    // A slow stick may answer after another volume was chosen.
    let isAwaited = true;
    void BackupService.listBackups(volume).then((list) => {
      if (isAwaited) setBackups(list);
    });
    // Runs when the volume changes, when the manager closes and when the making of a backup starts
    // or ends. The list thus comes from the latest request, whatever the order of the answers.
    return () => {
      isAwaited = false;
    };
  }, [volume, creating.isRunning]);

  function openManager(): void {
    setOpened('manager');
    // Drops what the last opening found. Otherwise backups would be listed for a volume that may
    // have been pulled out since.
    setFound(null);
    void findBackupVolumes().then(setFound);
  }

  function closeManager(): void {
    setOpened(null);
    setSelected(null);
    BackupService.setCustomBackupPath(null);
  }

  /** New backups go there, too. */
  const chooseVolume = (volume: StorageVolume) =>
    void changing.change(() => BackupService.setBackupVolumePath(volume.path), {
      failure: (error) => t('settings.system.backupConfig.saveError', { message: errorText(error) }),
      log: 'Volume de sauvegarde non enregistré:',
      // The selection moves here and not at the press, so that the manager shows the volume that
      // was really stored. The new path then makes the effect list its backups.
      onDone() {
        // Stays null if the manager was opened again meanwhile and is still searching.
        setFound((before) => before && { ...before, selected: volume });
        // The selected backup was one of the volume just left.
        setSelected(null);
      },
    });

  const createNow = () =>
    void creating.change(
      async () => {
        // So that it goes to the stored volume.
        BackupService.setCustomBackupPath(null);
        // A reported failure becomes an exception here, so the success messages below are skipped.
        const backup = succeeded(await BackupService.createBackup());
        const { filename, volumePath, usedInternalFallback } = backup;
        // The backup exists in this case as well, just not where it was meant to go, hence a
        // warning and not an error.
        if (usedInternalFallback) {
          showWarning(t('settings.system.backupManager.createdWithFallback', { filename }));
        } else {
          // A result without a volumePath is named after the external storage of the platform.
          const device = BackupService.getVolumeName(volumePath ?? platform.files.external);
          const size = BackupService.formatFileSize(backup.size);
          showSuccess(t('settings.system.backupManager.createdOnDevice', { device, filename, size }));
        }
      },
      {
        failure: (error) => t('settings.system.backupManager.errorCreate', { error: errorText(error) }),
        log: 'Sauvegarde impossible:',
      },
    );

  /** Once it has worked, the register starts anew and this page is gone. */
  const restoreSelected = ({ filepath }: BackupListEntry) =>
    changing.change(async () => succeeded(await restore({ file: filepath })), {
      failure: (error) => t('settings.system.backupManager.errorRestore', { error: errorText(error) }),
      log: 'Restauration impossible:',
      onDone: closeManager,
    });

  // No succeeded around this one: an exception from shareBackup is what counts as failure.
  const share = ({ filepath }: BackupListEntry) =>
    changing.change(() => BackupService.shareBackup(filepath), {
      failure: (error) => t('settings.system.backupManager.errorShare', { error: errorText(error) }),
      log: 'Erreur lors du partage de la sauvegarde:',
    });

  const remove = ({ filepath }: BackupListEntry) =>
    changing.change(async () => succeeded(await BackupService.deleteBackup(filepath)), {
      failure: (error) => t('settings.system.backupManager.errorDelete', { error: errorText(error) }),
      log: 'Suppression de la sauvegarde impossible:',
      onDone() {
        setSelected(null);
        // Taken out by its path, without reading the volume again. Filtering the latest list keeps
        // changes that came in while the file was being deleted.
        setBackups((before) => before.filter((backup) => backup.filepath !== filepath));
        showSuccess(t('settings.system.backupManager.deletedSuccess'));
      },
    });

  function askToRestore(backup: BackupListEntry): void {
    showMessage({
      title: t('settings.system.backupManager.confirmRestore.title'),
      message: t('settings.system.backupManager.confirmRestore.message', {
        filename: backup.filename,
        date: formatDate(backup.date),
      }),
      confirmText: t('settings.system.backupManager.restore'),
      // Acts on the backup that the question named, even if another one is selected by then.
      onConfirm: () => void restoreSelected(backup),
    });
  }

  function askToShare(backup: BackupListEntry): void {
    showMessage({
      title: t('settings.system.backupManager.confirmShare.title'),
      message: t('settings.system.backupManager.confirmShare.message', {
        filename: backup.filename,
        size: backup.formattedSize,
      }),
      icon: 'share-outline',
      confirmText: t('settings.system.backupManager.share'),
      onConfirm: () => void share(backup),
    });
  }

  function askToDelete(backup: BackupListEntry): void {
    showMessage({
      title: t('settings.system.backupManager.confirmDelete.title'),
      message: t('settings.system.backupManager.confirmDelete.message', { filename: backup.filename }),
      icon: 'trash-outline',
      confirmText: t('common.delete'),
      confirmButtonStyle: 'destructive',
      onConfirm: () => void remove(backup),
    });
  }

  // Makes the handler of a button in the manager. Without a selected backup the press does
  // nothing, so the functions that ask can count on having one.
  const withSelected = (ask: (backup: BackupListEntry) => void) => () => {
    if (selected) ask(selected);
  };
  // The manager is mounted anew at each opening, while the configuration stays mounted and follows
  // visible. The waitingPicture stands outside both, so it doesn't depend on which of them is
  // open.
  const backupDialogs = (
    <>
      <BackupConfigModal
        visible={opened === 'config'}
        onClose={() => setOpened(null)}
        onOpenManageBackups={openManager}
      />
      {opened === 'manager' ? (
        <BackupManagerModal
          visible
          onClose={closeManager}
          backups={backups}
          selectedBackup={selected}
          onSelectBackup={setSelected}
          usbVolumes={found?.volumes ?? []}
          selectedVolume={found?.selected ?? null}
          onVolumeChange={chooseVolume}
          isDetectingVolumes={!found}
          isRestoringBackup={isRestoring}
          onRestore={withSelected(askToRestore)}
          onShare={withSelected(askToShare)}
          onDelete={withSelected(askToDelete)}
        />
      ) : null}
      {waitingPicture}
    </>
  );
  // The manager has no opener of its own here: the way to it leads through the configuration
  // dialog.
  return { isCreating: creating.isRunning, openConfig: () => setOpened('config'), createNow, backupDialogs };
}

/** The outcome of something that doesn't throw, for whoever tells of failures. */
function succeeded<R extends { readonly success: true }>(result: R | Failure): R {
  // The reported text becomes the message of the error, which the failure functions above put into
  // their toasts. Past this line the type is narrowed to R, so callers can read fields such as
  // filename directly.
  if (!result.success) throw new Error(result.error);
  return result;
}
