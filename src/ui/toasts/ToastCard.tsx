import { useEffect, useState } from 'react';
import { Animated, PanResponder, StyleSheet, View } from 'react-native';
import { useTranslation } from '../../i18n/useTranslation';
import { Icon } from '../Icon';
import { IconButton } from '../IconButton';
import { Text } from '../Text';
import { useTheme } from '../theme/useTheme';
import type { Toast } from './toastLine';

const LOOKS = {
  success: { icon: 'checkmark-circle', color: 'success' },
  error: { icon: 'close-circle', color: 'error' },
  warning: { icon: 'warning', color: 'warning' },
  info: { icon: 'information-circle', color: 'primary' },
} as const;

/** So far a finger must push the card aside or up to close it. */
const SWIPE = 60;

type Props = { toast: Toast; onClose: (id: string) => void };

export function ToastCard({ toast: { id, type, title, message, duration }, onClose }: Props) {
  const { colors } = useTheme();
  const { t } = useTranslation();
  const look = LOOKS[type];

  useEffect(() => {
    if (duration === 'persistent') return;
    const timer = setTimeout(() => onClose(id), duration);
    return () => clearTimeout(timer);
  }, [id, duration, onClose]);

  const [offset] = useState(() => new Animated.ValueXY({ x: 0, y: -40 }));
  useEffect(() => settle(offset), [offset]);
  const [swipe] = useState(() =>
    PanResponder.create({
      onMoveShouldSetPanResponder: (_, { dx, dy }) => Math.abs(dx) > 8 || dy < -8,
      onPanResponderMove: (_, { dx, dy }) => offset.setValue({ x: dx, y: Math.min(0, dy) }),
      onPanResponderRelease: (_, { dx, dy }) =>
        Math.abs(dx) > SWIPE || dy < -SWIPE ? onClose(id) : settle(offset),
      onPanResponderTerminate: () => settle(offset),
    }),
  );

  return (
    <Animated.View
      role={type === 'error' ? 'alert' : 'status'}
      {...swipe.panHandlers}
      style={[
        styles.card,
        { backgroundColor: colors.surface, borderColor: colors.border },
        { transform: offset.getTranslateTransform() },
      ]}
    >
      <View style={styles.icon}>
        <Icon name={look.icon} size={20} color={colors[look.color]} />
      </View>
      <View style={styles.texts}>
        <Text color={colors[look.color]} style={styles.title}>
          {title}
        </Text>
        {message ? <Text variant="bodySmall">{message}</Text> : null}
      </View>
      <IconButton icon="close" size={20} label={t('common.close')} onPress={() => onClose(id)} />
    </Animated.View>
  );
}

function settle(offset: Animated.ValueXY): void {
  Animated.timing(offset, { toValue: { x: 0, y: 0 }, duration: 120, useNativeDriver: false }).start();
}

const styles = StyleSheet.create({
  card: {
    flexDirection: 'row',
    alignItems: 'flex-start',
    gap: 12,
    width: '100%',
    maxWidth: 420,
    paddingLeft: 16,
    paddingRight: 4,
    paddingVertical: 4,
    borderRadius: 16,
    borderWidth: 1,
    boxShadow: '0 8px 24px rgba(0, 0, 0, 0.2)',
  },
  icon: { paddingTop: 12 },
  texts: { flex: 1, paddingVertical: 10 },
  title: { fontWeight: '600' },
});
