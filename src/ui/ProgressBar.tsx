/*
 * Draws a filled bar inside a track and tells screen readers the same percentage. At 40 the fill
 * covers 40% of the track, which is as wide as its parent. Nothing limits the number here, so
 * callers keep the range.
 */
import { StyleSheet, View } from 'react-native';
import { corners } from './theme/corners';
import { useTheme } from './theme/useTheme';

type Props = {
  /** From 0 to 100. */
  percent: number;
  /**
   * Only spoken, not drawn.
   */
  label: string;
};

/** How far something is that takes its time. */
export function ProgressBar({ percent, label }: Props) {
  const { colors } = useTheme();
  return (
    <View
      role="progressbar"
      aria-label={label}
      aria-valuenow={percent}
      style={[styles.bar, { backgroundColor: colors.surfaceVariant }]}
    >
      <View style={[styles.done, { width: `${percent}%`, backgroundColor: colors.primary }]} />
    </View>
  );
}

const styles = StyleSheet.create({
  bar: { alignSelf: 'stretch', height: 10, borderRadius: corners.round, overflow: 'hidden' },
  done: { height: '100%', borderRadius: corners.round },
});
