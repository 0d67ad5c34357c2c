/*
 * Draws one row of a settings list, with its texts in the middle and a value, controls and a
 * chevron at the trailing side. The shared `content` is built once and then placed in one of three
 * layouts: a plain view when the row can't be pressed, a single button when it can, or, if there
 * are `actions` too, two buttons with the controls between them. The row keeps no state; its look
 * follows from the props.
 */
import type { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';
import { Chip } from '../Chip';
import { Icon } from '../Icon';
import { Text } from '../Text';
import { Touchable } from '../Touchable';
import { corners } from '../theme/corners';
import { spacing } from '../theme/spacing';
import { useTheme } from '../theme/useTheme';

type Props = {
  title: string;
  subtitle?: string;
  /** At the trailing side. */
  value?: string;
  icon?: string;
  /** Replaces the icon. */
  leading?: ReactNode;
  badge?: string;
  chips?: readonly string[];
  /** Controls at the trailing side. */
  actions?: ReactNode;
  /**
   * Greys the title and value and puts a dot in front, but doesn't stop presses: that takes
   * `isDisabled`.
   */
  isInactive?: boolean;
  /**
   * Added to the title in lower case, and only while the row is inactive: `Bar` with `Off` reads
   * `Bar (off)`.
   */
  inactiveLabel?: string;
  onPress?: () => void;
  /**
   * Wins over `onPress` and dims the row. Controls in `actions` are dimmed with it, but the row
   * doesn't disable them.
   */
  isDisabled?: boolean;
  /** Unset, the chevron shows exactly when the row can be pressed. */
  showChevron?: boolean;
  /**
   * Names the button in place of the title; a row that can't be pressed doesn't use it.
   */
  accessibilityLabel?: string;
};

export function SettingsListRow({
  title,
  subtitle,
  value,
  icon,
  leading,
  badge,
  chips = [],
  actions,
  isInactive = false,
  inactiveLabel,
  onPress,
  isDisabled = false,
  showChevron,
  accessibilityLabel = title,
}: Props) {
  const { colors } = useTheme();
  const canPress = onPress !== undefined && !isDisabled;
  // With `??`, an explicit false hides the chevron of a row that can be pressed, and true shows it
  // on one that can't.
  const chevron =
    (showChevron ?? canPress) ? <Icon name="chevron-forward" size={18} color={colors.textTertiary} /> : null;
  const ink = isInactive ? colors.textSecondary : colors.text;
  const content = (
    <>
      {leading || icon ? (
        <View style={styles.leading}>
          {leading ?? <Icon name={icon!} size={20} color={colors.textSecondary} />}
        </View>
      ) : null}
      <View style={styles.texts}>
        <View style={styles.titleLine}>
          {isInactive ? <View style={[styles.dot, { backgroundColor: colors.textTertiary }]} /> : null}
          {/* On a phone the controls leave little room: rows must still be told apart, and their details be read. */}
          <Text numberOfLines={actions ? 2 : 1} color={ink} style={styles.title}>
            {isInactive && inactiveLabel ? `${title} (${inactiveLabel.toLowerCase()})` : title}
          </Text>
          {badge ? (
            <View style={[styles.badge, { backgroundColor: colors.surfaceVariant }]}>
              <Text color={colors.textSecondary} style={styles.badgeText}>
                {badge}
              </Text>
            </View>
          ) : null}
        </View>
        {subtitle ? (
          <Text numberOfLines={actions ? undefined : 1} color={colors.textSecondary} style={styles.subtitle}>
            {subtitle}
          </Text>
        ) : null}
        {chips.length > 0 ? (
          <View style={styles.chips}>
            {chips.map((chip, place) => (
              // biome-ignore lint/suspicious/noArrayIndexKey: two chips may say the same
              <Chip key={place} label={chip} />
            ))}
          </View>
        ) : null}
      </View>
      {value ? (
        <Text numberOfLines={1} color={ink} style={styles.value}>
          {value}
        </Text>
      ) : null}
    </>
  );
  // A row without `onPress` ends up here too, but at full opacity: only `isDisabled` dims it.
  if (!canPress) {
    return (
      <View style={[styles.row, isDisabled && styles.disabled]}>
        {content}
        {actions}
        {chevron}
      </View>
    );
  }
  // Shared by both buttons of the split layout, so a press on the chevron does the same as one on
  // the texts. The chevron's button is hidden from screen readers and left out of the tab order,
  // so the row isn't met twice.
  const press = { onPress, pressedStyle: { backgroundColor: colors.surfaceVariant } };
  if (!actions) {
    return (
      <Touchable {...press} aria-label={accessibilityLabel} style={styles.row}>
        {content}
        {chevron}
      </Touchable>
    );
  }
  // A button can't hold others: they stand beside it.
  return (
    <View style={styles.parts}>
      <Touchable {...press} aria-label={accessibilityLabel} style={[styles.row, styles.main]}>
        {content}
      </Touchable>
      {actions}
      <Touchable {...press} aria-hidden tabIndex={-1} style={styles.end}>
        {chevron}
      </Touchable>
    </View>
  );
}

/**
 * In the split layout, `main` gives up its right padding and `end` holds the trailing one. `end`
 * also stretches over the height of the row, so that the space above and below the chevron can be
 * pressed.
 */
const styles = StyleSheet.create({
  row: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: spacing.snug,
    minHeight: 60,
    paddingHorizontal: spacing.md,
    paddingVertical: spacing.sm,
  },
  parts: { flexDirection: 'row', alignItems: 'center' },
  main: { flex: 1, minWidth: 0, paddingRight: 0 },
  end: {
    alignSelf: 'stretch',
    justifyContent: 'center',
    paddingRight: spacing.md,
  },
  disabled: { opacity: 0.5 },
  leading: { width: 24, alignItems: 'center' },
  texts: { flex: 1, minWidth: 0 },
  titleLine: { flexDirection: 'row', alignItems: 'center', gap: spacing.sm },
  dot: { width: 8, height: 8, borderRadius: corners.round },
  title: { fontSize: 15, fontWeight: '600', flexShrink: 1 },
  subtitle: { fontSize: 13 },
  badge: { borderRadius: corners.round, paddingHorizontal: spacing.sm, paddingVertical: 2 },
  badgeText: { fontSize: 11, fontWeight: '600' },
  chips: { flexDirection: 'row', flexWrap: 'wrap', gap: spacing.sm, paddingTop: spacing.xs },
  value: { fontSize: 15, fontWeight: '600', textAlign: 'right' },
});
