/*
 * Draws the parts of the backup dialog that concern the cloud: the password with the upload of
 * sales, the upload of the configuration, the choice of days to send again, and the dashboard. All
 * work and its busy flags lie in the config handed in, so these components start actions and show
 * their progress but report no result themselves. Their own state is just which overlay is open,
 * the picker or the QR code.
 */
import { useState } from 'react';
import { Linking, StyleSheet, View } from 'react-native';
import { formatDate } from '../../data/dates/dateTexts';
import { useTranslation } from '../../i18n/useTranslation';
import { Button } from '../../ui/Button';
import { ActionRow } from '../../ui/dialog_parts/ActionRow';
import { Icon } from '../../ui/Icon';
import { IconButton } from '../../ui/IconButton';
import { Text } from '../../ui/Text';
import { TextField } from '../../ui/TextField';
import { corners } from '../../ui/theme/corners';
import { spacing } from '../../ui/theme/spacing';
import { useTheme } from '../../ui/theme/useTheme';
import { BackupSection } from './BackupSection';
import { DashboardQr } from './DashboardQr';
import { ResyncPicker } from './ResyncPicker';
import type { BackupConfig } from './useBackupConfig';

/**
 * Turns a date such as 05/03/2024 into 05.03.2024. Both slashes have to go, hence replaceAll and
 * not replace, which would stop after the first.
 */
const withPoints = (date: Date) => formatDate(date).replaceAll('/', '.');

/** What the cloud keeps of the register, and what can be sent there now. */
export function CloudSections({ config }: { config: BackupConfig }) {
  const { colors } = useTheme();
  const { t } = useTranslation();
  // The password is written to the form with each key. The period too is shared: the picker
  // changes it directly, so closing without confirming keeps the new days in the row but sends
  // nothing.
  const { form, change, period, setPeriod } = config;
  // The picker is mounted only while this is true, so it starts anew each time it is opened.
  const [isChoosing, setIsChoosing] = useState(false);
  const chevron = <Icon name="chevron-forward" size={18} color={colors.textTertiary} />;
  return (
    <>
      <BackupSection title={t('modals.backupConfig.sections.cloudPassword')}>
        <TextField
          aria-label={t('modals.backupConfig.sections.cloudPassword')}
          placeholder={t('modals.backupConfig.labels.passwordPlaceholder')}
          value={form.password}
          onChangeText={(password) => change({ password })}
          secureTextEntry
          autoCorrect={false}
          spellCheck={false}
        />
        <Button
          variant="surface"
          icon="cloud-upload-outline"
          title={t('modals.backupConfig.sections.syncNow')}
          loading={config.isSyncing}
          onPress={config.syncNow}
        />
      </BackupSection>
      <BackupSection
        title={t('modals.backupConfig.sections.configBackup')}
        description={t('modals.backupConfig.labels.configDescription')}
      >
        <Button
          variant="surface"
          icon="server-outline"
          title={t('modals.backupConfig.buttons.saveConfig')}
          loading={config.isSendingConfig}
          onPress={config.sendConfig}
        />
      </BackupSection>
      <BackupSection
        title={t('modals.backupConfig.sections.resyncTickets')}
        description={t('modals.backupConfig.labels.resyncDescription')}
      >
        <ActionRow
          icon="calendar-outline"
          label={`${withPoints(period.startDate)} – ${withPoints(period.endDate)}`}
          disabled={config.isResyncing}
          onPress={() => setIsChoosing(true)}
          trailing={chevron}
        />
      </BackupSection>
      {isChoosing ? (
        <ResyncPicker
          period={period}
          onChange={setPeriod}
          onConfirm={() => {
            // The picker goes away before the work starts, which leaves the dialog's message in
            // view. While it runs the row is disabled, so no second period can be chosen
            // meanwhile.
            setIsChoosing(false);
            // Not waited for: the progress comes back through config.isResyncing.
            void config.resync();
          }}
          onClose={() => setIsChoosing(false)}
        />
      ) : null}
    </>
  );
}

/** The code under which the cloud knows the register, and the page that shows what it has. */
export function DashboardSection({ config }: { config: BackupConfig }) {
  // Drawn by the dialog only when there is a device code, so the code is taken as present here.
  const { colors } = useTheme();
  const { t } = useTranslation();
  // The address can be missing even if the code is there. The button to open it is then disabled,
  // and that is what the non-null assertion in its handler relies on. The QR code can still be
  // asked for and gets the address as it is.
  const { deviceCode, dashboardUrl } = config.form;
  // Kept here and not in the config, as nothing outside this section needs to know it.
  const [isQrShown, setIsQrShown] = useState(false);
  return (
    <BackupSection title={t('modals.backupConfig.sections.dashboard')}>
      <View style={[styles.code, { backgroundColor: colors.surfaceVariant }]}>
        <Text variant="hint" color={colors.textSecondary}>
          {t('modals.backupConfig.labels.deviceCode')}
        </Text>
        <Text selectable style={styles.letters}>
          {deviceCode}
        </Text>
      </View>
      <View style={styles.buttons}>
        <Button
          variant="surface"
          icon="open-outline"
          title={t('modals.backupConfig.labels.openDashboard')}
          disabled={!dashboardUrl}
          onPress={() => void Linking.openURL(dashboardUrl!).catch(() => {})}
          style={styles.open}
        />
        <IconButton
          icon="qr-code-outline"
          label={t('modals.backupConfig.qr.title')}
          onPress={() => setIsQrShown(true)}
        />
      </View>
      {isQrShown ? <DashboardQr url={dashboardUrl} onClose={() => setIsQrShown(false)} /> : null}
    </BackupSection>
  );
}

/**
 * The code is set large, spaced and in letters of equal width because people read it off and type
 * it elsewhere; it can also be selected for copying. The button to open the page takes the width
 * that the QR button leaves.
 */
const styles = StyleSheet.create({
  code: {
    flexDirection: 'row',
    alignItems: 'center',
    justifyContent: 'space-between',
    gap: spacing.sm,
    padding: spacing.snug,
    borderRadius: corners.card,
  },
  letters: { fontSize: 20, fontFamily: 'monospace', letterSpacing: 2 },
  buttons: { flexDirection: 'row', alignItems: 'center', gap: spacing.sm },
  open: { flex: 1 },
});
