/*
 * Draws the common frame of a loading source: icon, title and description on top, the source's own
 * controls in the middle and a submit button at the foot. It keeps no state of its own. Whether
 * the button can be pressed and whether it shows progress come from the caller, and a press goes
 * back through onSubmit.
 */
import type { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';
import { Button } from '../../ui/Button';
import { Card } from '../../ui/Card';
import { Icon } from '../../ui/Icon';
import { Text } from '../../ui/Text';
import { spacing } from '../../ui/theme/spacing';
import { useTheme } from '../../ui/theme/useTheme';

type Props = {
  icon: string;
  title: string;
  description: string;
  submit: string;
  onSubmit: () => void;
  /** There is nothing to load yet, or something else is being loaded. */
  disabled: boolean;
  /**
   * Concerns this card's own load, while disabled also covers a load started from another card.
   */
  isRunning: boolean;
  children: ReactNode;
};

/** One place from which the register can be filled. */
export function LoadCard({
  icon,
  title,
  description,
  submit,
  onSubmit,
  disabled,
  isRunning,
  children,
}: Props) {
  const { colors } = useTheme();
  return (
    <Card style={styles.card}>
      <View style={styles.heading}>
        <Icon name={icon} size={36} color={colors.primary} />
        <View style={styles.texts}>
          <Text variant="title" role="heading">
            {title}
          </Text>
          <Text variant="bodySmall" color={colors.textSecondary}>
            {description}
          </Text>
        </View>
      </View>
      {children}
      <Button size="lg" title={submit} onPress={onSubmit} disabled={disabled} loading={isRunning} />
    </Card>
  );
}

/**
 * The flex of texts lets long descriptions wrap beside the fixed-size icon.
 */
const styles = StyleSheet.create({
  card: { gap: spacing.md },
  heading: { flexDirection: 'row', gap: spacing.md },
  texts: { flex: 1, gap: spacing.xs },
});
