import type { ReactNode } from 'react';
import { ScrollView, StyleSheet } from 'react-native';
import { RefreshControl } from '../../ui/gestures/RefreshControl';
import { spacing } from '../../ui/theme/spacing';

type Props = {
  children: ReactNode;
  refreshing?: boolean;
  /** Without it the page can't be pulled down. */
  onRefresh?: () => void;
};

/** A report on one scrolling page. */
export function ReportPage({ children, refreshing, onRefresh }: Props) {
  return (
    <ScrollView
      style={styles.page}
      contentContainerStyle={styles.content}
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
