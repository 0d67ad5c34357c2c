/*
 * Draws the band at the top of a settings page: the way back, the titles with their breadcrumb and
 * the actions in one row, then the lock badge and the footer beneath it. It keeps no state of its
 * own: what appears follows from the props, and presses go straight to the callbacks among them.
 * Parts that weren't asked for render nothing and so take up no gap. Colours come from the theme,
 * so it has to stand inside a `ThemeProvider`.
 */
import type { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';
import { useTranslation } from '../../i18n/useTranslation';
import { Button } from '../Button';
import { IconButton } from '../IconButton';
import { Text } from '../Text';
import { spacing } from '../theme/spacing';
import { useTheme } from '../theme/useTheme';
import { Breadcrumb, type Crumb } from './Breadcrumb';
import { CatalogLockBadge } from './CatalogLockBadge';

/**
 * Given as data, unlike `rightAction`: the header draws the small button itself, after whatever
 * `rightAction` holds.
 */
export type PrimaryAction = {
  readonly label: string;
  readonly icon: string;
  readonly onPress: () => void;
  readonly disabled?: boolean;
};

type Props = {
  /** Before the title. */
  leading?: ReactNode;
  title: string;
  subtitle?: string;
  /**
   * An empty array counts as none, so no empty trail is drawn above the title.
   */
  breadcrumb?: readonly Crumb[];
  rightAction?: ReactNode;
  primaryAction?: PrimaryAction;
  /**
   * True doesn't mean locked: it mounts the badge, whose text appears only while the catalogue is
   * locked.
   */
  showCatalogLock?: boolean;
  /**
   * Needs `onBack` as well: either one alone draws no button.
   */
  showBackButton?: boolean;
  onBack?: () => void;
  /** Under the band's own content. */
  footer?: ReactNode;
};

export function SettingsScreenHeader({
  leading,
  title,
  subtitle,
  breadcrumb = [],
  rightAction,
  primaryAction,
  showCatalogLock = false,
  showBackButton = false,
  onBack,
  footer,
}: Props) {
  const { colors } = useTheme();
  const { t } = useTranslation();
  return (
    <View style={[styles.band, { backgroundColor: colors.surface, borderColor: colors.border }]}>
      <View style={styles.row}>
        {showBackButton && onBack ? (
          <IconButton icon="arrow-back" label={t('common.back')} onPress={onBack} style={styles.back} />
        ) : null}
        {leading}
        <View style={styles.titles}>
          {breadcrumb.length > 0 ? <Breadcrumb crumbs={breadcrumb} /> : null}
          <Text role="heading" style={styles.title}>
            {title}
          </Text>
          {subtitle ? (
            <Text variant="bodySmall" numberOfLines={2} color={colors.textSecondary}>
              {subtitle}
            </Text>
          ) : null}
        </View>
        {rightAction || primaryAction ? (
          <View style={styles.actions}>
            {rightAction}
            {primaryAction ? (
              <Button
                size="sm"
                icon={primaryAction.icon}
                iconSize={18}
                title={primaryAction.label}
                onPress={primaryAction.onPress}
                disabled={primaryAction.disabled}
              />
            ) : null}
          </View>
        ) : null}
      </View>
      {showCatalogLock ? <CatalogLockBadge /> : null}
      {footer}
    </View>
  );
}

/**
 * `titles` takes the width that is left and, with `minWidth: 0`, may become narrower than its
 * text, while `actions` keeps its size: a long title wraps instead of pushing the buttons out. The
 * negative margin of `back` takes 8 of the band's 16 pixels of side padding.
 */
const styles = StyleSheet.create({
  band: {
    minHeight: 72,
    justifyContent: 'center',
    gap: spacing.sm,
    paddingHorizontal: spacing.md,
    paddingVertical: 10,
    borderBottomWidth: 1,
  },
  row: { flexDirection: 'row', alignItems: 'center', gap: spacing.sm },
  back: { marginLeft: -spacing.sm },
  titles: { flex: 1, minWidth: 0 },
  title: { fontSize: 20, fontWeight: '600' },
  actions: { flexDirection: 'row', alignItems: 'center', gap: spacing.sm, flexShrink: 0 },
});
