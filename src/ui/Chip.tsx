/*
 * Draws a small rounded label in one of two forms, decided by whether onPress is given. Without it
 * the chip is a plain tag in the colours of a selection; with it, a button that shows and
 * announces whether it is selected. The caller keeps that state, as the chip only reports presses.
 */
import { StyleSheet, View } from 'react-native';
import { Icon } from './Icon';
import { Text } from './Text';
import { Touchable } from './Touchable';
import { corners } from './theme/corners';
import { DISABLED_OPACITY } from './theme/DISABLED_OPACITY';
import { selectedLook } from './theme/selectedLook';
import { spacing } from './theme/spacing';
import { useTheme } from './theme/useTheme';

type Props = {
  label: string;
  icon?: string;
  /** The set of the icon. */
  library?: string;
  /** In place of the label, for those who can't see what the chip belongs to. */
  accessibilityLabel?: string;
  /** A chip that can be pressed is a choice: it says whether it is taken. */
  onPress?: () => void;
  selected?: boolean;
  disabled?: boolean;
};

export function Chip({
  label,
  icon,
  library,
  accessibilityLabel,
  onPress,
  selected = false,
  disabled = false,
}: Props) {
  const theme = useTheme();
  const { colors } = theme;
  // The ink colours the icon and the text, the rest is the style of the box. The tag takes just
  // the background from it.
  const { ink: selectedInk, ...selectedBox } = selectedLook(theme);
  // A tag ignores selected, disabled and accessibilityLabel: they matter only for a chip that can
  // be pressed.
  if (!onPress) {
    return (
      <View style={[styles.tag, { backgroundColor: selectedBox.backgroundColor }]}>
        {icon ? <Icon name={icon} library={library} size={14} color={selectedInk} /> : null}
        <Text variant="badge" color={selectedInk} numberOfLines={1}>
          {label}
        </Text>
      </View>
    );
  }
  const ink = selected ? selectedInk : colors.text;
  // The least height of 40 and a reach of 4 above and below give a finger 48 points. The disabled
  // style comes last, so it fades a selected chip too.
  return (
    <Touchable
      aria-label={accessibilityLabel}
      aria-pressed={selected}
      disabled={disabled}
      onPress={onPress}
      hitSlop={{ top: 4, bottom: 4 }}
      style={[
        styles.choice,
        selected ? selectedBox : { backgroundColor: colors.surface, borderColor: colors.border },
        disabled && styles.disabled,
      ]}
    >
      {icon ? <Icon name={icon} library={library} size={16} color={ink} /> : null}
      <Text variant="hint" color={ink} numberOfLines={1}>
        {label}
      </Text>
    </Touchable>
  );
}

const styles = StyleSheet.create({
  tag: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: spacing.xs,
    paddingHorizontal: spacing.sm,
    paddingVertical: 3,
    borderRadius: corners.round,
  },
  choice: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: spacing.sm,
    minHeight: 40,
    paddingHorizontal: spacing.md,
    borderRadius: corners.round,
    borderWidth: 1,
  },
  disabled: { opacity: DISABLED_OPACITY },
});
