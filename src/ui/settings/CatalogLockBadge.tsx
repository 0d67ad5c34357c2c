/*
 * Shows a small pill while `useCatalogLock` answers true, and nothing otherwise. A press on it
 * opens a dialog with the same title, a longer text and a single button. The lock comes from the
 * hook and the dialog's visibility from local state, so a caller passes a style at most.
 */
import { useState } from 'react';
import { type StyleProp, StyleSheet, type ViewStyle } from 'react-native';
import { useCatalogLock } from '../../data/useCatalogLock';
import { useTranslation } from '../../i18n/useTranslation';
import { ConfirmationDialog } from '../ConfirmationDialog';
import { Icon } from '../Icon';
import { Text } from '../Text';
import { Touchable } from '../Touchable';
import { corners } from '../theme/corners';
import { spacing } from '../theme/spacing';
import { tint } from '../theme/tint';
import { useTheme } from '../theme/useTheme';

/**
 * Merged after the badge's own styles, so a caller can override them, `alignSelf` for instance.
 */
type Props = { style?: StyleProp<ViewStyle> };

/** Says that the back office manages the catalogue, for as long as it does. */
export function CatalogLockBadge({ style }: Props) {
  const { colors } = useTheme();
  const { t } = useTranslation();
  const isLocked = useCatalogLock();
  const [explains, setExplains] = useState(false);
  // Stands after the hooks, since React needs the same ones in the same order at each render. When
  // the lock ends, the dialog goes with the badge, even if it is open.
  if (!isLocked) return null;
  const title = t('settings.catalogLock.bannerTitle');
  return (
    <>
      <Touchable
        aria-label={title}
        accessibilityHint={t('settings.catalogLock.badgeHint')}
        hitSlop={8}
        onPress={() => setExplains(true)}
        style={[styles.badge, { backgroundColor: tint(colors.primary) }, style]}
      >
        <Icon library="materialdesignicons" name="cloud-lock-outline" size={14} color={colors.primary} />
        <Text numberOfLines={1} color={colors.primary} style={styles.title}>
          {title}
        </Text>
      </Touchable>
      <ConfirmationDialog
        visible={explains}
        onClose={() => setExplains(false)}
        title={title}
        message={t('settings.catalogLock.bannerSubtitle')}
        icon="cloud-offline-outline"
        confirmText={t('common.ok')}
        showCancel={false}
      />
    </>
  );
}

const styles = StyleSheet.create({
  badge: {
    alignSelf: 'flex-start',
    flexDirection: 'row',
    alignItems: 'center',
    gap: spacing.sm,
    paddingHorizontal: spacing.sm,
    paddingVertical: spacing.xs,
    borderRadius: corners.round,
  },
  title: { fontSize: 12, fontWeight: '600' },
});
