import { type StyleProp, StyleSheet, type ViewStyle } from 'react-native';
import { Text } from './Text';
import { Touchable } from './Touchable';
import { corners } from './theme/corners';
import { selectedLook } from './theme/selectedLook';
import { spacing } from './theme/spacing';
import { useTheme } from './theme/useTheme';

type Props = {
  title: string;
  description?: string | null;
  isSelected: boolean;
  onPress: () => void;
  style?: StyleProp<ViewStyle>;
};

/** One of several things of which any number can be chosen. */
export function CheckTile({ title, description, isSelected, onPress, style }: Props) {
  const theme = useTheme();
  const { colors } = theme;
  const { ink, ...selectedBox } = selectedLook(theme);
  return (
    <Touchable
      role="checkbox"
      aria-checked={isSelected}
      aria-label={title}
      onPress={onPress}
      style={[styles.tile, { backgroundColor: colors.surfaceVariant }, isSelected && selectedBox, style]}
    >
      <Text numberOfLines={2} color={isSelected ? ink : colors.text} style={styles.title}>
        {title}
      </Text>
      {description ? (
        <Text variant="caption" numberOfLines={2} color={colors.textSecondary}>
          {description}
        </Text>
      ) : null}
    </Touchable>
  );
}

const styles = StyleSheet.create({
  tile: {
    minHeight: 48,
    justifyContent: 'center',
    gap: 2,
    paddingHorizontal: spacing.snug,
    paddingVertical: spacing.sm,
    borderRadius: corners.card,
    borderWidth: 1,
    borderColor: 'transparent',
  },
  title: { fontSize: 14, fontWeight: '500' },
});
