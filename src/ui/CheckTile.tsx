/*
 * Draws a tile with a check mark, a title and an optional description, and reports presses to its
 * caller. It holds no state: the caller flips isSelected, and the mark, the colours and the
 * checked state told to assistive technology all follow from that one value.
 */
import { type StyleProp, StyleSheet, View, type ViewStyle } from 'react-native';
import { CheckMark } from './CheckMark';
import { Text } from './Text';
import { Touchable } from './Touchable';
import { corners } from './theme/corners';
import { selectedLook } from './theme/selectedLook';
import { spacing } from './theme/spacing';
import { useTheme } from './theme/useTheme';

type Props = {
  title: string;
  /**
   * Null, undefined and empty text all leave the second line out.
   */
  description?: string | null;
  isSelected: boolean;
  onPress: () => void;
  style?: StyleProp<ViewStyle>;
};

/** One of several things of which any number can be chosen. */
export function CheckTile({ title, description, isSelected, onPress, style }: Props) {
  const theme = useTheme();
  const { colors } = theme;
  // The ink is for the title, so it is split off; what remains is the style of the box.
  const { ink, ...selectedBox } = selectedLook(theme);
  return (
    <Touchable
      role="checkbox"
      aria-checked={isSelected}
      aria-label={title}
      onPress={onPress}
      style={[styles.tile, { backgroundColor: colors.surfaceVariant }, isSelected && selectedBox, style]}
    >
      <CheckMark isChecked={isSelected} />
      <View style={styles.texts}>
        <Text numberOfLines={2} color={isSelected ? ink : colors.text} style={styles.title}>
          {title}
        </Text>
        {description ? (
          <Text variant="caption" numberOfLines={2} color={colors.textSecondary}>
            {description}
          </Text>
        ) : null}
      </View>
    </Touchable>
  );
}

/**
 * The border is there from the start but transparent, so colouring it doesn't move the content.
 */
const styles = StyleSheet.create({
  tile: {
    minHeight: 48,
    flexDirection: 'row',
    alignItems: 'center',
    gap: spacing.sm,
    paddingHorizontal: spacing.snug,
    paddingVertical: spacing.sm,
    borderRadius: corners.card,
    borderWidth: 1,
    borderColor: 'transparent',
  },
  texts: { flex: 1, minWidth: 0, gap: 2 },
  title: { fontSize: 14, fontWeight: '500' },
});
