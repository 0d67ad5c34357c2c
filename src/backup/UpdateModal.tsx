/*
 * Shows the dialog that offers a newer version, downloads its package and passes it to the
 * platform's installer. A click on the confirming button starts `install`, which fetches the
 * package through `UpdateService`, compares digests and reports back through two callbacks, one
 * for progress and one for the handover. Until the handover the dialog is held open and its only
 * way out is to cancel; afterwards it can be closed while the installer works on. An
 * `AbortController` kept in a ref links the leaving button to the running attempt. Failures end up
 * as text in the dialog, and also as a toast if the user left during the installation.
 */
import { useRef, useState } from 'react';
import { ScrollView, StyleSheet, View } from 'react-native';
import { errorText } from '../data/errorText';
import { TextError } from '../i18n/TextError';
import { useTranslation } from '../i18n/useTranslation';
import { platform } from '../platform/platform';
import { Dialog } from '../ui/Dialog';
import { AnswerButtons } from '../ui/dialog_parts/AnswerButtons';
import { Icon } from '../ui/Icon';
import type { Level } from '../ui/layers/LEVELS';
import { Text } from '../ui/Text';
import { corners } from '../ui/theme/corners';
import { spacing } from '../ui/theme/spacing';
import { useTheme } from '../ui/theme/useTheme';
import { UNTIL_READ } from '../ui/toasts/UNTIL_READ';
import { useToast } from '../ui/toasts/useToast';
import { useOneAtATime } from '../ui/useOneAtATime';
import { type UpdateInfo, UpdateService } from './UpdateService';

/**
 * With `updateInfo` null or not available the dialog still opens, but without a version, and a
 * download ends at once with the error about the missing address.
 */
type Props = { visible: boolean; onClose: () => void; updateInfo: UpdateInfo | null; level?: Level };

/** How large a package is taken for that doesn't tell. */
const USUAL_SIZE = 50 * 1024 * 1024;

/**
 * With a known total, 30 of 40 bytes give 75. Without one, 25 MiB count as 50 percent of the usual
 * size, and 60 MiB would give 120 but stay at 95, so that the bar doesn't look finished while
 * bytes still arrive.
 */
function percentOf(received: number, total: number): number {
  const percent = total > 0 ? (received / total) * 100 : Math.min(95, (received / USUAL_SIZE) * 100);
  return Math.min(Math.max(percent, 0), 100);
}

/** Downloads the version and hands it over, if it is the one that was announced. */
async function install(
  update: UpdateInfo | null,
  onPercent: (percent: number) => void,
  onHandOver: () => void,
  signal: AbortSignal,
): Promise<void> {
  // `checkForUpdate` turns a missing address into an empty string, which is caught here.
  if (!update?.available || !update.downloadUrl) throw new TextError('updateModal.errors.noUrl');
  const { downloadUrl, version, sha256: expected } = update;
  const onProgress = (received: number, total: number) => {
    // Throwing out of the progress callback is what ends a cancelled download, so it stops at the
    // next report and not at the click itself.
    signal.throwIfAborted();
    onPercent(percentOf(received, total));
  };
  const { path, sha256 } = await UpdateService.downloadApk(downloadUrl, onProgress, version);
  // Only the announced digest is put into lower case. Without one the right side is undefined,
  // which never equals the text that `downloadApk` returns, so such a package is deleted as well.
  if (sha256 !== expected?.toLowerCase()) {
    await platform.files.delete(path);
    throw new TextError('updateModal.errors.wrongDigest');
  }
  // Catches a cancellation that came after the last progress report. This is the last point at
  // which it can still prevent the installation.
  signal.throwIfAborted();
  if (!platform.apkInstaller) throw new TextError('updateModal.errors.noModule');
  // Must come before the wait for the installer, because it is what makes the dialog closable
  // during that wait.
  onHandOver();
  await platform.apkInstaller.installApk(path);
}

