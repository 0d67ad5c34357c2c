/*
 * Draws a pressable row with an icon, a label that takes the free width, and whatever the caller
 * puts at the end. The tone picks the icon's colour from the theme, and a disabled row is dimmed
 * as well as blocked.
 */
import type { ReactNode } from 'react';
import { StyleSheet } from 'react-native';
import { Icon } from '../Icon';
import { Text } from '../Text';
import { Touchable } from '../Touchable';
import { spacing } from '../theme/spacing';
import { useTheme } from '../theme/useTheme';

export type ActionTone = 'neutral' | 'primary' | 'secondary' | 'warning' | 'danger';

type Props = {
  icon: string;
  label: string;
  onPress?: () => void;
  tone?: ActionTone;
  /** Drawn at the row's end. */
  trailing?: ReactNode;
  disabled?: boolean;
  /**
   * Read out instead of the label, for rows whose visible text says too little alone.
   */
  accessibilityLabel?: string;
};

/** One thing that a dialog can do, as a row of a `ModalSection`. */
export function ActionRow({
  icon,
  label,
  onPress,
  tone = 'neutral',
  trailing,
  disabled = false,
  accessibilityLabel = label,
}: Props) {
  const { colors } = useTheme();
  // Neutral is left out on purpose: the lookup then finds nothing and the icon falls back to the
  // text colour. Only danger colours the label too; a warning row keeps a plain label beside its
  // coloured icon.
  const inks: Partial<Record<ActionTone, string>> = {
    primary: colors.primary,
    secondary: colors.secondary,
    warning: colors.warning,
    danger: colors.error,
  };
  return (
    <Touchable
      aria-label={accessibilityLabel}
      disabled={disabled}
      onPress={onPress}
      style={[styles.row, disabled && styles.disabled]}
      pressedStyle={styles.pressed}
    >
      <Icon name={icon} size={22} color={inks[tone] ?? colors.text} />
      <Text variant="row" color={tone === 'danger' ? colors.error : colors.text} style={styles.label}>
        {label}
      </Text>
      {trailing}
    </Touchable>
  );
}

const styles = StyleSheet.create({
  row: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: spacing.snug,
    minHeight: 52,
    paddingHorizontal: spacing.md,
    paddingVertical: spacing.snug,
  },
  label: { flex: 1 },
  disabled: { opacity: 0.4 },
  pressed: { opacity: 0.6 },
});
