/*
 * Draws a row of PIN_LENGTH dots, the first of them filled up to count, and springs a dot between
 * its two looks when it changes. It gets the number of digits, not the digits themselves.
 */
import { useEffect, useRef } from 'react';
import { Animated, StyleSheet, View } from 'react-native';
import { corners } from '../../ui/theme/corners';
import { spacing } from '../../ui/theme/spacing';
import { useTheme } from '../../ui/theme/useTheme';
import { PIN_LENGTH } from './PIN_LENGTH';

/** How many digits are typed, and how many fit. */
export function PinDots({ count }: { count: number }) {
  // With count 2, places 0 and 1 are filled and 2 to 5 are not.
  return (
    <View style={styles.row}>
      {Array.from({ length: PIN_LENGTH }, (_, place) => (
        // biome-ignore lint/suspicious/noArrayIndexKey: a dot is its place
        <Dot key={place} isFilled={place < count} />
      ))}
    </View>
  );
}

function Dot({ isFilled }: { isFilled: boolean }) {
  const { colors } = useTheme();
  // Starts at the dot's present state, so nothing moves when it first appears; the ref keeps the
  // same value across renders.
  const fill = useRef(new Animated.Value(isFilled ? 1 : 0)).current;
  // A new spring on the same value takes over from one still running, so a digit typed and quickly
  // deleted turns back from where the dot is.
  useEffect(() => {
    const spring = { toValue: isFilled ? 1 : 0, tension: 120, friction: 8, useNativeDriver: false };
    Animated.spring(fill, spring).start();
  }, [fill, isFilled]);
  return (
    <Animated.View
      style={[
        styles.dot,
        {
          backgroundColor: colors.text,
          opacity: fill.interpolate({ inputRange: [0, 1], outputRange: [0.3, 1] }),
          transform: [{ scale: fill.interpolate({ inputRange: [0, 1], outputRange: [0.6, 1] }) }],
        },
      ]}
    />
  );
}

const styles = StyleSheet.create({
  row: { flexDirection: 'row', justifyContent: 'center', gap: spacing.snug, paddingVertical: spacing.sm },
  dot: { width: 14, height: 14, borderRadius: corners.round },
});
