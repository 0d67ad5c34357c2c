/*
 * Draws a large button with an icon, a title and an optional subtitle, and holds no state. The
 * caller decides through flags how the card sits among its neighbours and whether it works or
 * waits.
 */
import { ActivityIndicator, StyleSheet, View } from 'react-native';
import { Icon } from '../ui/Icon';
import { Text } from '../ui/Text';
import { Touchable } from '../ui/Touchable';
import { corners } from '../ui/theme/corners';
import { DISABLED_OPACITY } from '../ui/theme/DISABLED_OPACITY';
import { spacing } from '../ui/theme/spacing';

type Props = {
  icon: string;
  iconColor: string;
  title: string;
  /**
   * Left out or empty, it takes no line at all, and the title stands alone beside the icon.
   */
  subtitle?: string;
  onPress: () => void;
  /**
   * This alone stops the press. A busy card that should not be pressed again needs both flags; it
   * then shows a spinner and keeps its full opacity, while its disabled neighbours fade.
   */
  disabled?: boolean;
  /** This is the choice being carried out. */
  busy?: boolean;
  /** There is no other choice. */
  single?: boolean;
  /** Takes a line for itself. */
  isStacked?: boolean;
  /** The window is low. */
  isCompact?: boolean;
};

/** One way to go on, big enough for a thumb, on the coloured half of a first-run screen. */
export function ChoiceCard({
  icon,
  iconColor,
  title,
  subtitle,
  onPress,
  disabled,
  busy = false,
  single = false,
  isStacked = false,
  isCompact = false,
}: Props) {
  return (
    <Touchable
      aria-busy={busy}
      disabled={disabled}
      onPress={onPress}
      style={[
        styles.card,
        isCompact && styles.compactCard,
        isStacked && styles.stacked,
        single && styles.single,
        disabled && !busy && styles.disabled,
      ]}
      pressedStyle={styles.pressed}
    >
      <View style={[styles.badge, isCompact && styles.compactBadge]}>
        {busy ? (
          <ActivityIndicator color={iconColor} />
        ) : (
          <Icon name={icon} size={isCompact ? 24 : 28} color={iconColor} />
        )}
      </View>
      <View style={styles.texts}>
        <Text variant="title" numberOfLines={2} color="#FFFFFF">
          {title}
        </Text>
        {subtitle ? (
          <Text numberOfLines={2} variant="bodySmall" color="#FFFFFF">
            {subtitle}
          </Text>
        ) : null}
      </View>
    </Touchable>
  );
}

/**
 * Cards ask for a width of 200 and grow into what is left. In a wrapping row two of them share a
 * line from 400 plus the gap; below that the second moves down. Stacked cards ask for the whole
 * line instead.
 */
const styles = StyleSheet.create({
  card: {
    flexGrow: 1,
    flexBasis: 200,
    flexDirection: 'row',
    alignItems: 'center',
    gap: spacing.md,
    minHeight: 96,
    padding: spacing.md,
    borderRadius: corners.panel,
    borderWidth: 1,
    borderColor: 'rgba(255, 255, 255, 0.35)',
    backgroundColor: 'rgba(255, 255, 255, 0.14)',
  },
  compactCard: { minHeight: 78 },
  stacked: { flexBasis: '100%' },
  single: { maxWidth: 520, marginHorizontal: 'auto' },
  pressed: { opacity: 0.85, transform: [{ scale: 0.97 }] },
  disabled: { opacity: DISABLED_OPACITY },
  badge: {
    width: 56,
    height: 56,
    borderRadius: corners.card,
    alignItems: 'center',
    justifyContent: 'center',
    backgroundColor: '#FFFFFF',
  },
  compactBadge: { width: 48, height: 48 },
  texts: { flexShrink: 1, gap: 2 },
});
