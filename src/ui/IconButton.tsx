/*
 * Wraps one Icon in a Touchable and gives it a spoken label, since the glyph itself is hidden from
 * screen readers. What isn't needed for the look, the press handler and the hit slop, goes
 * straight on to the Touchable.
 */
import type { Insets, StyleProp, ViewStyle } from 'react-native';
import { StyleSheet } from 'react-native';
import { Icon } from './Icon';
import { Touchable } from './Touchable';
import { corners } from './theme/corners';
import { DISABLED_OPACITY } from './theme/DISABLED_OPACITY';
import { useTheme } from './theme/useTheme';

type Props = {
  icon: string;
  /** What a press does, for those who can't see the glyph. */
  label: string;
  onPress: () => void;
  library?: string;
  /**
   * Changes the glyph only; the target stays 44 by 44 unless the style says otherwise.
   */
  size?: number;
  /**
   * Without it the glyph takes the theme's text colour.
   */
  color?: string;
  /**
   * Both blocks the press and fades the button.
   */
  disabled?: boolean;
  hitSlop?: Insets | number;
  style?: StyleProp<ViewStyle>;
};

/** A round press target that shows a single glyph. */
export function IconButton({ icon, label, library, size = 24, color, disabled, style, ...press }: Props) {
  const { colors } = useTheme();
  return (
    <Touchable
      {...press}
      aria-label={label}
      disabled={disabled}
      style={[styles.target, disabled && styles.disabled, style]}
      pressedStyle={{ backgroundColor: colors.surfaceTertiary }}
    >
      <Icon name={icon} library={library} size={size} color={color ?? colors.text} />
    </Touchable>
  );
}

const styles = StyleSheet.create({
  target: {
    width: 44,
    height: 44,
    borderRadius: corners.round,
    alignItems: 'center',
    justifyContent: 'center',
  },
  disabled: { opacity: DISABLED_OPACITY },
});