/** Offers a newer version and installs it. */
export function UpdateModal({ visible, onClose, updateInfo, level }: Props) {
  const { colors } = useTheme();
  const { t } = useTranslation();
  const { showError, showSuccess } = useToast();
  const { isRunning, run } = useOneAtATime();
  const [percent, setPercent] = useState(0);
  const [error, setError] = useState<string | null>(null);
  const [isHandedOver, setIsHandedOver] = useState(false);
  // An installer may hang, and nobody could sell behind the dialog.
  const isHeld = isRunning && !isHandedOver;
  const update = updateInfo?.available ? updateInfo : null;
  // A ref survives the renders that progress causes, so `leave` reaches the controller of the
  // attempt under way.
  const downloading = useRef<AbortController>(undefined);

  const download = () =>
    run(async () => {
      setError(null);
      setPercent(0);
      setIsHandedOver(false);
      // An aborted signal stays aborted, so each attempt needs a new controller; with the old one,
      // a try after a cancellation would fail at once.
      downloading.current = new AbortController();
      const { signal } = downloading.current;
      // A plain variable, since the `catch` below would see `isHandedOver` only as it was in the
      // render that started the download.
      let isInstalling = false;
      const handOver = () => {
        isInstalling = true;
        setIsHandedOver(true);
      };
      try {
        await install(updateInfo, setPercent, handOver, signal);
        showSuccess(t('updateModal.installed'), undefined, UNTIL_READ);
        // Runs even if the user has already left during the installation, so `onClose` must bear a
        // second call.
        onClose();
      } catch (thrown) {
        console.warn('Mise à jour impossible:', thrown);
        setError(errorText(thrown));
        // Whoever has closed the dialog meanwhile counts on the new version.
        if (isInstalling && signal.aborted)
          showError(errorText(thrown), t('updateModal.notInstalled'), UNTIL_READ);
      }
    });

  // During the download this ends the attempt. After the handover it doesn't stop the installer,
  // but the aborted signal records that the user has left, which a later failure looks up.
  function leave(): void {
    downloading.current?.abort();
    onClose();
  }

  return (
    <Dialog
      visible={visible}
      level={level}
      onClose={onClose}
      title={t('updateModal.title')}
      icon={<Icon name="cloud-download-outline" size={26} color={colors.primary} />}
      closeLabel={t('updateModal.close')}
      showCloseButton={!isHeld}
      closeOnBackdrop={!isHeld}
      closeOnRequest={!isHeld}
      share={0.92}
      actions={
        <AnswerButtons
          cancel={t(isHeld ? 'updateModal.cancel' : isRunning ? 'updateModal.close' : 'updateModal.later')}
          onCancel={leave}
          confirm={t('updateModal.download')}
          onConfirm={download}
          waiting={isHeld ? t('updateModal.downloading') : isRunning}
        />
      }
    >
      <View style={styles.content}>
        <Text>{t('updateModal.subtitle')}</Text>
        {update ? (
          <View style={[styles.version, { backgroundColor: colors.surfaceVariant }]}>
            <Text variant="bodySmall" color={colors.textSecondary}>
              {t('updateModal.newVersion')}
            </Text>
            <Text variant="h2">{update.version}</Text>
          </View>
        ) : null}
        {update?.description ? (
          <ScrollView style={styles.notes}>
            <Text>{update.description}</Text>
          </ScrollView>
        ) : null}
        {isRunning ? (
          <View style={styles.progress}>
            <View
              role="progressbar"
              aria-valuenow={Math.round(percent)}
              style={[styles.track, { backgroundColor: colors.surfaceVariant }]}
            >
              <View style={[styles.bar, { backgroundColor: colors.primary, width: `${percent}%` }]} />
            </View>
            <Text variant="bodySmall">
              {percent > 0
                ? t('updateModal.progressPercent', { percent: Math.round(percent) })
                : t('updateModal.progressInProgress')}
            </Text>
          </View>
        ) : null}
        {error ? (
          <Text role="alert" color={colors.error}>
            {error}
          </Text>
        ) : null}
      </View>
    </Dialog>
  );
}

/**
 * The bar gets its width inline, as a percentage of the track, whose hidden overflow cuts the bar
 * to the rounded ends.
 */
const styles = StyleSheet.create({
  content: { gap: spacing.md },
  version: { alignItems: 'center', padding: spacing.md, borderRadius: corners.panel },
  notes: { maxHeight: 160 },
  progress: { gap: spacing.xs },
  track: { height: 8, borderRadius: 4, overflow: 'hidden' },
  bar: { height: '100%' },
});
