import type { ReactNode } from 'react';
import { StyleSheet } from 'react-native';
import { Card } from '../../ui/Card';
import { Text } from '../../ui/Text';
import { spacing } from '../../ui/theme/spacing';
import { useTheme } from '../../ui/theme/useTheme';

type Props = { title: string; description?: string; children: ReactNode };

export function TitledCard({ title, description, children }: Props) {
  const { colors } = useTheme();
  return (
    <Card style={styles.card}>
      <Text role="heading" variant="title">
        {title}
      </Text>
      {description ? (
        <Text variant="hint" color={colors.textSecondary}>
          {description}
        </Text>
      ) : null}
      {children}
    </Card>
  );
}

const styles = StyleSheet.create({ card: { gap: spacing.snug } });
