/*
 * Draws one answer of a dialog with a coloured badge, a title and a description. It keeps no
 * state: the caller says whether it is selected and learns of a tap through the callback, so the
 * look changes only when the caller passes a new value.
 */
import type { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';
import { Text } from '../ui/Text';
import { Touchable } from '../ui/Touchable';
import { corners } from '../ui/theme/corners';
import { selectedLook } from '../ui/theme/selectedLook';
import { spacing } from '../ui/theme/spacing';
import { useTheme } from '../ui/theme/useTheme';

type Props = {
  badge: ReactNode;
  badgeColor: string;
  title: string;
  description: string;
  isSelected: boolean;
  onPress: () => void;
};

/** One of a few answers in a dialog; a tap takes it. */
export function OptionCard({ badge, badgeColor, title, description, isSelected, onPress }: Props) {
  const theme = useTheme();
  const { colors } = theme;
  // The ink is for the title and no style of a box, so it is taken out before the rest is handed
  // to the card. The description keeps its secondary colour either way.
  const { ink, ...selectedBox } = selectedLook(theme);
  return (
    <Touchable
      aria-label={title}
      onPress={onPress}
      style={[
        styles.card,
        isSelected ? selectedBox : { backgroundColor: colors.surface, borderColor: colors.border },
      ]}
      pressedStyle={styles.pressed}
    >
      <View style={[styles.badge, { backgroundColor: badgeColor }]}>{badge}</View>
      <View style={styles.texts}>
        <Text variant="title" color={isSelected ? ink : colors.text}>
          {title}
        </Text>
        <Text variant="bodySmall" color={colors.textSecondary}>
          {description}
        </Text>
      </View>
    </Touchable>
  );
}

/**
 * The texts may shrink below their natural width, so a long description wraps beside the badge.
 */
const styles = StyleSheet.create({
  card: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: spacing.md,
    minHeight: 80,
    padding: spacing.snug,
    borderRadius: corners.card,
    borderWidth: 1,
  },
  pressed: { opacity: 0.92 },
  badge: {
    width: 52,
    height: 52,
    alignItems: 'center',
    justifyContent: 'center',
    borderRadius: corners.card,
  },
  texts: { flex: 1, minWidth: 0, gap: 2 },
});
