/*
 * Draws a pressable row with a check mark, a label and optional trailing content. It keeps no
 * state: the caller passes `isChecked` and must change it in answer to `onPress`, or the mark
 * stays as it was.
 */
import type { ReactNode } from 'react';
import { StyleSheet } from 'react-native';
import { CheckMark } from '../ui/CheckMark';
import { LabelWithHint } from '../ui/LabelWithHint';
import { Touchable } from '../ui/Touchable';
import { DISABLED_OPACITY } from '../ui/theme/DISABLED_OPACITY';
import { spacing } from '../ui/theme/spacing';
import { useTheme } from '../ui/theme/useTheme';

type Props = {
  label: string;
  hint?: string;
  isChecked: boolean;
  /**
   * Reaches the label alone: unlike `disabled`, it neither dims the whole row nor stops presses.
   */
  isInactive?: boolean;
  disabled?: boolean;
  onPress: () => void;
  /**
   * Sits inside the pressable area, after the label, whose `flex: 1` pushes it to the row's end.
   */
  trailing?: ReactNode;
};

/** One of many records to tick. */
export function CheckRow({ label, hint, isChecked, isInactive, disabled = false, onPress, trailing }: Props) {
  const { colors } = useTheme();
  return (
    <Touchable
      role="checkbox"
      aria-checked={isChecked}
      aria-label={label}
      disabled={disabled}
      onPress={onPress}
      style={[styles.row, { borderColor: colors.borderLight }, disabled && styles.disabled]}
      pressedStyle={{ backgroundColor: colors.surfaceVariant }}
    >
      <CheckMark isChecked={isChecked} />
      <LabelWithHint
        label={label}
        hint={hint}
        numberOfLines={2}
        isInactive={isInactive}
        style={styles.label}
      />
      {trailing}
    </Touchable>
  );
}

/**
 * Theme colours are added at render, since these styles are built once, outside the component.
 */
const styles = StyleSheet.create({
  row: {
    minHeight: 56,
    flexDirection: 'row',
    alignItems: 'center',
    gap: spacing.snug,
    paddingHorizontal: spacing.md,
    borderTopWidth: 1,
  },
  label: { flex: 1 },
  disabled: { opacity: DISABLED_OPACITY },
});
