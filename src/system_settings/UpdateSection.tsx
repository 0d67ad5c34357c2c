import { ActivityIndicator } from 'react-native';
import { UpdateService } from '../backup/UpdateService';
import { useTranslation } from '../i18n/useTranslation';
import { SettingsListRow } from '../ui/settings/SettingsListRow';
import { SectionCard } from './SectionCard';

type Props = { isCheckingUpdate: boolean; onCheck: () => void };

/** Says which version runs, and looks for a newer one. */
export function UpdateSection({ isCheckingUpdate, onCheck }: Props) {
  const { t } = useTranslation();
  return (
    <SectionCard title={t('settings.system.sections.updates')}>
      <SettingsListRow
        icon="cloud-download-outline"
        title={t(
          isCheckingUpdate ? 'settings.system.checkUpdates.loading' : 'settings.system.checkUpdates.title',
        )}
        subtitle={t('settings.system.version', { version: UpdateService.getCurrentVersion() })}
        isDisabled={isCheckingUpdate}
        onPress={onCheck}
        actions={isCheckingUpdate ? <ActivityIndicator /> : undefined}
      />
    </SectionCard>
  );
}
