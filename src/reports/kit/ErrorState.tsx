/*
 * Draws a centred column with an alert icon, a title and, where given, a message and a retry
 * button. It keeps no state of its own: what trying again means is up to the caller.
 */
import { type StyleProp, StyleSheet, View, type ViewStyle } from 'react-native';
import { useTranslation } from '../../i18n/useTranslation';
import { Button } from '../../ui/Button';
import { Icon } from '../../ui/Icon';
import { Text } from '../../ui/Text';
import { spacing } from '../../ui/theme/spacing';
import { useTheme } from '../../ui/theme/useTheme';

/**
 * All may be left out. A missing title becomes the translated loading error, a missing or empty
 * message draws nothing, and without `onRetry` there is no button.
 */
type Props = { title?: string; message?: string; onRetry?: () => void; style?: StyleProp<ViewStyle> };

/** Stands in place of a report that couldn't be read. */
export function ErrorState({ title, message, onRetry, style }: Props) {
  const { t } = useTranslation();
  const { colors } = useTheme();
  // The caller's style comes last, so it wins over the own one.
  return (
    <View role="alert" style={[styles.state, style]}>
      <Icon name="alert-circle-outline" size={48} color={colors.error} />
      <Text variant="title" style={styles.centred}>
        {title ?? t('reports.common.loadError')}
      </Text>
      {message ? (
        <Text variant="hint" color={colors.textSecondary} style={styles.centred}>
          {message}
        </Text>
      ) : null}
      {onRetry ? (
        <Button
          variant="outline"
          size="sm"
          icon="refresh-outline"
          title={t('reports.common.retry')}
          onPress={onRetry}
        />
      ) : null}
    </View>
  );
}

const styles = StyleSheet.create({
  state: { alignItems: 'center', gap: spacing.snug, padding: spacing.xl },
  centred: { textAlign: 'center' },
});
