/*
 * Puts a report into a padded scroll view, with pulling down to refresh and drawing more near the
 * end as options that depend on the callbacks given.
 */
import type { ReactNode } from 'react';
import { type NativeScrollEvent, ScrollView, StyleSheet } from 'react-native';
import { RefreshControl } from '../../ui/gestures/RefreshControl';
import { spacing } from '../../ui/theme/spacing';

type Props = {
  children: ReactNode;
  refreshing?: boolean;
  /** Without it the page can't be pulled down. */
  onRefresh?: () => void;
  /** Draws more, before somebody who scrolls sees the end. */
  onEndReached?: () => void;
};

/**
 * True once less than two screens remain below the visible one: at a height of 800 and a content
 * of 4000, beyond an offset of 1600.
 */
const isNearEnd = ({ contentOffset, contentSize, layoutMeasurement }: NativeScrollEvent) =>
  contentOffset.y + 3 * layoutMeasurement.height > contentSize.height;

/** A report on one scrolling page. */
export function ReportPage({ children, refreshing, onRefresh, onEndReached }: Props) {
  // Each scroll event near the end calls `onEndReached` again, so it must bear repeated calls.
  return (
    <ScrollView
      style={styles.page}
      contentContainerStyle={styles.content}
      scrollEventThrottle={50}
      onScroll={onEndReached && (({ nativeEvent }) => isNearEnd(nativeEvent) && onEndReached())}
      refreshControl={
        onRefresh ? <RefreshControl refreshing={refreshing} onRefresh={onRefresh} /> : undefined
      }
    >
      {children}
    </ScrollView>
  );
}

const styles = StyleSheet.create({
  page: { flex: 1 },
  content: { flexGrow: 1, gap: spacing.md, padding: spacing.md },
});
