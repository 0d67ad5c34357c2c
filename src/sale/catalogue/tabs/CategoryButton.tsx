/*
 * Draws a screen's tab in the colour of that screen, or hands over to PlaceholderTile when the tab
 * stands for something that can be added or is being made. Selection, background and move state
 * only change the style; what a press does is up to the caller.
 */
import { StyleSheet } from 'react-native';
import { getTextColor, hexToRgba, normalizeHexColor } from '../../../ui/colors/tileColors';
import { Text } from '../../../ui/Text';
import { Touchable } from '../../../ui/Touchable';
import { corners } from '../../../ui/theme/corners';
import { useTheme } from '../../../ui/theme/useTheme';
import { LONG_PRESS_MS } from '../tiles/LONG_PRESS_MS';
import { PlaceholderTile } from '../tiles/PlaceholderTile';

type Props = {
  label?: string;
  color?: string;
  bgColor?: string | null;
  isSelected?: boolean;
  onPress?: () => void;
  onLongPress?: () => void;
  fontSize?: number;
  compact?: boolean;
  isPlaceholder?: boolean;
  isPending?: boolean;
  isMoveSource?: boolean;
};

/** The tab of one screen below the article grid. */
export function CategoryButton({
  label = '',
  color = '#000000',
  bgColor,
  isSelected = false,
  onPress,
  onLongPress,
  fontSize = 12,
  compact = false,
  isPlaceholder = false,
  isPending = false,
  isMoveSource = false,
}: Props) {
  // Read before the early return, because React needs the same hooks in the same order at each
  // render.
  const { isDarkMode } = useTheme();
  if (isPlaceholder)
    return <PlaceholderTile label={label} fontSize={fontSize} isPending={isPending} onPress={onPress} />;

  const base = normalizeHexColor(color);
  // A selected tab is filled with its full colour, even if it has a background of its own.
  // Otherwise bgColor fills it, and without one solid is falsy: the tab gets a tint at 0.4 and the
  // text takes the theme's ink.
  const solid = isSelected ? base : bgColor && normalizeHexColor(bgColor);
  return (
    <Touchable
      role="tab"
      aria-selected={isSelected}
      onPress={onPress}
      onLongPress={onLongPress}
      delayLongPress={LONG_PRESS_MS}
      style={[
        styles.tab,
        { backgroundColor: solid || hexToRgba(base, 0.4), borderColor: base },
        isMoveSource && styles.moving,
      ]}
    >
      <Text
        numberOfLines={compact ? 3 : undefined}
        color={solid ? getTextColor(solid) : isDarkMode ? '#FFFFFF' : '#000000'}
        style={[styles.label, { fontSize, lineHeight: Math.round(fontSize * 1.2) }]}
      >
        {label}
      </Text>
    </Touchable>
  );
}

/**
 * The style moving comes after tab in the list, so its dashed border of 3 replaces the one of 2.
 */
const styles = StyleSheet.create({
  tab: {
    flex: 1,
    alignItems: 'center',
    justifyContent: 'center',
    paddingHorizontal: 6,
    borderWidth: 2,
    borderRadius: corners.card,
  },
  moving: { borderWidth: 3, borderStyle: 'dashed' },
  label: { fontWeight: '500', textTransform: 'uppercase', textAlign: 'center' },
});
