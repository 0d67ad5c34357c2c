/*
 * Draws a check icon on a filled disc inside a larger tinted one, and lets the inner disc grow to
 * its full scale when it mounts.
 */
import { useEffect, useState } from 'react';
import { Animated, Easing, StyleSheet, View } from 'react-native';
import { Icon } from '../../../ui/Icon';
import { tint } from '../../../ui/theme/tint';
import { useTheme } from '../../../ui/theme/useTheme';

/** A check mark that pops up once. */
export function SuccessMark({ size }: { size: number }) {
  const { colors } = useTheme();
  // The lazy initialiser keeps one value across renders, so the effect, which depends on it,
  // doesn't run again when the size or the theme changes.
  const [growth] = useState(() => new Animated.Value(0.6));
  useEffect(() => {
    // Grows a little beyond 1 before it settles there.
    const easing = Easing.out(Easing.back(2.5));
    Animated.timing(growth, { toValue: 1, duration: 420, easing, useNativeDriver: false }).start();
  }, [growth]);
  const round = { width: size, height: size, borderRadius: size / 2 };
  return (
    <View style={[styles.ring, round, { backgroundColor: tint(colors.success) }]}>
      <Animated.View
        style={[
          styles.ring,
          { width: size * 0.72, height: size * 0.72, borderRadius: size, backgroundColor: colors.success },
          { transform: [{ scale: growth }] },
        ]}
      >
        <Icon name="checkmark" size={Math.round(size * 0.5)} color={colors.onPrimary} />
      </Animated.View>
    </View>
  );
}

const styles = StyleSheet.create({ ring: { alignItems: 'center', justifyContent: 'center' } });
