/*
 * Animates a sidebar's width between a strip of icons and 90% of the window. What is inside comes
 * from `children`, a function that receives the panel's state, its style, the toggle button and a
 * way to fold it. Two values work together: `isOpen` says what the content draws, `opening` drives
 * the width. On opening the state changes first; on closing it changes when the animation ends, so
 * the texts stay while the panel shrinks.
 */
import { type ReactNode, useRef, useState } from 'react';
import { Animated, StyleSheet, type ViewStyle } from 'react-native';
import { useTranslation } from '../../i18n/useTranslation';
import { Icon } from '../Icon';
import { Text } from '../Text';
import { Touchable } from '../Touchable';
import { spacing } from '../theme/spacing';
import { useTheme } from '../theme/useTheme';
import { useWindow } from '../useWindow';
import { SIDEBAR_WIDTH } from './SIDEBAR_WIDTH';

type Panel = {
  /**
   * Still true while the panel is folding.
   */
  readonly expanded: boolean;
  readonly style: ViewStyle;
  readonly footer: ReactNode;
  /** To be called when a page is chosen. */
  readonly fold: () => void;
};

type Props = {
  /** What the button says that opens it. */
  label: string;
  children: (panel: Panel) => ReactNode;
};

/** A sidebar on a narrow window: icons only, until it is opened over most of the width. */
export function FoldingSidebar({ label, children }: Props) {
  const { colors } = useTheme();
  const { t } = useTranslation();
  const window = useWindow();
  const [isOpen, setIsOpen] = useState(false);
  // The ref keeps the first value for all renders; a new one each time would lose the animation's
  // progress.
  const opening = useRef(new Animated.Value(0)).current;
  // In a window 1000 wide this runs from 60 to 900 and passes 480 halfway.
  const width = opening.interpolate({
    inputRange: [0, 1],
    outputRange: [SIDEBAR_WIDTH.collapsed, 0.9 * window.width],
  });

  function open(): void {
    setIsOpen(true);
    // Width is a layout property, which the native driver can't animate.
    Animated.timing(opening, { toValue: 1, duration: 50, useNativeDriver: false }).start();
  }
  function close(duration: number): void {
    const folding = Animated.timing(opening, { toValue: 0, duration, useNativeDriver: false });
    folding.start(() => setIsOpen(false));
  }

  return (
    <Animated.View style={{ width }}>
      {children({
        expanded: isOpen,
        style: styles.menu,
        // Does nothing on a folded panel, so choosing a page by its icon starts no animation.
        fold: () => isOpen && close(50),
        footer: (
          <Touchable
            aria-label={isOpen ? t('settings.close') : label}
            aria-expanded={isOpen}
            onPress={() => (isOpen ? close(150) : open())}
            style={[styles.toggle, { borderColor: colors.border }]}
          >
            <Icon name={isOpen ? 'chevron-back' : 'chevron-forward'} size={22} color={colors.textSecondary} />
            {isOpen ? <Text>{t('settings.close')}</Text> : null}
          </Touchable>
        ),
      })}
    </Animated.View>
  );
}

const styles = StyleSheet.create({
  menu: { flex: 1, width: '100%' },
  toggle: {
    minHeight: 56,
    flexDirection: 'row',
    alignItems: 'center',
    justifyContent: 'center',
    gap: spacing.sm,
    borderTopWidth: 1,
  },
});
