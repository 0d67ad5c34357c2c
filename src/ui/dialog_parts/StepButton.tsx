/*
 * Draws a round button that shrinks while pressed and springs back on release. Both movements
 * drive one scale, so a release in mid-shrink carries on from the size reached. The scale lies on
 * a view around the Touchable and leaves the layout as it is.
 */
import { useState } from 'react';
import { Animated, Easing } from 'react-native';
import { Icon } from '../Icon';
import { Touchable } from '../Touchable';
import { useTheme } from '../theme/useTheme';

type Props = {
  icon: 'remove' | 'add';
  label: string;
  diameter: number;
  iconSize: number;
  disabled: boolean;
  onPress: () => void;
};

/** One end of a `NumberStepper`; it shrinks a little under the finger. */
export function StepButton({ icon, label, diameter, iconSize, disabled, onPress }: Props) {
  const { colors } = useTheme();
  const [scale] = useState(() => new Animated.Value(1));
  // Timed and short, so that the answer to the finger is immediate; the way back is a spring
  // instead.
  const shrink = () =>
    Animated.timing(scale, {
      toValue: 0.92,
      duration: 85,
      easing: Easing.out(Easing.quad),
      useNativeDriver: false,
    }).start();
  const recover = () =>
    Animated.spring(scale, { toValue: 1, damping: 14, stiffness: 380, useNativeDriver: false }).start();
  // The hit area is widened to 44 points: a diameter of 36 gets 4 more on each side. At 48 the
  // difference is negative and is held at 0.
  return (
    <Animated.View style={{ transform: [{ scale }] }}>
      <Touchable
        aria-label={label}
        disabled={disabled}
        hitSlop={Math.max(0, (44 - diameter) / 2)}
        onPress={onPress}
        onPressIn={shrink}
        onPressOut={recover}
        style={{
          width: diameter,
          height: diameter,
          borderRadius: diameter / 2,
          alignItems: 'center',
          justifyContent: 'center',
          backgroundColor: colors.background,
          opacity: disabled ? 0.35 : 1,
        }}
        pressedStyle={null}
      >
        <Icon name={icon} size={iconSize} color={colors.text} />
      </Touchable>
    </Animated.View>
  );
}
