/*
 * Shows a card with two rows, one that leads to the backup settings and one that starts a backup.
 * The work is left to the callbacks of the parent, which also says through isCreatingBackup when a
 * backup is under way. The second row then changes its title and is marked as running.
 */
import { useTranslation } from '../i18n/useTranslation';
import { ButtonRow } from './rows/ButtonRow';
import { SectionCard } from './SectionCard';

type Props = { isCreatingBackup: boolean; onOpenConfig: () => void; onManualBackup: () => void };

/** Leads to the backup settings, and makes a backup at once. */
export function BackupsSection({ isCreatingBackup, onOpenConfig, onManualBackup }: Props) {
  const { t } = useTranslation();
  return (
    <SectionCard title={t('settings.system.sections.backups')}>
      <ButtonRow
        icon="settings-outline"
        title={t('settings.system.backupConfig.title')}
        description={t('settings.system.backupConfig.subtitle')}
        onPress={onOpenConfig}
      />
      <ButtonRow
        icon="save-outline"
        title={t(
          isCreatingBackup ? 'settings.system.manualBackup.loading' : 'settings.system.manualBackup.title',
        )}
        description={t('settings.system.manualBackup.description')}
        isRunning={isCreatingBackup}
        onPress={onManualBackup}
      />
    </SectionCard>
  );
}
