/*
 * Lays out the settings as a menu beside one page, and keeps what is selected, which sub-page is
 * open and which groups are unfolded. The menu comes from SETTINGS_MENU, reduced to what the
 * operator's permissions allow. A selected group shows an index of its visible children; a
 * selected item shows its page, or its open sub-page, inside a PermissionGuard. Choices from the
 * sidebar and from a group's index both go through select.
 */
import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { useTranslation } from '../i18n/useTranslation';
import { PermissionGuard } from '../operators/guards/PermissionGuard';
import { useCurrentOperator } from '../operators/useCurrentOperator';
import { usePermissions } from '../operators/usePermissions';
import { GroupIndexSettings } from '../ui/settings/GroupIndexSettings';
import { FoldingSidebar } from '../ui/sidebar/FoldingSidebar';
import { SIDEBAR_WIDTH } from '../ui/sidebar/SIDEBAR_WIDTH';
import { useTheme } from '../ui/theme/useTheme';
import { useWindow } from '../ui/useWindow';
import { SETTINGS_MENU } from './SETTINGS_MENU';
import type { MenuId, SettingsItem, SettingsProps } from './SettingsMenu';
import { Sidebar } from './Sidebar';
import { visibleMenu } from './visibleMenu';

const GROUPS = SETTINGS_MENU.filter((entry) => 'children' in entry);
/**
 * Groups are replaced by their children, so a group's id is not found here. The first item,
 * articles, becomes START.
 */
const ITEMS = SETTINGS_MENU.flatMap((entry) => ('children' in entry ? entry.children : [entry]));
const START = ITEMS[0]!;

/** A menu of what the operator may set, and beside it the page that was chosen. */
export function SettingsScreen(props: SettingsProps) {
  const { colors } = useTheme();
  const { t } = useTranslation();
  const { isWide, width } = useWindow();
  const userId = useCurrentOperator()?.id;
  const menu = visibleMenu(SETTINGS_MENU, usePermissions(userId).hasPermission);
  const [selected, setSelected] = useState<MenuId>(START.id);
  const [subPage, setSubPage] = useState<string | null>(null);
  // Starts with each group folded: { produits: false, paiementsGroup: false }.
  const [openGroups, setOpenGroups] = useState(() => Object.fromEntries(GROUPS.map(({ id }) => [id, false])));

  // The sub-page's key has a meaning only within its own item, so it is cleared with each choice;
  // choosing the same item again therefore leads back to its index.
  function select(id: MenuId): void {
    setSelected(id);
    setSubPage(null);
  }

  const sidebar = {
    menuStructure: menu,
    selectedItem: selected,
    onItemSelect: select,
    expandedGroups: openGroups,
    onGroupToggle: (id: MenuId) => setOpenGroups({ ...openGroups, [id]: !openGroups[id] }),
  };

  // Gives the item's index when no sub-page is open or the key isn't one of its own. A sub-page
  // gets the way back twice, as onNavigateBack and as the breadcrumb's second label.
  function page({ id, page: index, subPages = {} }: SettingsItem) {
    const SubPage = subPage === null ? undefined : subPages[subPage];
    if (!SubPage) return index({ ...props, openSubPage: setSubPage });
    const back = () => setSubPage(null);
    const breadcrumb = [
      { label: t('main.tabs.settings') },
      { label: t(`settings.menu.${id}.title`), onPress: back },
    ];
    return <SubPage onNavigateBack={back} breadcrumb={breadcrumb} />;
  }

  // The entry comes from the filtered menu, but the item from the full list. For an operator with
  // an empty menu, entry is undefined and item is still articles, so the guard gets to answer
  // instead of the screen having nothing to show. A group's id gives START as item, which goes
  // unused while that group is visible.
  const entry = menu.find(({ id }) => id === selected);
  const item = ITEMS.find(({ id }) => id === selected) ?? START;
  return (
    <View style={[styles.screen, { backgroundColor: colors.background }]}>
      {isWide ? (
        <Sidebar {...sidebar} />
      ) : (
        <FoldingSidebar label={t('main.tabs.settings')}>
          {({ fold, ...panel }) => (
            <Sidebar
              {...sidebar}
              {...panel}
              onItemSelect={(id) => {
                // This handler stands after both spreads, so it replaces the plain select and
                // folds the menu as well.
                select(id);
                fold();
              }}
            />
          )}
        </FoldingSidebar>
      )}
      {/* On a narrow window the open menu pushes the page aside rather than squeezing it. */}
      <View style={[styles.page, !isWide && { minWidth: width - SIDEBAR_WIDTH.collapsed }]}>
        {entry && 'children' in entry ? (
          <GroupIndexSettings
            title={t(`settings.menu.${entry.id}.title`)}
            subtitle={t(`settings.menu.${entry.id}.description`)}
            items={entry.children.map(({ id, icon }) => ({
              id,
              icon,
              title: t(`settings.menu.${id}.title`),
              description: t(`settings.menu.${id}.description`),
              onPress: () => select(id),
            }))}
          />
        ) : (
          // Another page asks for the operator's rights anew.
          <PermissionGuard
            key={`${item.id} ${subPage}`}
            requiredPermission={item.requiredPermission}
            rights={item.rights}
            userId={userId}
          >
            {page(item)}
          </PermissionGuard>
        )}
      </View>
    </View>
  );
}

const styles = StyleSheet.create({
  screen: { flex: 1, flexDirection: 'row', overflow: 'hidden' },
  page: { flex: 1 },
});
