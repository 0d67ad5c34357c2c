/*
 * Shows one figure with its label in a `ReportCard`, in one of two layouts. Without an icon the
 * label stands above the figure; with one, the icon leads the row and the label goes below. Both
 * end in the same badge for the change, whose text and direction come from `formatVariation`.
 */
import { StyleSheet, View, type ViewProps } from 'react-native';
import { Icon } from '../../ui/Icon';
import { Text } from '../../ui/Text';
import { corners } from '../../ui/theme/corners';
import { spacing } from '../../ui/theme/spacing';
import { tint } from '../../ui/theme/tint';
import { useTheme } from '../../ui/theme/useTheme';
import { formatVariation } from '../figures/variations';
import { ReportCard } from './ReportCard';

/**
 * The remaining view props, style included, are passed on to the card.
 */
type Props = ViewProps & {
  icon?: string;
  label: string;
  value: string | number;
  /**
   * Colours the icon and its disc only, so it has no effect on a card without an icon.
   */
  color?: string;
  /** In percent; none is shown for 0. */
  variation?: number | null;
};

/** One figure and how it has changed. */
export function StatCard({ icon, label, value, color, variation, ...others }: Props) {
  const { colors } = useTheme();
  const tone = color ?? colors.primary;
  // Built once for both layouts. Beside an icon there is less width, so the label is cut after two
  // lines.
  const name = (
    <Text variant="hint" color={colors.textSecondary} numberOfLines={icon ? 2 : undefined}>
      {label}
    </Text>
  );
  if (!icon)
    return (
      <ReportCard {...others}>
        {name}
        <View style={styles.row}>
          <Text variant="total" numberOfLines={1} style={styles.value}>
            {value}
          </Text>
          <VariationBadge variation={variation} small />
        </View>
      </ReportCard>
    );
  return (
    <ReportCard {...others}>
      <View style={styles.row}>
        <View style={[styles.badge, { backgroundColor: tint(tone) }]}>
          <Icon name={icon} size={24} color={tone} />
        </View>
        <View style={styles.figure}>
          <Text variant="total" numberOfLines={2}>
            {value}
          </Text>
          {name}
        </View>
        <VariationBadge variation={variation} />
      </View>
    </ReportCard>
  );
}

function VariationBadge({ variation, small = false }: { variation?: number | null; small?: boolean }) {
  const { colors } = useTheme();
  // Null, undefined and 0 all end here, so the row has no empty badge.
  if (!variation) return null;
  // 12.34 gives "+12.3%" in the success colour with a rising arrow, -12.34 gives "-12.3%" in the
  // error colour with a falling one.
  const { value, isPositive } = formatVariation(variation);
  const color = isPositive ? colors.success : colors.error;
  return (
    <View style={[styles.variation, { backgroundColor: tint(color) }]}>
      <Icon name={isPositive ? 'trending-up' : 'trending-down'} size={small ? 14 : 18} color={color} />
      <Text variant={small ? 'badge' : 'hint'} color={color}>
        {value}
      </Text>
    </View>
  );
}

const styles = StyleSheet.create({
  // The change goes below a figure that leaves it no room.
  row: { flexDirection: 'row', flexWrap: 'wrap', alignItems: 'center', gap: spacing.snug },
  figure: { flex: 1, minWidth: 150 },
  value: { flexGrow: 1, maxWidth: '100%' },
  badge: {
    width: 48,
    height: 48,
    alignItems: 'center',
    justifyContent: 'center',
    borderRadius: corners.round,
  },
  variation: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: spacing.xs,
    paddingHorizontal: spacing.sm,
    paddingVertical: spacing.xs,
    borderRadius: corners.round,
  },
});
