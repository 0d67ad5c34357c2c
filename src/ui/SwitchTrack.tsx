/*
 * Draws the track and the thumb of a switch from its value alone; presses are left to whatever
 * stands around it.
 */
import { StyleSheet, View } from 'react-native';
import { corners } from './theme/corners';
import { useTheme } from './theme/useTheme';

/** What a switch looks like. */
export function SwitchTrack({ value }: { value: boolean }) {
  const { colors } = useTheme();
  return (
    <View style={[styles.track, { backgroundColor: value ? colors.primary : colors.surfaceTertiary }]}>
      <View style={[styles.thumb, value && styles.on]} />
    </View>
  );
}

/**
 * The thumb moves by what is left of the track: 52 - 2 × 3 - 26 = 20. A change of width or padding
 * has to change translateX too.
 */
const styles = StyleSheet.create({
  track: { width: 52, height: 32, borderRadius: corners.panel, padding: 3 },
  thumb: {
    width: 26,
    height: 26,
    borderRadius: corners.round,
    backgroundColor: '#FFFFFF',
    boxShadow: '0 1px 3px rgba(0, 0, 0, 0.3)',
  },
  on: { transform: [{ translateX: 20 }] },
});
