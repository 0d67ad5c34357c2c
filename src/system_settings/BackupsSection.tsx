import { useTranslation } from '../i18n/useTranslation';
import { ActionRow } from './rows/ActionRow';
import { SectionCard } from './SectionCard';

type Props = { isCreatingBackup: boolean; onOpenConfig: () => void; onManualBackup: () => void };

/** Leads to the backup settings, and makes a backup at once. */
export function BackupsSection({ isCreatingBackup, onOpenConfig, onManualBackup }: Props) {
  const { t } = useTranslation();
  return (
    <SectionCard title={t('settings.system.sections.backups')}>
      <ActionRow
        icon="settings-outline"
        title={t('settings.system.backupConfig.title')}
        description={t('settings.system.backupConfig.subtitle')}
        onPress={onOpenConfig}
      />
      <ActionRow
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
