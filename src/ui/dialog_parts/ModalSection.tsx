/*
 * Puts a dialog's rows into a rounded card under an optional heading. The rows are handed to
 * SeparatedRows, which gets the theme's border colour for its lines, so the rows needn't draw any
 * themselves.
 */
import type { ReactNode } from 'react';
import { type StyleProp, StyleSheet, View, type ViewStyle } from 'react-native';
import { SeparatedRows } from '../SeparatedRows';
import { Text } from '../Text';
import { corners } from '../theme/corners';
import { spacing } from '../theme/spacing';
import { useTheme } from '../theme/useTheme';

/**
 * An empty title counts as none, so no blank heading takes up the gap above the card. The style
 * goes to the whole section, not to the card.
 */
type Props = { title?: string; children?: ReactNode; style?: StyleProp<ViewStyle> };

/** Rows of a dialog in one card, with a line between two neighbours. */
export function ModalSection({ title, children, style }: Props) {
  const { colors } = useTheme();
  return (
    <View style={[styles.section, style]}>
      {title ? (
        <Text role="heading" variant="hint" color={colors.textSecondary} style={styles.title}>
          {title}
        </Text>
      ) : null}
      <View style={[styles.card, { backgroundColor: colors.surfaceVariant }]}>
        <SeparatedRows color={colors.border} width={1}>
          {children}
        </SeparatedRows>
      </View>
    </View>
  );
}

/**
 * Clipping keeps the rows, which have square corners, inside the card's round ones.
 */
const styles = StyleSheet.create({
  section: { gap: spacing.sm },
  title: { textTransform: 'uppercase', letterSpacing: 0.5 },
  card: { borderRadius: corners.card, overflow: 'hidden' },
});
