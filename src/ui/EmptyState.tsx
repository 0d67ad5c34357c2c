import type { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';
import { Icon } from './Icon';
import { Text } from './Text';
import { useTheme } from './theme/useTheme';

type Props = {
  icon: string;
  title: string;
  message?: string;
  /** What to do about it, usually a button. */
  action?: ReactNode;
};

/** Stands where a list has nothing to show. */
export function EmptyState({ icon, title, message, action }: Props) {
  const { colors } = useTheme();
  return (
    <View style={styles.state}>
      <Icon name={icon} size={48} color={colors.textTertiary} />
      <Text style={styles.title}>{title}</Text>
      {message ? (
        <Text variant="bodySmall" color={colors.textSecondary} style={styles.message}>
          {message}
        </Text>
      ) : null}
      {action}
    </View>
  );
}

const styles = StyleSheet.create({
  state: { alignItems: 'center', justifyContent: 'center', gap: 12, padding: 32 },
  title: { fontSize: 18, fontWeight: '600', textAlign: 'center' },
  message: { textAlign: 'center', maxWidth: 420 },
});
