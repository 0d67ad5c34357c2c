import { ActivityIndicator, StyleSheet, View } from 'react-native';
import { useTranslation } from '../i18n/useTranslation';
import { SettingsListRow } from '../ui/settings/SettingsListRow';
import { useTheme } from '../ui/theme/useTheme';
import { SectionCard } from './SectionCard';

type Props = { isCreatingBackup: boolean; onOpenConfig: () => void; onManualBackup: () => void };

/** Leads to the backup settings, and makes a backup at once. */
export function BackupsSection({ isCreatingBackup, onOpenConfig, onManualBackup }: Props) {
  const { colors } = useTheme();
  const { t } = useTranslation();
  return (
    <SectionCard title={t('settings.system.sections.backups')}>
      <SettingsListRow
        icon="settings-outline"
        title={t('settings.system.backupConfig.title')}
        subtitle={t('settings.system.backupConfig.subtitle')}
        onPress={onOpenConfig}
      />
      <View style={[styles.line, { backgroundColor: colors.borderLight }]} />
      <SettingsListRow
        icon="save-outline"
        title={t(
          isCreatingBackup ? 'settings.system.manualBackup.loading' : 'settings.system.manualBackup.title',
        )}
        subtitle={t('settings.system.manualBackup.description')}
        isDisabled={isCreatingBackup}
        onPress={onManualBackup}
        actions={isCreatingBackup ? <ActivityIndicator /> : undefined}
      />
    </SectionCard>
  );
}

const styles = StyleSheet.create({ line: { height: StyleSheet.hairlineWidth } });
