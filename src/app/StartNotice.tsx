/*
 * Fills the window with a centred mark, a heading, a message and a single button. It holds no
 * state and decides nothing: the caller supplies the texts and what the button does. Unlike
 * ErrorPage it takes its colours from useTheme, so it relies on a working theme.
 */
import { StyleSheet, View } from 'react-native';
import { Button } from '../ui/Button';
import { QuilloraMark } from '../ui/brand/QuilloraMark';
import { Text } from '../ui/Text';
import { spacing } from '../ui/theme/spacing';
import { useTheme } from '../ui/theme/useTheme';

type Props = { title: string; message: string; action: string; onAction: () => void };

/** Stands in for the whole register while it can't run in this window. */
export function StartNotice({ title, message, action, onAction }: Props) {
  const { colors } = useTheme();
  return (
    <View style={[styles.page, { backgroundColor: colors.background }]}>
      <View style={styles.notice}>
        <QuilloraMark size={72} color={colors.primary} />
        <Text variant="h2" role="heading" style={styles.centred}>
          {title}
        </Text>
        <Text color={colors.textSecondary} style={styles.centred}>
          {message}
        </Text>
        <Button title={action} size="lg" onPress={onAction} style={styles.action} />
      </View>
    </View>
  );
}

/**
 * The notice grows no wider than 480, so a long message wraps instead of running across a wide
 * window.
 */
const styles = StyleSheet.create({
  page: { flex: 1, alignItems: 'center', justifyContent: 'center', padding: spacing.lg },
  notice: { maxWidth: 480, alignItems: 'center', gap: spacing.md },
  centred: { textAlign: 'center' },
  action: { marginTop: spacing.md, minWidth: 240 },
});
