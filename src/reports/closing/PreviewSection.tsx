/*
 * Wraps rows in a secondary card under a title that is marked as a heading, with the same small
 * gap between title and rows as between the rows.
 */
import type { ReactNode } from 'react';
import { StyleSheet } from 'react-native';
import { Text } from '../../ui/Text';
import { spacing } from '../../ui/theme/spacing';
import { ReportCard } from '../kit/ReportCard';

/** One block of the journal. */
export function PreviewSection({ title, children }: { title: string; children: ReactNode }) {
  return (
    <ReportCard variant="secondary" style={styles.section}>
      <Text role="heading" variant="title">
        {title}
      </Text>
      {children}
    </ReportCard>
  );
}

const styles = StyleSheet.create({ section: { gap: spacing.sm } });
