import { useEffect } from 'react';
import { Animated, StyleSheet, View } from 'react-native';
import { useTranslation } from '../../i18n/useTranslation';
import { Icon } from '../Icon';
import { IconButton } from '../IconButton';
import { Text } from '../Text';
import { corners } from '../theme/corners';
import { spacing } from '../theme/spacing';
import { useTheme } from '../theme/useTheme';
import type { Toast } from './toastLine';
import { useSwipeAway } from './useSwipeAway';

const LOOKS = {
  success: { icon: 'checkmark-circle', color: 'success' },
  error: { icon: 'close-circle', color: 'error' },
  warning: { icon: 'warning', color: 'warning' },
  info: { icon: 'information-circle', color: 'primary' },
} as const;

type Props = { toast: Toast; onClose: (id: string) => void };

/** Says something without being in the way: only its close control takes presses. */
export function ToastCard({ toast, onClose }: Props) {
  const { id, type, title, message, duration } = toast;
  const { colors } = useTheme();
  const { t } = useTranslation();
  const look = LOOKS[type];
  const { card, moved } = useSwipeAway(close);

  function close(): void {
    toast.onClose?.();
    onClose(id);
  }

  useEffect(() => {
    if (duration === 'persistent') return;
    const timer = setTimeout(() => onClose(id), duration);
    return () => clearTimeout(timer);
  }, [id, duration, onClose]);

  return (
    <Animated.View
      ref={card}
      role={type === 'error' ? 'alert' : 'status'}
      style={[styles.card, { backgroundColor: colors.surface, borderColor: colors.border }, moved]}
    >
      <View style={styles.icon}>
        <Icon name={look.icon} size={20} color={colors[look.color]} />
      </View>
      <View style={styles.texts}>
        <Text variant="row" color={colors[look.color]}>
          {title}
        </Text>
        {message ? <Text variant="hint">{message}</Text> : null}
      </View>
      <IconButton icon="close" size={20} label={t('common.close')} onPress={close} />
    </Animated.View>
  );
}

const styles = StyleSheet.create({
  card: {
    flexDirection: 'row',
    alignItems: 'flex-start',
    gap: spacing.snug,
    width: '100%',
    maxWidth: 420,
    paddingLeft: spacing.md,
    paddingRight: spacing.xs,
    paddingVertical: spacing.xs,
    borderRadius: corners.panel,
    borderWidth: 1,
    boxShadow: '0 8px 24px rgba(0, 0, 0, 0.2)',
    pointerEvents: 'box-none',
  },
  icon: { paddingTop: spacing.snug, pointerEvents: 'none' },
  texts: { flex: 1, paddingVertical: 10, pointerEvents: 'none' },
});
