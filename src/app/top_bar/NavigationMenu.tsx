/*
 * Offers the main tabs in a bottom sheet behind a menu button. The active tab belongs to the
 * caller and comes in as a prop; only whether the sheet is open is kept here. A press on a row
 * closes the sheet and reports the tab, and the highlight moves once the caller passes the new one
 * back.
 */
import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { useTranslation } from '../../i18n/useTranslation';
import { BottomSheet } from '../../ui/BottomSheet';
import { Icon } from '../../ui/Icon';
import { IconButton } from '../../ui/IconButton';
import { TabNavTriggerIcon } from '../../ui/icons/TabNavTriggerIcon';
import { Text } from '../../ui/Text';
import { Touchable } from '../../ui/Touchable';
import { corners } from '../../ui/theme/corners';
import { selectedLook } from '../../ui/theme/selectedLook';
import { spacing } from '../../ui/theme/spacing';
import { useTheme } from '../../ui/theme/useTheme';
import type { MainTab } from '../MainTab';
import { MAIN_TABS } from './MAIN_TABS';

type Props = { activeTab: MainTab; onTabPress: (tab: MainTab) => void };

/** The tabs, where the window has no room for them side by side. */
export function NavigationMenu({ activeTab, onTabPress }: Props) {
  const theme = useTheme();
  const { colors } = theme;
  // The ink colours text and icons, whereas the rest is a style for the row, so the two are split
  // before the box is spread into it.
  const { ink: activeInk, ...activeBox } = selectedLook(theme);
  const { t } = useTranslation();
  const [isOpen, setIsOpen] = useState(false);
  const title = t('topBar.navigation.title');

  function choose(tab: MainTab): void {
    // The sheet has to be closed here, since the caller knows nothing of it. That also holds for a
    // press on the tab that is already active.
    setIsOpen(false);
    onTabPress(tab);
  }

  return (
    <>
      <IconButton icon="menu" label={title} onPress={() => setIsOpen(true)} />
      <BottomSheet visible={isOpen} onClose={() => setIsOpen(false)} label={title} draggable>
        <View style={styles.tabs}>
          {MAIN_TABS.map(({ value, labelKey, icon, selectedIcon }) => {
            const isActive = value === activeTab;
            // The icon gets this one ink for both its selected and its default colour, so it can't
            // differ from the label and the checkmark.
            const ink = isActive ? activeInk : colors.text;
            return (
              <Touchable
                key={value}
                aria-current={isActive ? 'page' : undefined}
                onPress={() => choose(value)}
                style={[styles.tab, isActive && activeBox]}
              >
                <TabNavTriggerIcon
                  name={isActive ? selectedIcon : icon}
                  isSelected={isActive}
                  size={24}
                  colorSelected={ink}
                  colorDefault={ink}
                />
                <Text variant="row" color={ink} style={styles.label}>
                  {t(labelKey)}
                </Text>
                {isActive ? <Icon name="checkmark" color={ink} /> : null}
              </Touchable>
            );
          })}
        </View>
      </BottomSheet>
    </>
  );
}

/**
 * The transparent border takes up its space on each row, so a selected look that colours it
 * doesn't shift the content. The label's flex pushes the checkmark to the end.
 */
const styles = StyleSheet.create({
  tabs: { padding: spacing.snug, gap: spacing.xs },
  tab: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: spacing.md,
    minHeight: 56,
    paddingHorizontal: spacing.md,
    borderRadius: corners.control,
    borderWidth: 1,
    borderColor: 'transparent',
  },
  label: { flex: 1 },
});
