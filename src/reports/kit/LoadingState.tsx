/*
 * Fills the place of a report with a column of plain bars, whose height follows the kind of
 * content awaited.
 */
import { type StyleProp, StyleSheet, View, type ViewStyle } from 'react-native';
import { corners } from '../../ui/theme/corners';
import { spacing } from '../../ui/theme/spacing';
import { useTheme } from '../../ui/theme/useTheme';

/**
 * The keys are also the variants that `Props` allows, so an entry added here can be asked for at
 * once.
 */
const HEIGHTS = { cards: 96, list: 64, table: 44 } as const;

type Props = { variant?: keyof typeof HEIGHTS; count?: number; style?: StyleProp<ViewStyle> };

/** Stands where a report will appear. */
export function LoadingState({ variant = 'cards', count = 4, style }: Props) {
  const { colors } = useTheme();
  // A table gets one bar more than was asked for: a count of 4 draws 5.
  const bars = variant === 'table' ? count + 1 : count;
  return (
    <View aria-busy style={[styles.column, style]}>
      {Array.from({ length: bars }, (_, place) => (
        <View
          // biome-ignore lint/suspicious/noArrayIndexKey: all are alike.
          key={place}
          style={[styles.bar, { height: HEIGHTS[variant], backgroundColor: colors.surfaceVariant }]}
        />
      ))}
    </View>
  );
}

const styles = StyleSheet.create({
  column: { gap: spacing.snug },
  bar: { width: '100%', borderRadius: corners.card },
});
