/*
 * Shows a number between a minus and a plus button and reports the neighbouring value when one is
 * pressed. The number itself stays with the caller: until a new value comes back as a prop,
 * nothing changes on screen. When it does, Slide compares it with the one before and lets the text
 * glide in from the matching side.
 */
import { useLayoutEffect, useRef, useState } from 'react';
import { Animated, Easing, StyleSheet, View } from 'react-native';
import { formatQuantite } from '../../data/formatQuantite';
import { Text } from '../Text';
import { Touchable } from '../Touchable';
import { corners } from '../theme/corners';
import { useTheme } from '../theme/useTheme';
import { StepButton } from './StepButton';

const SIZES = {
  md: { button: 36, icon: 22, value: { minWidth: 44, height: 28 }, fontSize: 17 },
  lg: { button: 48, icon: 26, value: { minWidth: 72, height: 36 }, fontSize: 24 },
};

const SURFACES = {
  default: 'surface',
  secondary: 'surfaceVariant',
  tertiary: 'surfaceTertiary',
} as const;

type Props = {
  value: number;
  /** Gets the value one higher or one lower; the caller holds it. */
  onValueChange: (next: number) => void;
  min?: number;
  /**
   * Undefined means that there is no upper end; the lower one is 0 unless given.
   */
  max?: number | undefined;
  /**
   * Stops both step buttons, but not a press on the value.
   */
  disabled?: boolean;
  size?: keyof typeof SIZES;
  surface?: keyof typeof SURFACES;
  /** Makes the value a button, which opens a keypad for instance. */
  onValuePress?: () => void;
  valueAccessibilityLabel?: string;
  decrementAccessibilityLabel?: string;
  incrementAccessibilityLabel?: string;
};

/** Counts up and down by one between its bounds. */
export function NumberStepper({
  value,
  onValueChange,
  min = 0,
  max,
  disabled = false,
  size = 'md',
  surface = 'secondary',
  onValuePress,
  valueAccessibilityLabel,
  decrementAccessibilityLabel = 'Diminuer',
  incrementAccessibilityLabel = 'Augmenter',
}: Props) {
  const { colors } = useTheme();
  // The fallback serves a size that isn't in the table at run time. The cell's height is also the
  // text's line height, which centres the number vertically.
  const { button, icon, value: cell, fontSize } = SIZES[size] ?? SIZES.md;
  const shown = (
    <Slide value={value}>
      <Text style={[styles.value, { fontSize, lineHeight: cell.height }]}>{formatQuantite(value)}</Text>
    </Slide>
  );
  // A button goes dead once the value has reached its bound: with min 0 and max 5, minus is
  // disabled at 0 and plus at 5. A value already outside can still be stepped back towards the
  // range.
  return (
    <View style={[styles.pill, { backgroundColor: colors[SURFACES[surface]], borderColor: colors.border }]}>
      <StepButton
        icon="remove"
        label={decrementAccessibilityLabel}
        diameter={button}
        iconSize={icon}
        disabled={disabled || value <= min}
        onPress={() => onValueChange(value - 1)}
      />
      {onValuePress ? (
        <Touchable
          aria-label={valueAccessibilityLabel}
          hitSlop={{ top: 8, bottom: 8 }}
          onPress={onValuePress}
          style={[styles.cell, cell]}
        >
          {shown}
        </Touchable>
      ) : (
        <View style={[styles.cell, cell]}>{shown}</View>
      )}
      <StepButton
        icon="add"
        label={incrementAccessibilityLabel}
        diameter={button}
        iconSize={icon}
        disabled={disabled || (max !== undefined && value >= max)}
        onPress={() => onValueChange(value + 1)}
      />
    </View>
  );
}

/** A new value comes from below when it is higher, from above when it is lower. */
function Slide({ value, children }: { value: number; children: React.ReactNode }) {
  // Made once and kept for the component's life, since a new Animated.Value at each drawing would
  // lose the running movement. 0 is the place of rest.
  const [way] = useState(() => new Animated.Value(0));
  const last = useRef(value);

  // A layout effect runs before the screen is painted, so the new number is never seen at rest
  // before it jumps to its starting point.
  useLayoutEffect(() => {
    // Holds at the first drawing, so a stepper appears without movement.
    if (value === last.current) return;
    // From 3 to 4 the way starts at 1, which is 14 points below; from 4 to 3 at -1, 14 above.
    // Setting it also stops a movement still under way, so quick presses each start afresh.
    way.setValue(value > last.current ? 1 : -1);
    last.current = value;
    const easing = Easing.out(Easing.cubic);
    Animated.timing(way, { toValue: 0, duration: 210, easing, useNativeDriver: false }).start();
  }, [value, way]);

  const translateY = way.interpolate({ inputRange: [-1, 1], outputRange: [-14, 14] });
  // Faintest at either start and full at rest, hence three points where the shift needs two.
  const opacity = way.interpolate({ inputRange: [-1, 0, 1], outputRange: [0.55, 1, 0.55] });
  return <Animated.View style={{ opacity, transform: [{ translateY }] }}>{children}</Animated.View>;
}

const styles = StyleSheet.create({
  pill: {
    flexDirection: 'row',
    alignItems: 'center',
    justifyContent: 'space-between',
    alignSelf: 'center',
    minWidth: 140,
    padding: 4,
    borderWidth: 1,
    borderRadius: corners.round,
  },
  cell: { alignItems: 'center', justifyContent: 'center', paddingHorizontal: 10, overflow: 'hidden' },
  value: { fontWeight: '600', textAlign: 'center' },
});
