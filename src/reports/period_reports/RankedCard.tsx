/*
 * Draws one card of a ranked list: a round badge, a title with an optional subtitle, and the
 * figures below. The figures stand in columns in a wide window and line by line in a narrow one.
 */
import { StyleSheet, View } from 'react-native';
import { Text } from '../../ui/Text';
import { corners } from '../../ui/theme/corners';
import { inkOnTint } from '../../ui/theme/inkOnTint';
import { spacing } from '../../ui/theme/spacing';
import { tint } from '../../ui/theme/tint';
import { useTheme } from '../../ui/theme/useTheme';
import { useWindow } from '../../ui/useWindow';
import { ReportCard } from '../kit/ReportCard';

type Props = {
  /** In the circle. */
  badge: string;
  title: string;
  subtitle?: string;
  /**
   * Derived from the component below, so the two can't drift apart when the shape of a figure
   * changes.
   */
  figures: Parameters<typeof Figures>[0]['figures'];
};

/** One row of a ranking. */
export function RankedCard({ badge, title, subtitle, figures }: Props) {
  // Kept whole as well as taken apart, since inkOnTint needs the theme and not just its colors.
  const theme = useTheme();
  const { colors } = theme;
  // A missing or empty subtitle renders nothing, so it leaves no blank line under the title.
  return (
    <ReportCard style={styles.card}>
      <View style={styles.head}>
        <View style={[styles.badge, { backgroundColor: tint(colors.primary) }]}>
          <Text variant="row" color={inkOnTint(theme)}>
            {badge}
          </Text>
        </View>
        <View style={styles.texts}>
          <Text variant="title">{title}</Text>
          {subtitle ? (
            <Text variant="hint" color={colors.textSecondary}>
              {subtitle}
            </Text>
          ) : null}
        </View>
      </View>
      <Figures figures={figures} />
    </ReportCard>
  );
}

/**
 * Each figure is keyed by its label, so a label may occur only once in a card.
 */
type FiguresProps = { figures: readonly (readonly [label: string, value: string | number])[] };

/** What a card tells in numbers: side by side where there is room. */
function Figures({ figures }: FiguresProps) {
  const { colors } = useTheme();
  const { isWide } = useWindow();
  // The same choice sets both the container and its items: wrapping columns when wide, otherwise
  // lines with the label on the left and the value on the right.
  return (
    <View style={isWide ? styles.beside : styles.below}>
      {figures.map(([label, value]) => (
        <View key={label} style={isWide ? styles.column : styles.line}>
          <Text variant="hint" color={colors.textSecondary} style={styles.label}>
            {label}
          </Text>
          <Text variant="row">{value}</Text>
        </View>
      ))}
    </View>
  );
}

/**
 * The zero minWidth lets a long title shrink and wrap beside the badge instead of pushing past the
 * card. Width and height of the badge must stay equal for it to be a circle.
 */
const styles = StyleSheet.create({
  card: { gap: spacing.snug },
  head: { flexDirection: 'row', alignItems: 'center', gap: spacing.snug },
  badge: {
    width: 44,
    height: 44,
    alignItems: 'center',
    justifyContent: 'center',
    borderRadius: corners.round,
  },
  texts: { flex: 1, minWidth: 0 },
  beside: { flexDirection: 'row', flexWrap: 'wrap', gap: spacing.snug },
  below: { gap: spacing.xs },
  column: { flex: 1, minWidth: 150 },
  line: {
    flexDirection: 'row',
    alignItems: 'baseline',
    justifyContent: 'space-between',
    gap: spacing.snug,
  },
  label: { flexShrink: 1 },
});
