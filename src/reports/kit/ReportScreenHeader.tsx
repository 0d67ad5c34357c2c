/*
 * Lays out the top of a report: titles on the left and an optional element on the right share the
 * first row, and whatever chooses the content goes below.
 */
import type { ReactNode } from 'react';
import { type StyleProp, StyleSheet, View, type ViewStyle } from 'react-native';
import { Text } from '../../ui/Text';
import { spacing } from '../../ui/theme/spacing';
import { useTheme } from '../../ui/theme/useTheme';

type Props = {
  title: string;
  subtitle?: string;
  /** Usually the print button. */
  headerRight?: ReactNode;
  /** What chooses the report's content, such as its period. */
  children?: ReactNode;
  /**
   * Applied after the own style, so it can override the gap.
   */
  style?: StyleProp<ViewStyle>;
};

export function ReportScreenHeader({ title, subtitle, headerRight, children, style }: Props) {
  const { colors } = useTheme();
  return (
    <View style={[styles.header, style]}>
      <View style={styles.first}>
        <View style={styles.titles}>
          <Text role="heading" variant="h4">
            {title}
          </Text>
          {subtitle ? (
            <Text variant="hint" color={colors.textSecondary}>
              {subtitle}
            </Text>
          ) : null}
        </View>
        {headerRight}
      </View>
      {children}
    </View>
  );
}

/**
 * `titles` takes all the width that is left, which keeps `headerRight` at the edge and makes a
 * long title wrap.
 */
const styles = StyleSheet.create({
  header: { gap: spacing.md },
  first: { flexDirection: 'row', alignItems: 'center', gap: spacing.md },
  titles: { flex: 1 },
});
