/*
 * Draws a two-level menu of single entries and groups without keeping any state of its own. The
 * parent passes the selected id, the open groups and the width, and hears of presses through two
 * callbacks; a press changes nothing on screen until new props arrive. An entry with children goes
 * through group, which calls item for those inside, and an entry without goes to item directly.
 */
import type { ReactNode } from 'react';
import { type StyleProp, StyleSheet, View, type ViewStyle } from 'react-native';
import { useTranslation } from '../i18n/useTranslation';
import { SidebarPanel } from '../ui/sidebar/SidebarPanel';
import { SidebarRow } from '../ui/sidebar/SidebarRow';
import { spacing } from '../ui/theme/spacing';
import type { MenuId, SettingsGroup, SettingsItem, SettingsMenu } from './SettingsMenu';

type Props = {
  menuStructure: SettingsMenu;
  selectedItem: string;
  onItemSelect: (id: MenuId) => void;
  onGroupToggle: (id: MenuId) => void;
  /** A group is open unless it says false. */
  expandedGroups?: Readonly<Partial<Record<MenuId, boolean>>>;
  /** False leaves the icons alone. */
  expanded?: boolean;
  style?: StyleProp<ViewStyle>;
  /** Under the list. */
  footer?: ReactNode;
};

/** The menu of the settings. */
export function Sidebar({
  menuStructure,
  selectedItem,
  onItemSelect,
  onGroupToggle,
  expandedGroups = {},
  expanded = true,
  style,
  footer,
}: Props) {
  const { t } = useTranslation();

  function item({ id, icon }: SettingsItem, isChild: boolean) {
    const isSelected = id === selectedItem;
    return (
      <SidebarRow
        key={id}
        icon={icon}
        iconSize={isChild ? 20 : undefined}
        title={t(`settings.menu.${id}.title`)}
        description={isChild ? undefined : t(`settings.menu.${id}.description`)}
        expanded={expanded}
        isHighlighted={isSelected}
        aria-current={isSelected ? 'page' : undefined}
        onPress={() => onItemSelect(id)}
        style={isChild && styles.child}
      />
    );
  }

  // The row of a group has two roles. In the wide menu it opens and closes: it carries
  // aria-expanded, and a press toggles. As an icon it is a page: it can carry aria-current, and a
  // press selects it.
  function group({ id, icon, children }: SettingsGroup) {
    const isOpen = expandedGroups[id] !== false;
    const showsChildren = expanded && isOpen;
    const holdsSelected = children.some((child) => child.id === selectedItem);
    // With 'articles' selected inside 'produits', the wide and open group leaves the highlight to
    // the child. Closed or narrow, the child is not drawn, so the row of the group is highlighted
    // in its place.
    const isHighlighted = id === selectedItem || (holdsSelected && !showsChildren);
    return (
      <View key={id}>
        <SidebarRow
          icon={icon}
          title={t(`settings.menu.${id}.title`)}
          expanded={expanded}
          chevron={isOpen ? 'chevron-down' : 'chevron-forward'}
          isHighlighted={isHighlighted}
          aria-expanded={expanded ? isOpen : undefined}
          aria-current={!expanded && isHighlighted ? 'page' : undefined}
          onPress={() => (expanded ? onGroupToggle(id) : onItemSelect(id))}
        />
        {showsChildren ? children.map((child) => item(child, true)) : null}
      </View>
    );
  }

  return (
    <SidebarPanel expanded={expanded} footer={footer} style={style}>
      {menuStructure.map((entry) => ('children' in entry ? group(entry) : item(entry, false)))}
    </SidebarPanel>
  );
}

const styles = StyleSheet.create({ child: { minHeight: 48, marginLeft: spacing.md } });
