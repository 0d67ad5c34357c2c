/*
 * Draws a themed box around its children, passing all other view props through. The styles are
 * layered from the shared base over the variant's look to the caller's style, and later ones win.
 */
import { StyleSheet, View, type ViewProps, type ViewStyle } from 'react-native';
import type { ThemeColors } from './theme/colors';
import { corners } from './theme/corners';
import { spacing } from './theme/spacing';
import { useTheme } from './theme/useTheme';

type Variant = 'default' | 'elevated' | 'outlined';
type Props = ViewProps & { variant?: Variant };

export function Card({ variant = 'default', style, ...others }: Props) {
  const { colors } = useTheme();
  return (
    <View {...others} style={[styles.card, { shadowColor: colors.text }, look(variant, colors), style]} />
  );
}

/**
 * Elevated replaces the base shadow of 0.1 and radius 4 with 0.15 and 8; the other two keep it.
 * Without a default case, the compiler reports a variant that is added but not handled here.
 */
function look(variant: Variant, colors: ThemeColors): ViewStyle {
  switch (variant) {
    case 'default':
      return { backgroundColor: colors.surface, borderWidth: 1, borderColor: colors.borderLight };
    case 'elevated':
      return { backgroundColor: colors.surface, shadowOpacity: 0.15, shadowRadius: 8, elevation: 6 };
    case 'outlined':
      return { backgroundColor: 'transparent', borderWidth: 1, borderColor: colors.border };
  }
}

const styles = StyleSheet.create({
  card: {
    borderRadius: corners.card,
    padding: spacing.md,
    shadowOffset: { width: 0, height: 2 },
    shadowOpacity: 0.1,
    shadowRadius: 4,
    elevation: 3,
  },
});
