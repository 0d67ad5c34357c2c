import { useEffect, useState } from 'react';
import { Animated, StyleSheet, View } from 'react-native';
import { useTranslation } from '../../i18n/useTranslation';
import { Icon } from '../Icon';
import { IconButton } from '../IconButton';
import { wasForNotice } from '../layers/tapGuard';
import { Text } from '../Text';
import { Touchable } from '../Touchable';
import { corners } from '../theme/corners';
import { spacing } from '../theme/spacing';
import { useTheme } from '../theme/useTheme';
import { useWindow } from '../useWindow';
import type { Toast } from './toastLine';
import { useSwipeAway } from './useSwipeAway';

const LOOKS = {
  success: { icon: 'checkmark-circle', color: 'success' },
  error: { icon: 'close-circle', color: 'error' },
  warning: { icon: 'warning', color: 'warning' },
  info: { icon: 'information-circle', color: 'primary' },
} as const;

/** Below this height a title has to do, until somebody presses it. */
const ROOM_FOR_MESSAGE = 700;

/** Nobody has seen it sooner: who taps there then means what it has just covered. */
const SEEN_MS = 500;

type Props = {
  toast: Toast;
  onClose: (id: string) => void;
  /** It has a place of its own, where a press on it shows and hides its message. */
  isFoldable?: boolean;
  /** So that all have room there, two lines of each have to do. */
  isOneOfSeveral?: boolean;
  /** A dialog lies over it: its time begins when that has closed. */
  isCovered?: boolean;
};

/** Says something without being in the way: over the window only its close control takes presses. */
export function ToastCard({
  toast,
  onClose,
  isFoldable = false,
  isOneOfSeveral = false,
  isCovered = false,
}: Props) {
  const { id, type, title, message, duration } = toast;
  const { colors } = useTheme();
  const { t } = useTranslation();
  const look = LOOKS[type];
  const { height } = useWindow();
  const [isSeen, setIsSeen] = useState(false);
  const [chosen, setIsFolded] = useState<boolean | null>(null);
  const isFolded = chosen ?? (isFoldable && (isOneOfSeveral || height < ROOM_FOR_MESSAGE));
  // "Attention" alone says nothing.
  const isUntitled = title === t(`common.${type}`);
  // A message without a title is all that there is to read.
  const lines = isUntitled && !isOneOfSeveral ? 3 : 2;
  const { card, moved } = useSwipeAway(close);

  function close(): void {
    toast.onClose?.();
    onClose(id);
  }

  useEffect(() => {
    const timer = setTimeout(() => setIsSeen(true), SEEN_MS);
    return () => clearTimeout(timer);
  }, []);
  useEffect(() => {
    if (duration === 'persistent' || isCovered) return;
    const timer = setTimeout(() => onClose(id), duration);
    return () => clearTimeout(timer);
  }, [id, duration, onClose, isCovered]);

  const texts = (
    <>
      <Text
        variant={isFolded ? 'hint' : 'row'}
        color={colors[look.color]}
        numberOfLines={isFolded ? lines : undefined}
      >
        {isFolded && isUntitled ? message : title}
      </Text>
      {message && !isFolded ? <Text variant="hint">{message}</Text> : null}
    </>
  );
  return (
    <Animated.View
      ref={card}
      role={type === 'error' ? 'alert' : 'status'}
      style={[
        styles.card,
        { backgroundColor: colors.surface, borderColor: colors.border },
        !isSeen && styles.unseen,
        moved,
      ]}
    >
      <View style={styles.icon}>
        <Icon name={look.icon} size={20} color={colors[look.color]} />
      </View>
      {isFoldable && message ? (
        <Touchable aria-expanded={!isFolded} onPress={() => setIsFolded(!isFolded)} style={styles.foldable}>
          {texts}
        </Touchable>
      ) : (
        <View style={styles.texts}>{texts}</View>
      )}
      <IconButton
        icon="close"
        size={20}
        label={t('common.close')}
        onPress={() => {
          wasForNotice();
          close();
        }}
      />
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
  unseen: { pointerEvents: 'none' },
  icon: { paddingTop: spacing.snug, pointerEvents: 'none' },
  texts: { flex: 1, paddingVertical: 10, pointerEvents: 'none' },
  foldable: { flex: 1, justifyContent: 'center', minHeight: 44, paddingVertical: 4 },
});
