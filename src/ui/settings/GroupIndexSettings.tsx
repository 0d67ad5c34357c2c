/*
 * Draws a header and, under it, a scrolling list of cards, one for each entry. A press runs the
 * entry's own `onPress` or, without one, hands its `id` to the page's `onSelect`. The props that
 * the list doesn't use go on to `SettingsScreenHeader` as they are. The page keeps no state, so
 * the caller decides what a press leads to.
 */
import { ScrollView, StyleSheet, View } from 'react-native';
import { Icon } from '../Icon';
import { Notice } from '../Notice';
import { Text } from '../Text';
import { Touchable } from '../Touchable';
import { corners } from '../theme/corners';
import { spacing } from '../theme/spacing';
import { tint } from '../theme/tint';
import { useTheme } from '../theme/useTheme';
import type { Crumb } from './Breadcrumb';
import { SettingsScreenHeader } from './SettingsScreenHeader';

export type IndexEntry = {
  /**
   * Serves as the React key and as the argument of `onSelect`, so it must be unique within
   * `items`.
   */
  readonly id: string;
  readonly title: string;
  readonly description?: string;
  readonly icon: string;
  /** Takes the press in place of the page's `onSelect`. */
  readonly onPress?: () => void;
};

/**
 * The title, subtitle, breadcrumb and lock setting reach the header through the rest `...header`.
 * A prop added here goes there too, unless the component takes it out by name.
 */
type Props = {
  title: string;
  subtitle?: string;
  breadcrumb?: readonly Crumb[];
  showCatalogLock?: boolean;
  items?: readonly IndexEntry[];
  /**
   * Without it, a card whose entry has no `onPress` can still be pressed, but nothing happens.
   */
  onSelect?: (id: string) => void;
  /**
   * Stands after the last card and scrolls with the list; an empty text is left out like a missing
   * one.
   */
  notice?: string;
};

/** The page that leads to the sub-pages of a group of settings. */
export function GroupIndexSettings({ items = [], onSelect, notice, ...header }: Props) {
  const { colors } = useTheme();
  return (
    <View style={[styles.page, { backgroundColor: colors.background }]}>
      <SettingsScreenHeader {...header} />
      <ScrollView contentContainerStyle={styles.list}>
        {items.map(({ id, title, description, icon, onPress }) => (
          <Touchable
            key={id}
            aria-label={title}
            onPress={onPress ?? (() => onSelect?.(id))}
            style={[styles.card, { backgroundColor: colors.surface, borderColor: colors.borderLight }]}
            pressedStyle={styles.pressed}
          >
            <View style={[styles.tile, { backgroundColor: tint(colors.primary) }]}>
              <Icon name={icon} size={24} color={colors.primary} />
            </View>
            <View style={styles.texts}>
              <Text style={styles.title}>{title}</Text>
              {description ? (
                <Text variant="bodySmall" color={colors.textSecondary}>
                  {description}
                </Text>
              ) : null}
            </View>
            <Icon name="chevron-forward" size={20} color={colors.textSecondary} />
          </Touchable>
        ))}
        {notice ? <Notice text={notice} /> : null}
      </ScrollView>
    </View>
  );
}

const styles = StyleSheet.create({
  page: { flex: 1 },
  list: { gap: spacing.snug, padding: spacing.md },
  card: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: spacing.md,
    padding: spacing.md,
    borderRadius: corners.panel,
    borderWidth: StyleSheet.hairlineWidth,
  },
  pressed: { opacity: 0.92 },
  tile: { width: 48, height: 48, borderRadius: corners.card, alignItems: 'center', justifyContent: 'center' },
  texts: { flex: 1, minWidth: 0 },
  title: { fontWeight: '500' },
});
