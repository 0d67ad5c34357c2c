/*
 * Centres a large spinner, with an optional label below it, in all the room its parent leaves. The
 * status role lets screen readers announce it.
 */
import { ActivityIndicator, StyleSheet, View } from 'react-native';
import { Text } from './Text';
import { spacing } from './theme/spacing';
import { useTheme } from './theme/useTheme';

type Props = { label?: string };

/** Fills its place while something is on its way. */
export function LoadingIndicator({ label }: Props) {
  const { colors } = useTheme();
  return (
    <View role="status" style={styles.place}>
      <ActivityIndicator size="large" color={colors.primary} />
      {label ? <Text style={styles.label}>{label}</Text> : null}
    </View>
  );
}

/**
 * It grows by flex, so it needs a parent that has a height to share.
 */
const styles = StyleSheet.create({
  place: { flex: 1, alignItems: 'center', justifyContent: 'center', gap: spacing.md, padding: spacing.lg },
  label: { textAlign: 'center', opacity: 0.7 },
});
