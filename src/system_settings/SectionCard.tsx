/*
 * Frames a group of setting rows under a small heading. The caller passes the rows as children,
 * and SeparatedRows puts the lines between them, so the rows needn't draw any themselves. Callers
 * may pass null in place of a row that doesn't apply.
 */
import type { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';
import { SeparatedRows } from '../ui/SeparatedRows';
import { Text } from '../ui/Text';
import { corners } from '../ui/theme/corners';
import { spacing } from '../ui/theme/spacing';
import { useTheme } from '../ui/theme/useTheme';

type Props = { title: string; children: ReactNode };

/** A titled box of settings, with a line between two rows. */
export function SectionCard({ title, children }: Props) {
  const { colors } = useTheme();
  return (
    <View style={styles.section}>
      <Text role="heading" color={colors.textSecondary} style={styles.title}>
        {title}
      </Text>
      <View style={[styles.card, { backgroundColor: colors.surface, borderColor: colors.borderLight }]}>
        <SeparatedRows color={colors.borderLight} width={StyleSheet.hairlineWidth}>
          {children}
        </SeparatedRows>
      </View>
    </View>
  );
}

/**
 * overflow: 'hidden' cuts the rows off at the rounded corners; without it a row's own background
 * would stick out there.
 */
const styles = StyleSheet.create({
  section: { gap: spacing.sm },
  title: {
    fontSize: 12,
    fontWeight: '600',
    letterSpacing: 1,
    textTransform: 'uppercase',
    paddingLeft: spacing.xs,
  },
  card: { borderRadius: corners.panel, borderWidth: StyleSheet.hairlineWidth, overflow: 'hidden' },
});
