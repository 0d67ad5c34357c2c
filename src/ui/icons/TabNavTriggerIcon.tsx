/*
 * Draws a tab icon whose scale is an animated value, moved by an effect whenever `isSelected`
 * changes.
 */
import { useEffect, useState } from 'react';
import { Animated } from 'react-native';
import { Icon } from '../Icon';

type Props = {
  name: string;
  isSelected: boolean;
  size?: number;
  colorSelected: string;
  colorDefault: string;
};

/** The icon of a tab; it swells for a moment when its tab is chosen. */
export function TabNavTriggerIcon({ name, isSelected, size = 18, colorSelected, colorDefault }: Props) {
  // Made once by the initializer, so the scale survives later renders.
  const [scale] = useState(() => new Animated.Value(1));
  useEffect(() => {
    // Chosen: up to 1.14 in 90 ms, then a spring back to 1. Otherwise it only returns to 1.
    const settle = isSelected
      ? Animated.sequence([
          Animated.timing(scale, { toValue: 1.14, duration: 90, useNativeDriver: false }),
          Animated.spring(scale, { toValue: 1, damping: 12, stiffness: 320, useNativeDriver: false }),
        ])
      : Animated.timing(scale, { toValue: 1, duration: 140, useNativeDriver: false });
    settle.start();
    // Stops a running animation before the next one takes the same value.
    return () => settle.stop();
  }, [isSelected, scale]);
  return (
    <Animated.View style={{ transform: [{ scale }] }}>
      <Icon name={name} size={size} color={isSelected ? colorSelected : colorDefault} />
    </Animated.View>
  );
}
