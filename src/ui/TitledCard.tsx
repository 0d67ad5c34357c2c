/*
 * Stacks a heading, an explanation if there is one, and the given content in a Card with one gap
 * between them.
 */
import type { ReactNode } from 'react';
import { StyleSheet } from 'react-native';
import { Card } from './Card';
import { Text } from './Text';
import { spacing } from './theme/spacing';
import { useTheme } from './theme/useTheme';

type Props = { title: string; description?: string; children: ReactNode };

/** A part of a settings page, with its name above. */
export function TitledCard({ title, description, children }: Props) {
  const { colors } = useTheme();
  // An empty description counts as none: an empty Text would still bring a second gap above the
  // children.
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
