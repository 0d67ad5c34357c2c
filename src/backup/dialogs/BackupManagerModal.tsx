/*
 * Draws the list of backups and the three actions for the chosen one, and holds no state: backups,
 * volumes and both selections come in as props, and every press goes back out through a callback.
 * Choosing a volume only reports it; the caller has to bring the backups that belong to it.
 * Deleting and restoring are reported at once, without a question asked here.
 */
import { StyleSheet, View } from 'react-native';
import { formatDateTime } from '../../data/dates/dateTexts';
import { useTranslation } from '../../i18n/useTranslation';
import { platform } from '../../platform/platform';
import { Button } from '../../ui/Button';
import { Dialog } from '../../ui/Dialog';
import { EmptyState } from '../../ui/EmptyState';
import { RadioCard } from '../../ui/RadioCard';
import { spacing } from '../../ui/theme/spacing';
import { useWindow } from '../../ui/useWindow';
import type { BackupListEntry } from '../files/backupFiles';
import type { StorageVolume } from '../volumes/backupVolumes';
import { BackupVolumeSelector } from './BackupVolumeSelector';

type Props = {
  visible: boolean;
  onClose: () => void;
  backups: readonly BackupListEntry[];
  /**
   * Null as long as none is chosen, and then the dialog has no actions. It is compared by
   * filepath, so an entry from a list read anew still counts as chosen.
   */
  selectedBackup: BackupListEntry | null;
  onSelectBackup: (backup: BackupListEntry) => void;
  /**
   * Used on Android alone, as are the selected volume and its callback; elsewhere the selector
   * isn't drawn.
   */
  usbVolumes: readonly StorageVolume[];
  selectedVolume: StorageVolume | null;
  onVolumeChange: (volume: StorageVolume) => void;
  isDetectingVolumes: boolean;
  /**
   * Puts the restore button into its loading state; the other two buttons don't depend on it.
   */
  isRestoringBackup: boolean;
  onRestore: () => void;
  onShare: () => void;
  onDelete: () => void;
};

/** Lists the backups of a volume; one of them can be restored, shared or deleted. */
export function BackupManagerModal({
  visible,
  onClose,
  backups,
  selectedBackup,
  onSelectBackup,
  usbVolumes,
  selectedVolume,
  onVolumeChange,
  isDetectingVolumes,
  isRestoringBackup,
  onRestore,
  onShare,
  onDelete,
}: Props) {
  const { t } = useTranslation();
  const { width } = useWindow();
  // Made from the selection alone: if the caller keeps a backup selected that is no longer in the
  // list, its buttons stay. After deleting, the selection has to be cleared or moved by the
  // caller.
  const actions = selectedBackup ? (
    <>
      <Button
        variant="danger"
        icon="trash-outline"
        title={t('common.delete')}
        onPress={onDelete}
        style={styles.action}
      />
      <Button
        variant="surface"
        icon="share-outline"
        title={t('settings.system.backupManager.share')}
        onPress={onShare}
        style={styles.action}
      />
      <Button
        icon="refresh-outline"
        title={t('settings.system.backupManager.restore')}
        loading={isRestoringBackup}
        loadingTitle={t('settings.system.backupManager.restoring')}
        onPress={onRestore}
        style={styles.action}
      />
    </>
  ) : null;
  // A window 768 wide gets a dialog of 700, one of 767 gets 460.
  return (
    <Dialog
      visible={visible}
      onClose={onClose}
      title={t('settings.system.backupManager.title')}
      width={width >= 768 ? 700 : 460}
      actions={actions}
    >
      <View style={styles.content}>
        {platform.os === 'android' ? (
          <BackupVolumeSelector
            volumes={usbVolumes}
            selectedVolume={selectedVolume}
            onVolumeChange={onVolumeChange}
            isDetecting={isDetectingVolumes}
          />
        ) : null}
        {backups.length === 0 ? (
          <EmptyState icon="folder-open-outline" message={t('settings.system.backupManager.empty')} />
        ) : (
          <View role="radiogroup" style={styles.backups}>
            {backups.map((backup) => (
              <RadioCard
                key={backup.filepath}
                icon="document-outline"
                label={formatDateTime(backup.date)}
                detail={`${backup.filename} · ${backup.formattedSize}`}
                isChosen={backup.filepath === selectedBackup?.filepath}
                name={backup.filename}
                onPress={() => onSelectBackup(backup)}
              />
            ))}
          </View>
        )}
      </View>
    </Dialog>
  );
}

/**
 * With flex 1 the three actions share the footer's width equally, whatever the length of their
 * titles.
 */
const styles = StyleSheet.create({
  content: { gap: spacing.md },
  backups: { gap: spacing.sm },
  action: { flex: 1, minWidth: 'auto' },
});
