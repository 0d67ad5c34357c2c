/*
 * Draws a pressable entry of a sidebar, either as a lone icon or as an icon with title,
 * description and chevron. What the row needs for drawing is taken out of the props; the rest goes
 * on to `Touchable`. A highlighted entry gets its ink and its tinted background from
 * `selectedLook`.
 */
import { type StyleProp, StyleSheet, View, type ViewStyle } from 'react-native';
import { Icon } from '../Icon';
import { Text } from '../Text';
import { Touchable } from '../Touchable';
import { corners } from '../theme/corners';
import { selectedLook } from '../theme/selectedLook';
import { spacing } from '../theme/spacing';
import { useTheme } from '../theme/useTheme';

type Props = {
  icon: string;
  iconSize?: number;
  /**
   * Also the accessible name, so an entry that shows only its icon can still be announced and
   * found.
   */
  title: string;
  description?: string;
  chevron?: string;
  /** False leaves the icon alone. */
  expanded: boolean;
  isHighlighted: boolean;
  onPress: () => void;
  /**
   * Ignored while folded, so that an indent, for instance, can't push the lone icon off centre.
   */
  style?: StyleProp<ViewStyle>;
  'aria-current'?: 'page';
  'aria-expanded'?: boolean;
};

/** One entry of a sidebar. */
export function SidebarRow(props: Props) {
  // `onPress` and the two aria props stay in `touchable`. A new prop meant for the row alone has
  // to be named here, or it is handed on to `Touchable`.
  const {
    icon,
    iconSize = 22,
    title,
    description,
    chevron,
    expanded,
    isHighlighted,
    style,
    ...touchable
  } = props;
  const theme = useTheme();
  const { colors } = theme;
  // Of the look only ink and tint are used, not the edge: a primary of '#1968F1' gives the
  // background '#1968F120'.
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
            <Text variant="row" numberOfLines={2} color={isHighlighted ? highlight : colors.text}>
              {title}
            </Text>
            {description ? (
              <Text variant="caption" numberOfLines={2} color={colors.textSecondary}>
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

/**
 * Later styles win: `iconOnly` follows `row` in the list and removes its side padding, which would
 * take 24 pixels of the narrow strip.
 */
const styles = StyleSheet.create({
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
  texts: { flex: 1, minWidth: 0 },
});
