/*
 * Draws a full-page alert with a title, a message and, if onRetry is given, a button that calls
 * it. The same callback also runs when followTypes reports on 'Configuration', so the page can go
 * away without a press. ErrorBoundary passes a callback that clears its failed state, after which
 * its children are drawn again. Without onRetry there is neither a button nor a subscription.
 */
import { useEffect } from 'react';
import { StyleSheet, View } from 'react-native';
import { followTypes } from '../data/followTypes';
import { useTranslation } from '../i18n/useTranslation';
import { Text } from '../ui/Text';
import { Touchable } from '../ui/Touchable';

/**
 * A title or message that is undefined gives way to the translated text; an empty string is kept,
 * because ?? replaces only null and undefined.
 */
type Props = { title?: string; message?: string; onRetry?: () => void };

/** Looks the same in every theme: the theme may be what failed. */
export function ErrorPage({ title, message, onRetry }: Props) {
  const { t } = useTranslation();
  // What couldn't be read while the device was away can be read once the database is open again.
  useEffect(() => (onRetry ? followTypes('Configuration')(onRetry) : undefined), [onRetry]);
  return (
    <View role="alert" style={styles.page}>
      <Text role="heading" style={styles.title}>
        {title ?? t('app.errors.section.title')}
      </Text>
      <Text style={styles.message}>{message ?? t('app.errors.section.message')}</Text>
      {onRetry ? (
        <Touchable onPress={onRetry} style={styles.retry}>
          <Text style={styles.retryText}>{t('device.tryAgain')}</Text>
        </Touchable>
      ) : null}
    </View>
  );
}

const styles = StyleSheet.create({
  page: { flex: 1, alignItems: 'center', justifyContent: 'center', padding: 24, backgroundColor: '#fff' },
  title: { fontSize: 18, fontWeight: '600', textAlign: 'center', color: '#c0392b' },
  message: { marginTop: 12, maxWidth: 480, fontSize: 14, textAlign: 'center', color: '#555' },
  retry: {
    marginTop: 24,
    minHeight: 48,
    justifyContent: 'center',
    paddingHorizontal: 24,
    borderRadius: 8,
    backgroundColor: '#2c3e50',
  },
  retryText: { fontWeight: '600', color: '#fff' },
});
