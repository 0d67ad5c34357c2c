/*
 * Shows the dialog for backup settings: local or cloud, the destination, the automatic backups and
 * the way to the list of local ones. It keeps no state of its own; useBackupConfig holds the form,
 * the volumes found and the last message, and the sections read from it and call back into it. The
 * type and the password are changed in the form and stored with the button in the footer. The
 * volume, the switch and the interval go through functions of their own and don't wait for that
 * button.
 */
import { StyleSheet, View } from 'react-native';
import { formatDateTime } from '../../data/dates/dateTexts';
import { useTranslation } from '../../i18n/useTranslation';
import { platform } from '../../platform/platform';
import { Button } from '../../ui/Button';
import { Chip } from '../../ui/Chip';
import { Dialog } from '../../ui/Dialog';
import { ActionRow } from '../../ui/dialog_parts/ActionRow';
import { Icon } from '../../ui/Icon';
import { Notice } from '../../ui/Notice';
import { SwitchRow } from '../../ui/SwitchRow';
import { Tabs } from '../../ui/Tabs';
import { Text } from '../../ui/Text';
import { spacing } from '../../ui/theme/spacing';
import { useTheme } from '../../ui/theme/useTheme';
import { BackupSection } from './BackupSection';
import { BackupVolumeSelector } from './BackupVolumeSelector';
import { CloudSections, DashboardSection } from './CloudSections';
import { useBackupConfig } from './useBackupConfig';

/**
 * Whoever opens the dialog keeps visible; the dialog asks to be closed through onClose and can't
 * hide itself.
 */
type Props = {
  visible: boolean;
  onClose: () => void;
  /** Called after closing. */
  onOpenManageBackups?: () => void;
};

/**
 * In hours. A stored interval that isn't among these leaves every chip unselected.
 */
const INTERVALS = [1, 2, 4, 6, 12, 24];

/** Sets up where backups go and how often they are made. */
export function BackupConfigModal({ visible, ...others }: Props) {
  // Mounted only while visible, so that each opening starts with a new useBackupConfig, and what
  // was typed but not saved is gone after closing. Hiding the dialog instead would keep the old
  // form.
  return visible ? <OpenBackupConfig {...others} /> : null;
}

/**
 * The destination is offered on Android alone. The cloud's sections stand between it and the
 * automatic backups, while the dashboard comes last and needs a device code as well as the cloud
 * type.
 */
function OpenBackupConfig({ onClose, onOpenManageBackups }: Omit<Props, 'visible'>) {
  const { colors } = useTheme();
  const { t } = useTranslation();
  const config = useBackupConfig();
  // As long as found is empty the volumes are still being looked for: the selector then gets an
  // empty list and shows that it is detecting. The message stands above the save button, as an
  // alert for errors and as a status for the rest, which lets screen readers announce it.
  const { form, found, message } = config;
  // A lastFallback puts a warning with its date under the volumes. The date of lastBackup is shown
  // only while automatic backups are on.
  const { lastBackup, lastFallback } = form;
  // Follows the form, not what is stored, so the cloud's sections appear as soon as its tab is
  // pressed and the password can be typed before saving.
  const isCloud = form.type === 'cloud';
  return (
    <Dialog
      visible
      onClose={onClose}
      title={t('modals.backupConfig.title')}
      closeLabel={t('modals.backupConfig.close')}
      width={760}
      share={0.96}
      actions={
        <View style={styles.footer}>
          {message ? (
            <View role={message.type === 'error' ? 'alert' : 'status'}>
              <Notice text={message.text} tone={message.type === 'error' ? 'error' : 'primary'} />
            </View>
          ) : null}
          <Button
            size="lg"
            icon="checkmark-outline"
            title={t('modals.backupConfig.sections.saveConfig')}
            loading={config.isSaving}
            onPress={config.save}
          />
        </View>
      }
    >
      <View style={styles.content}>
        <View style={styles.type}>
          <Text role="heading" variant="row">
            {t('modals.backupConfig.sections.backupType')}
          </Text>
          <Tabs
            tabs={[
              { value: 'local', label: t('modals.backupConfig.labels.local'), icon: 'save-outline' },
              { value: 'cloud', label: t('modals.backupConfig.labels.cloud'), icon: 'cloud-outline' },
            ]}
            value={form.type}
            onChange={(type) => config.change({ type })}
          />
        </View>
        {platform.os === 'android' ? (
          <BackupSection
            title={t('modals.backupConfig.sections.destination')}
            description={t('modals.backupConfig.labels.destinationDescription')}
          >
            <BackupVolumeSelector
              volumes={found?.volumes ?? []}
              selectedVolume={found?.selected ?? null}
              onVolumeChange={config.chooseVolume}
              isDetecting={!found}
            />
            {lastFallback ? (
              <Notice
                tone="error"
                text={t('modals.backupConfig.labels.fallbackWarning', {
                  date: formatDateTime(lastFallback.date),
                })}
              />
            ) : null}
          </BackupSection>
        ) : null}
        {isCloud ? <CloudSections config={config} /> : null}
        <BackupSection title={t('modals.backupConfig.sections.autoBackup')}>
          <SwitchRow
            label={t('modals.backupConfig.labels.autoBackupEnable')}
            value={form.isAuto}
            onValueChange={config.setAuto}
          />
          {form.isAuto ? (
            <View style={styles.intervals}>
              {INTERVALS.map((hours) => (
                <Chip
                  key={hours}
                  label={`${hours}h`}
                  selected={hours === form.interval}
                  onPress={() => void config.setInterval(hours)}
                />
              ))}
            </View>
          ) : null}
          {form.isAuto && lastBackup ? (
            <Text variant="hint" color={colors.textSecondary}>
              {t('modals.backupConfig.labels.lastBackup', { date: formatDateTime(lastBackup) })}
            </Text>
          ) : null}
        </BackupSection>
        <BackupSection title={t('modals.backupConfig.sections.localBackups')}>
          <ActionRow
            icon="folder-open-outline"
            label={t('modals.backupConfig.labels.manageLocalBackups')}
            trailing={<Icon name="chevron-forward" size={18} color={colors.textTertiary} />}
            onPress={() => {
              // Closes first, so that the list of backups doesn't open over this dialog. Without a
              // handler the row does nothing but close.
              onClose();
              onOpenManageBackups?.();
            }}
          />
        </BackupSection>
        {isCloud && form.deviceCode ? <DashboardSection config={config} /> : null}
      </View>
    </Dialog>
  );
}

const styles = StyleSheet.create({
  content: { gap: spacing.md },
  type: { gap: spacing.sm },
  intervals: { flexDirection: 'row', flexWrap: 'wrap', gap: spacing.sm },
  footer: { flex: 1, gap: spacing.snug },
});
