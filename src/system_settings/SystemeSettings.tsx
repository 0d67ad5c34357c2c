import { useEffect } from 'react';
import { ScrollView, StyleSheet, View } from 'react-native';
import { AutoBackupService } from '../backup/AutoBackupService';
import { useTranslation } from '../i18n/useTranslation';
import { platform } from '../platform/platform';
import { Notice } from '../ui/Notice';
import { SettingsScreenHeader } from '../ui/settings/SettingsScreenHeader';
import { spacing } from '../ui/theme/spacing';
import { useTheme } from '../ui/theme/useTheme';
import { useMessageDialog } from '../ui/useMessageDialog';
import { AppearanceSection } from './AppearanceSection';
import { BackupsSection } from './BackupsSection';
import { UpdateSection } from './UpdateSection';
import { useBackupActions } from './useBackupActions';
import { useUpdateCheck } from './useUpdateCheck';

/** What concerns the register as a whole. */
export function SystemeSettings() {
  const { colors } = useTheme();
  const { t } = useTranslation();
  const messages = useMessageDialog();
  const { isChecking, check, updateDialog } = useUpdateCheck(messages);
  const { isCreating, openConfig, createNow, backupDialogs } = useBackupActions(messages);
  // Looks at once whether a backup is due.
  useEffect(() => void AutoBackupService.init(), []);
  return (
    <View style={[styles.page, { backgroundColor: colors.background }]}>
      <SettingsScreenHeader title={t('settings.system.title')} subtitle={t('settings.system.subtitle')} />
      <ScrollView contentContainerStyle={styles.sections}>
        {platform.os === 'android' ? <UpdateSection isCheckingUpdate={isChecking} onCheck={check} /> : null}
        <AppearanceSection />
        <BackupsSection isCreatingBackup={isCreating} onOpenConfig={openConfig} onManualBackup={createNow} />
        <Notice text={t('app.notYet.settings')} />
      </ScrollView>
      {updateDialog}
      {backupDialogs}
      {messages.messageDialog}
    </View>
  );
}

const styles = StyleSheet.create({
  page: { flex: 1 },
  sections: { gap: spacing.snug, padding: spacing.md },
});
