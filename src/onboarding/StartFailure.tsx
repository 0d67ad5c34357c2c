/*
 * Shows a warning with an icon, two texts and a button that calls onRetry; it keeps no state, so
 * the caller decides when it goes away.
 */
import { StyleSheet, View } from 'react-native';
import { useTranslation } from '../i18n/useTranslation';
import { Button } from '../ui/Button';
import { Icon } from '../ui/Icon';
import { Text } from '../ui/Text';
import { useTheme } from '../ui/theme/useTheme';

/** Warns that the register isn't new: it only couldn't start. */
export function StartFailure({ onRetry }: { onRetry: () => void }) {
  const { colors } = useTheme();
  const { t } = useTranslation();
  return (
    <View role="alert" style={[styles.notice, { backgroundColor: colors.surface }]}>
      <Icon name="warning" size={32} color={colors.warning} />
      <View style={styles.texts}>
        <Text style={styles.title}>{t('device.startFailed')}</Text>
        <Text variant="bodySmall">{t('onboarding.startFailed')}</Text>
      </View>
      <Button icon="refresh" title={t('device.tryAgain')} onPress={onRetry} />
    </View>
  );
}

/**
 * The texts start from a width of 200. Icon, gaps and texts need 32 + 16 + 200 + 16 = 264 before
 * the button; where it no longer fits, it wraps to its own line and flex-end puts it on the right.
 */
const styles = StyleSheet.create({
  notice: {
    flexDirection: 'row',
    flexWrap: 'wrap',
    alignItems: 'center',
    justifyContent: 'flex-end',
    gap: 16,
    padding: 16,
    borderRadius: 16,
  },
  texts: { flexGrow: 1, flexShrink: 1, flexBasis: 200 },
  title: { fontSize: 18, fontWeight: '600' },
});
