/*
 * Frames a sidebar's entries: they scroll, while the footer keeps its place beneath them. The
 * width is 280 or 60, depending on `expanded`, unless the caller's style sets another.
 */
import type { ReactNode } from 'react';
import { ScrollView, type StyleProp, StyleSheet, View, type ViewStyle } from 'react-native';
import { useTheme } from '../theme/useTheme';
import { SIDEBAR_WIDTH } from './SIDEBAR_WIDTH';

type Props = {
  children: ReactNode;
  /** False leaves room for icons only. */
  expanded?: boolean;
  /** Under the list. */
  footer?: ReactNode;
  /**
   * Applied last, so a `width` in it wins over the one chosen by `expanded`; '100%', for instance,
   * fills a parent that is itself being animated.
   */
  style?: StyleProp<ViewStyle>;
};

/** A list of pages beside the one that is shown. */
export function SidebarPanel({ children, expanded = true, footer, style }: Props) {
  const { colors } = useTheme();
  const width = expanded ? SIDEBAR_WIDTH.expanded : SIDEBAR_WIDTH.collapsed;
  return (
    <View
      role="navigation"
      style={[styles.panel, { width, backgroundColor: colors.surface, borderColor: colors.border }, style]}
    >
      <ScrollView showsVerticalScrollIndicator={false} contentContainerStyle={styles.list}>
        {children}
      </ScrollView>
      {footer}
    </View>
  );
}

const styles = StyleSheet.create({
  panel: { borderRightWidth: 1 },
  list: { gap: 2, padding: 6 },
});
