/*
 * Wraps the sidebar in an animated width that moves between icons and 90 % of the window. One
 * animated value drives the width, while isOpen decides whether the sidebar is expanded and what
 * the footer button says and does. The two change at different moments: isOpen turns true before
 * the widening and false only after the folding.
 */
import { type ComponentProps, useRef, useState } from 'react';
import { Animated, StyleSheet } from 'react-native';
import { useTranslation } from '../i18n/useTranslation';
import { Icon } from '../ui/Icon';
import { Text } from '../ui/Text';
import { Touchable } from '../ui/Touchable';
import { spacing } from '../ui/theme/spacing';
import { useTheme } from '../ui/theme/useTheme';
import { useWindow } from '../ui/useWindow';
import { SIDEBAR_WIDTH, Sidebar } from './Sidebar';

type Props = Omit<ComponentProps<typeof Sidebar>, 'expanded' | 'style' | 'footer'>;

/** The menu on a narrow window: icons only, until it is opened over most of the width. */
export function FoldingSidebar({ onItemSelect, ...menu }: Props) {
  const { colors } = useTheme();
  const { t } = useTranslation();
  const window = useWindow();
  const [isOpen, setIsOpen] = useState(false);
  // Kept in a ref so that a render doesn't start again from a fresh value at 0.
  const opening = useRef(new Animated.Value(0)).current;
  // In a window 768 wide, the open menu takes 0.9 × 768 = 691.2.
  const width = opening.interpolate({
    inputRange: [0, 1],
    outputRange: [SIDEBAR_WIDTH.collapsed, 0.9 * window.width],
  });

  function open(): void {
    setIsOpen(true);
    // The native driver can't animate a layout property such as width.
    Animated.timing(opening, { toValue: 1, duration: 50, useNativeDriver: false }).start();
  }
  function close(duration: number): void {
    const folding = Animated.timing(opening, { toValue: 0, duration, useNativeDriver: false });
    // The sidebar stays expanded until the folding ends, so its content doesn't switch to icons
    // while it is still wide.
    folding.start(() => setIsOpen(false));
  }

  return (
    <Animated.View style={{ width }}>
      <Sidebar
        {...menu}
        expanded={isOpen}
        onItemSelect={(id) => {
          // The choice is passed on before the folding starts; when only icons show there is
          // nothing to fold.
          onItemSelect(id);
          if (isOpen) close(50);
        }}
        style={styles.menu}
        footer={
          <Touchable
            aria-label={t(isOpen ? 'settings.close' : 'main.tabs.settings')}
            aria-expanded={isOpen}
            onPress={() => (isOpen ? close(150) : open())}
            style={[styles.toggle, { borderColor: colors.border }]}
          >
            <Icon name={isOpen ? 'chevron-back' : 'chevron-forward'} size={22} color={colors.textSecondary} />
            {isOpen ? <Text>{t('settings.close')}</Text> : null}
          </Touchable>
        }
      />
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
