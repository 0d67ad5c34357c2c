import type { ReactNode } from 'react';
import { ScrollView, type StyleProp, StyleSheet, View, type ViewStyle } from 'react-native';
import { useTranslation } from '../i18n/useTranslation';
import { Icon } from '../ui/Icon';
import { Text } from '../ui/Text';
import { Touchable } from '../ui/Touchable';
import { corners } from '../ui/theme/corners';
import { selectedLook } from '../ui/theme/selectedLook';
import { spacing } from '../ui/theme/spacing';
import { useTheme } from '../ui/theme/useTheme';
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

export const SIDEBAR_WIDTH = { expanded: 280, collapsed: 60 };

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
  const { colors } = useTheme();
  const { t } = useTranslation();
  const width = expanded ? SIDEBAR_WIDTH.expanded : SIDEBAR_WIDTH.collapsed;

  function item({ id, icon }: SettingsItem, isChild: boolean) {
    const isSelected = id === selectedItem;
    return (
      <Row
        key={id}
        icon={icon}
        iconSize={isChild ? 20 : 22}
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

  function group({ id, icon, children }: SettingsGroup) {
    const isOpen = expandedGroups[id] !== false;
    const showsChildren = expanded && isOpen;
    const holdsSelected = children.some((child) => child.id === selectedItem);
    const isHighlighted = id === selectedItem || (holdsSelected && !showsChildren);
    return (
      <View key={id}>
        <Row
          icon={icon}
          iconSize={22}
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
    <View
      role="navigation"
      style={[styles.panel, { width, backgroundColor: colors.surface, borderColor: colors.border }, style]}
    >
      <ScrollView showsVerticalScrollIndicator={false} contentContainerStyle={styles.list}>
        {menuStructure.map((entry) => ('children' in entry ? group(entry) : item(entry, false)))}
      </ScrollView>
      {footer}
    </View>
  );
}

type RowProps = {
  icon: string;
  iconSize: number;
  title: string;
  description?: string;
  chevron?: string;
  expanded: boolean;
  isHighlighted: boolean;
  onPress: () => void;
  style?: StyleProp<ViewStyle>;
  'aria-current'?: 'page';
  'aria-expanded'?: boolean;
};

function Row(props: RowProps) {
  const { icon, iconSize, title, description, chevron, expanded, isHighlighted, style, ...touchable } = props;
  const theme = useTheme();
  const { colors } = theme;
  const { ink: highlight, backgroundColor } = selectedLook(theme);
  return (
    <Touchable
      {...touchable}
      aria-label={title}
      style={[
        styles.row,
        !expanded && styles.iconOnly,
        isHighlighted && { backgroundColor },
        expanded && style,
      ]}
      pressedStyle={{ backgroundColor: colors.surfaceVariant }}
    >
      <Icon name={icon} size={iconSize} color={isHighlighted ? highlight : colors.textSecondary} />
      {expanded ? (
        <>
          <View style={styles.texts}>
            <Text variant="row" numberOfLines={1} color={isHighlighted ? highlight : colors.text}>
              {title}
            </Text>
            {description ? (
              <Text variant="caption" numberOfLines={1} color={colors.textSecondary}>
                {description}
              </Text>
            ) : null}
          </View>
          {chevron ? <Icon name={chevron} size={18} color={colors.textSecondary} /> : null}
        </>
      ) : null}
    </Touchable>
  );
}

const styles = StyleSheet.create({
  panel: { borderRightWidth: 1 },
  list: { gap: 2, padding: 6 },
  row: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: spacing.snug,
    minHeight: 52,
    paddingHorizontal: spacing.snug,
    paddingVertical: 6,
    borderRadius: corners.card,
  },
  iconOnly: { justifyContent: 'center', paddingHorizontal: 0 },
  child: { minHeight: 48, marginLeft: spacing.md },
  texts: { flex: 1, minWidth: 0 },
});
