/*
 * Draws a strip of equal segments and slides a coloured box behind the chosen one. The caller owns
 * the value: a press goes from the segment to onChange, and the box moves when the new value comes
 * back. The width of the strip, known after its layout, is set against the estimated widths of the
 * labels to decide how the icons stand.
 */
import { memo, useEffect, useState } from 'react';
import { Animated, type StyleProp, StyleSheet, View, type ViewStyle } from 'react-native';
import { TabNavTriggerIcon } from './icons/TabNavTriggerIcon';
import { Text } from './Text';
import { Touchable } from './Touchable';
import { corners } from './theme/corners';
import { DISABLED_OPACITY } from './theme/DISABLED_OPACITY';
import { selectedLook } from './theme/selectedLook';
import { spacing } from './theme/spacing';
import { useTheme } from './theme/useTheme';

export type Tab<V extends string> = {
  readonly value: V;
  readonly label: string;
  readonly icon?: string;
  /**
   * Replaces icon while the tab is chosen; without an icon it isn't drawn.
   */
  readonly selectedIcon?: string;
  readonly disabled?: boolean;
};

type Props<V extends string> = {
  tabs: readonly Tab<V>[];
  value: V;
  onChange: (value: V) => void;
  /** The chosen one is filled, where no button asks for the next action. */
  isSolid?: boolean;
  style?: StyleProp<ViewStyle>;
};

/** Equal segments side by side, one of them chosen. Where they are too narrow, the icons stand above the labels. */
export function Tabs<V extends string>({ tabs, value, onChange, isSolid = false, style }: Props<V>) {
  const theme = useTheme();
  const { colors } = theme;
  const { ink, ...tint } = selectedLook(theme);
  const selectedBox = isSolid ? { backgroundColor: colors.primary, borderColor: colors.primary } : tint;
  // Infinite until the first layout, so that the first drawing has the labels in one line.
  const [stripWidth, setStripWidth] = useState(Number.POSITIVE_INFINITY);
  // The widest tab decides for the whole strip. Four tabs in 300 have 75 each; a label of ten
  // letters needs 80 before its padding, so the four are stacked.
  const isStacked = stripWidth / tabs.length < Math.max(...tabs.map(widthInOneLine));
  // A value that no tab has gives -1, raised to 0 here: the first tab then looks chosen.
  const chosen = Math.max(
    0,
    tabs.findIndex((tab) => tab.value === value),
  );
  // In the state, so that one Animated.Value lasts through the renders. It begins at the chosen
  // tab, and nothing slides when the strip appears.
  const [place] = useState(() => new Animated.Value(chosen));
  // The native driver can't animate left, which belongs to the layout.
  useEffect(() => {
    Animated.timing(place, { toValue: chosen, duration: 120, useNativeDriver: false }).start();
  }, [chosen, place]);
  const width = 100 / tabs.length;
  // One step is enough, as interpolate goes on in a straight line beyond its range: with four tabs
  // 1 is 25%, so 3 is 75%. Percentages also keep the box in place when the strip is resized.
  const left = place.interpolate({ inputRange: [0, 1], outputRange: ['0%', `${width}%`] });
  // The box comes before the segments, so that these are drawn over it.
  return (
    <View role="tablist" style={[styles.strip, { backgroundColor: colors.surfaceVariant }, style]}>
      <View style={styles.segments} onLayout={({ nativeEvent }) => setStripWidth(nativeEvent.layout.width)}>
        <Animated.View style={[styles.indicator, selectedBox, { left, width: `${width}%` }]} />
        {tabs.map((tab, index) => (
          <Segment
            key={tab.value}
            {...tab}
            isSelected={index === chosen}
            selectedInk={isSolid ? colors.onPrimary : ink}
            isStacked={isStacked}
            onChoose={onChange as (value: string) => void}
          />
        ))}
      </View>
    </View>
  );
}

type SegmentProps = Tab<string> & {
  isSelected: boolean;
  selectedInk: string;
  isStacked: boolean;
  onChoose: (value: string) => void;
};

/**
 * Takes onChoose with the value as its argument, so that one function serves the whole strip.
 * While onChange and the fields of the tabs stay the same, memo redraws just the segment that was
 * left and the one that was chosen.
 */
const Segment = memo(function Segment({ value, label, icon, selectedIcon, ...props }: SegmentProps) {
  const { disabled = false, isSelected, selectedInk: ink, isStacked, onChoose } = props;
  const { colors } = useTheme();
  const color = colors.textSecondary;
  return (
    <Touchable
      role="tab"
      aria-selected={isSelected}
      disabled={disabled}
      onPress={() => onChoose(value)}
      style={[styles.tab, isStacked && styles.stacked, disabled && styles.disabled]}
    >
      {icon ? (
        <TabNavTriggerIcon
          name={isSelected ? (selectedIcon ?? icon) : icon}
          isSelected={isSelected}
          colorSelected={ink}
          colorDefault={color}
        />
      ) : null}
      <Text
        numberOfLines={1}
        color={isSelected ? ink : color}
        style={[styles.label, isStacked && styles.below, isSelected && styles.selected]}
      >
        {label}
      </Text>
    </Touchable>
  );
});

/** As good as measured: a letter of this font is 8 wide on average, or less. */
function widthInOneLine({ label, icon }: Tab<string>): number {
  // Ten letters with an icon come to 80 + 18 = 98, plus spacing.sm three times: the gap and both
  // sides.
  return 8 * label.length + (icon ? 18 + spacing.sm : 0) + 2 * spacing.sm;
}

const styles = StyleSheet.create({
  strip: { padding: spacing.xs, borderRadius: corners.card },
  segments: { flexDirection: 'row' },
  indicator: { position: 'absolute', top: 0, bottom: 0, borderRadius: corners.control, borderWidth: 1 },
  tab: {
    flex: 1,
    minWidth: 0,
    minHeight: 44,
    paddingHorizontal: spacing.sm,
    flexDirection: 'row',
    alignItems: 'center',
    justifyContent: 'center',
    gap: spacing.sm,
    borderRadius: corners.control,
  },
  stacked: { flexDirection: 'column', gap: 0, paddingHorizontal: spacing.xs },
  label: { fontSize: 15, flexShrink: 1 },
  below: { fontSize: 14, flexShrink: 0, maxWidth: '100%' },
  selected: { fontWeight: '600' },
  disabled: { opacity: DISABLED_OPACITY },
});
