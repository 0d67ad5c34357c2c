/*
 * Puts together the settings page for the whole register and connects its sections to the hooks
 * that do the work. Updates, backups, cloud and reseller tools each have a hook that returns
 * actions, flags and dialogs; the sections get the actions and flags, and the dialogs are rendered
 * here. The hooks share one message dialog. Mounting the page also starts AutoBackupService, once
 * per mount.
 */
import { useEffect } from 'react';
import { Pressable, ScrollView, StyleSheet, View } from 'react-native';
import { AutoBackupService } from '../backup/AutoBackupService';
import { useUpdateCheck } from '../backup/useUpdateCheck';
import { isSorvakPairingUiEnabled } from '../cloud/pairing/isSorvakPairingUiEnabled';
import { useTranslation } from '../i18n/useTranslation';
import { platform } from '../platform/platform';
import { SettingsScreenHeader } from '../ui/settings/SettingsScreenHeader';
import { spacing } from '../ui/theme/spacing';
import { useTheme } from '../ui/theme/useTheme';
import { useMessageDialog } from '../ui/useMessageDialog';
import { AboutSection } from './AboutSection';
import { AppearanceSection } from './AppearanceSection';
import { BackupsSection } from './BackupsSection';
import { DisplaySection } from './DisplaySection';
import { FeaturesSection } from './FeaturesSection';
import { useResellerTools } from './reseller/useResellerTools';
import { ResetSection } from './reset/ResetSection';
import { SorvakCloudSection } from './SorvakCloudSection';
import { UpdateSection } from './UpdateSection';
import { useBackupActions } from './useBackupActions';
import { useCloudActions } from './useCloudActions';

type Props = {
  /** Deletes everything that the register has stored, and leaves this page. */
  onResetData: () => Promise<void>;
};

/** What concerns the register as a whole. */
export function SystemeSettings({ onResetData }: Props) {
  const { colors } = useTheme();
  const { t } = useTranslation();
  // The one instance goes to the four hooks below, and its messageDialog is rendered once at the
  // end of the page. Without that element their messages would have nowhere to appear.
  const messages = useMessageDialog();
  const { isChecking, check, updateDialog } = useUpdateCheck(messages);
  const { isCreating, openConfig, createNow, backupDialogs } = useBackupActions(messages);
  // synchronise accepts options, so the page wraps it in arrow functions: a short press passes
  // none, a long press asks for forceFullCatalogPull. Handed over directly, it could take an
  // argument of the press for its options.
  const cloud = useCloudActions(messages);
  const { handleOpenResellerOptions, resellerDialogs } = useResellerTools(messages);
  // Looks at once whether a backup is due.
  useEffect(() => void AutoBackupService.init(), []);
  // The update section appears on Android only, and the cloud section only if
  // isSorvakPairingUiEnabled allows it. The dialogs stand outside the ScrollView, so they are no
  // part of its scrolled content or its gaps. The header's Pressable has no role and is left out
  // of the tab order, which keeps the long press unannounced.
  return (
    <View style={[styles.page, { backgroundColor: colors.background }]}>
      {/* Resellers know it; nobody else is meant to find the way. */}
      <Pressable role="none" tabIndex={-1} onLongPress={handleOpenResellerOptions} style={styles.header}>
        <SettingsScreenHeader title={t('settings.system.title')} subtitle={t('settings.system.subtitle')} />
      </Pressable>
      <ScrollView contentContainerStyle={styles.sections}>
        {platform.os === 'android' ? <UpdateSection isCheckingUpdate={isChecking} onCheck={check} /> : null}
        <AppearanceSection />
        <DisplaySection />
        <FeaturesSection />
        {isSorvakPairingUiEnabled() ? (
          <SorvakCloudSection
            sorvakSummary={cloud.summary}
            sorvakBoTier={cloud.tier}
            sorvakBusy={cloud.isBusy}
            sorvakSyncModalVisible={cloud.isReplayShown}
            onOpenPairModal={cloud.openPairing}
            onSync={() => cloud.synchronise()}
            onFullSync={() => cloud.synchronise({ forceFullCatalogPull: true })}
            onReplayAllSales={cloud.replayAllSales}
          />
        ) : null}
        <BackupsSection isCreatingBackup={isCreating} onOpenConfig={openConfig} onManualBackup={createNow} />
        <ResetSection onResetData={onResetData} />
        <AboutSection />
      </ScrollView>
      {updateDialog}
      {backupDialogs}
      {cloud.cloudDialogs}
      {resellerDialogs}
      {messages.messageDialog}
    </View>
  );
}

/**
 * The header can be pressed, and the web would show a hand over it; cursor: 'auto' keeps the
 * ordinary pointer.
 */
const styles = StyleSheet.create({
  page: { flex: 1 },
  header: { cursor: 'auto' },
  sections: { gap: spacing.snug, padding: spacing.md },
});
