/*
 * Shows how many log entries and SDK log files there are, and offers to export either log or to
 * delete old entries. Both exports run through `save`, which reports the outcome as a toast.
 * Deleting goes through a confirmation dialog first and then tells the parent through `onPurged`.
 * The counts come in as props, so they change only when the parent passes new ones.
 */
import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { errorText } from '../../data/errorText';
import { useTranslation } from '../../i18n/useTranslation';
import { messageOf } from '../../platform/messageOf';
import { ReportCard } from '../../reports/kit/ReportCard';
import type { ReportPeriod } from '../../reports/period/ReportPeriod';
import { Button } from '../../ui/Button';
import { ConfirmationDialog } from '../../ui/ConfirmationDialog';
import { Text } from '../../ui/Text';
import { spacing } from '../../ui/theme/spacing';
import { useTheme } from '../../ui/theme/useTheme';
import { useToast } from '../../ui/toasts/useToast';
import { useOneAtATime } from '../../ui/useOneAtATime';
import { useWindow } from '../../ui/useWindow';
import { TpeLogService } from '../TpeLogService';

/**
 * Counted in days; the purge goes by this alone and ignores the period on show.
 */
const DAYS_KEPT = 90;

type Props = {
  period: ReportPeriod | null;
  /** Entries shown. */
  count: number;
  /** Files in which the terminal's SDK keeps its own log. */
  nativeFiles: number;
  /**
   * Called only after a purge that deleted something, so that the parent can read the entries
   * anew.
   */
  onPurged: () => void;
};

/** Counts the terminal's journal, saves it as a file and clears it of what is old. */
export function LogTools({ period, count, nativeFiles, onPurged }: Props) {
  const { t } = useTranslation();
  const { colors } = useTheme();
  const { isWide } = useWindow();
  const toast = useToast();
  // Each export has its own guard, so one button's loading state doesn't affect the other.
  const app = useOneAtATime();
  const sdk = useOneAtATime();
  const [isAsking, setIsAsking] = useState(false);

  // Failures of `write` end here as a toast, so the callers need no catch of their own.
  // `otherwise` is the fallback passed on to `messageOf`.
  async function save(otherwise: string, write: () => Promise<string>): Promise<void> {
    try {
      const path = await write();
      // '/logs/tpe.txt' becomes 'tpe.txt'. Without a slash `lastIndexOf` gives -1, so the slice
      // starts at 0 and keeps the whole name.
      const fileName = path.slice(path.lastIndexOf('/') + 1);
      toast.showSuccess(t('reports.tpeLogs.toast.exportSuccess', { fileName }));
    } catch (error) {
      toast.showError(errorText(error, messageOf(error, otherwise)));
    }
  }

  // Without a period both bounds are undefined.
  const exportApp = () =>
    save(t('reports.tpeLogs.toast.exportError'), () =>
      TpeLogService.exportAppLogs(period?.startDate, period?.endDate),
    );
  const exportSdk = () =>
    save(t('reports.tpeLogs.toast.exportNativeError'), () => TpeLogService.exportNativeLogs());

  // Zero deletions get a warning instead of a success and leave the parent's list alone.
  function purge(): void {
    try {
      const deleted = TpeLogService.deleteOldLogs(DAYS_KEPT);
      if (deleted === 0) {
        toast.showWarning(t('reports.tpeLogs.toast.purgeEmpty'));
        return;
      }
      toast.showSuccess(t('reports.tpeLogs.toast.purgeSuccess', { count: deleted }));
      onPurged();
    } catch (error) {
      toast.showError(errorText(error, t('reports.tpeLogs.toast.purgeError')));
    }
  }

  // The purge button only opens the dialog; `purge` itself runs from `onConfirm`. Narrow windows
  // drop the icons, which leaves more room for the titles.
  return (
    <ReportCard padding={spacing.snug} style={styles.card}>
      <View style={styles.counts}>
        <Text variant="hint">{t('reports.tpeLogs.statsApp', { count })}</Text>
        {nativeFiles > 0 ? (
          <Text variant="hint" color={colors.textSecondary}>
            {t('reports.tpeLogs.statsNative', { count: nativeFiles })}
          </Text>
        ) : null}
      </View>
      <View style={styles.buttons}>
        <Button
          size="sm"
          icon={isWide ? 'document-text-outline' : undefined}
          title={t('reports.tpeLogs.exportApp')}
          disabled={count === 0}
          loading={app.isRunning}
          onPress={() => app.run(exportApp)}
          style={styles.button}
        />
        <Button
          size="sm"
          variant="surface"
          icon={isWide ? 'code-slash-outline' : undefined}
          title={t('reports.tpeLogs.exportSdk')}
          loading={sdk.isRunning}
          onPress={() => sdk.run(exportSdk)}
          style={styles.button}
        />
        <Button
          size="sm"
          variant="danger"
          icon={isWide ? 'trash-outline' : undefined}
          title={t('reports.tpeLogs.purge')}
          onPress={() => setIsAsking(true)}
          style={styles.button}
        />
      </View>
      <ConfirmationDialog
        visible={isAsking}
        onClose={() => setIsAsking(false)}
        title={t('reports.tpeLogs.purgeDialog.title')}
        message={t('reports.tpeLogs.purgeDialog.message')}
        icon="trash-outline"
        iconColor={colors.error}
        confirmText={t('reports.tpeLogs.purgeDialog.confirm')}
        confirmButtonStyle="destructive"
        onConfirm={purge}
      />
    </ReportCard>
  );
}

/**
 * Each button starts at a width of 120 and grows to fill its line; those that don't fit wrap onto
 * the next.
 */
const styles = StyleSheet.create({
  card: { gap: spacing.sm },
  counts: { flexDirection: 'row', justifyContent: 'space-between', gap: spacing.sm },
  buttons: { flexDirection: 'row', flexWrap: 'wrap', gap: spacing.sm },
  button: { flexGrow: 1, flexBasis: 120, paddingHorizontal: spacing.sm },
});
