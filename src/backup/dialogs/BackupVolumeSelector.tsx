/*
 * Draws the volumes as a row of radio buttons that scrolls sideways, or a loading hint while they
 * are being looked for. The choice belongs to the caller: a press hands the whole volume to
 * onVolumeChange, and the mark moves when a new selectedVolume comes back. Volumes are told apart
 * by their path throughout.
 */
import { ScrollView, StyleSheet, View } from 'react-native';
import { useTranslation } from '../../i18n/useTranslation';
import { platform } from '../../platform/platform';
import { Chip } from '../../ui/Chip';
import { Icon } from '../../ui/Icon';
import { LoadingIndicator } from '../../ui/LoadingIndicator';
import { Text } from '../../ui/Text';
import { Touchable } from '../../ui/Touchable';
import { corners } from '../../ui/theme/corners';
import { DISABLED_OPACITY } from '../../ui/theme/DISABLED_OPACITY';
import { selectedLook } from '../../ui/theme/selectedLook';
import { spacing } from '../../ui/theme/spacing';
import { useTheme } from '../../ui/theme/useTheme';
import type { StorageVolume } from '../volumes/backupVolumes';

/**
 * An empty list with isDetecting false leaves the row blank; no text says that nothing was found.
 */
type Props = {
  volumes: readonly StorageVolume[];
  selectedVolume: StorageVolume | null;
  onVolumeChange: (volume: StorageVolume) => void;
  /**
   * While true it takes the place of the row, even if volumes are already given, so nothing can be
   * chosen until the search ends.
   */
  isDetecting: boolean;
  showDefaultBadge?: boolean;
  /** Backups can also be read from a volume that can't be written. */
  requireWritable?: boolean;
};

/**
 * Guesses from the path alone. The order matters: "/mnt/USB/sdcard" contains both words and gets
 * the icon for usb, "/storage/sdcard1" the card, and "/storage/emulated/0" falls through to the
 * phone.
 */
function iconOf(path: string): string {
  const lower = path.toLowerCase();
  if (lower.includes('usb')) return 'hardware-chip-outline';
  return lower.includes('sdcard') ? 'card-outline' : 'phone-portrait-outline';
}

/** Chooses the disk, stick or card for backups. */
export function BackupVolumeSelector({
  volumes,
  selectedVolume,
  onVolumeChange,
  isDetecting,
  showDefaultBadge = true,
  requireWritable = true,
}: Props) {
  const theme = useTheme();
  const { colors } = theme;
  const { t } = useTranslation();
  // The ink colours the icon and the name, the rest is style for the box; they are parted because
  // the box can't take the ink as a style.
  const { ink: selectedInk, ...selectedBox } = selectedLook(theme);
  return (
    <View style={styles.selector}>
      <View style={styles.heading}>
        <Text variant="row">{t('settings.system.backupManager.device')}</Text>
        {showDefaultBadge && selectedVolume?.path === platform.files.external ? (
          <Chip label={t('settings.system.backupManager.default')} />
        ) : null}
      </View>
      {isDetecting ? (
        <View style={styles.heading}>
          <LoadingIndicator />
          <Text variant="hint">{t('settings.system.backupManager.detecting')}</Text>
        </View>
      ) : (
        <ScrollView horizontal contentContainerStyle={styles.volumes}>
          {volumes.map((volume) => {
            const { path, name, writable } = volume;
            // By path, as a new search may bring new objects for the same volumes. With nothing
            // selected the right side is undefined, which no path equals.
            const isSelected = path === selectedVolume?.path;
            // A volume that can't be written stays in the row, faded and with its read-only note,
            // so the user sees that it was found. With requireWritable false it can be pressed,
            // but the note remains.
            const isDisabled = requireWritable && !writable;
            // The name and the icon need the ink that goes with the selected box, or they could be
            // hard to read on it.
            const ink = isSelected ? selectedInk : colors.text;
            return (
              <Touchable
                key={path}
                role="radio"
                aria-checked={isSelected}
                aria-label={name}
                disabled={isDisabled}
                onPress={() => onVolumeChange(volume)}
                style={[
                  styles.volume,
                  isSelected ? selectedBox : { backgroundColor: colors.surface, borderColor: colors.border },
                  isDisabled && styles.disabled,
                ]}
              >
                <Icon name={iconOf(path)} size={22} color={ink} />
                <View style={styles.texts}>
                  <Text variant="hint" numberOfLines={2} color={ink}>
                    {name}
                  </Text>
                  {writable ? null : (
                    <Text variant="caption" color={colors.textSecondary}>
                      {t('settings.system.backupManager.readOnly')}
                    </Text>
                  )}
                </View>
              </Touchable>
            );
          })}
        </ScrollView>
      )}
    </View>
  );
}

/**
 * A box grows to 220 at most; its texts may shrink beside the icon, so that a long name wraps to
 * its second line instead of running out.
 */
const styles = StyleSheet.create({
  selector: { gap: spacing.sm },
  heading: { flexDirection: 'row', alignItems: 'center', gap: spacing.sm, minHeight: 28 },
  volumes: { gap: spacing.sm },
  volume: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: spacing.sm,
    minHeight: 52,
    maxWidth: 220,
    paddingHorizontal: spacing.snug,
    borderRadius: corners.card,
    borderWidth: 1,
  },
  texts: { flexShrink: 1 },
  disabled: { opacity: DISABLED_OPACITY },
});
