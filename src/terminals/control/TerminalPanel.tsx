/*
 * Draws a tinted box with round corners around its children, under a small uppercase heading if a
 * title is given.
 */
import type { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';
import { Text } from '../../ui/Text';
import { corners } from '../../ui/theme/corners';
import { spacing } from '../../ui/theme/spacing';
import { useTheme } from '../../ui/theme/useTheme';

/** One thing that the terminal says. */
export function TerminalPanel({ title, children }: { title?: string; children: ReactNode }) {
  const { colors } = useTheme();
  return (
    <View style={[styles.panel, { backgroundColor: colors.surfaceVariant }]}>
      {title ? (
        <Text role="heading" variant="hint" color={colors.textSecondary} style={styles.title}>
          {title}
        </Text>
      ) : null}
      {children}
    </View>
  );
}

/**
 * Holds only what no theme colour decides; the background is laid over it at render, so that it
 * follows the theme.
 */
const styles = StyleSheet.create({
  panel: { gap: spacing.xs, padding: spacing.snug, borderRadius: corners.card },
  title: { textTransform: 'uppercase', letterSpacing: 0.5 },
});
