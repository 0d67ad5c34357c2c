/*
 * Draws one tile: an icon, a label of up to two lines and, for a discount, the amount below it.
 * The presence of `value` switches the colours to the accent, and `isAdd` replaces the filled icon
 * box with a dashed border around the whole tile.
 */
import { type StyleProp, StyleSheet, View, type ViewStyle } from 'react-native';
import { Icon } from '../../ui/Icon';
import { Text } from '../../ui/Text';
import { Touchable } from '../../ui/Touchable';
import { corners } from '../../ui/theme/corners';
import { tint } from '../../ui/theme/tint';
import { useTheme } from '../../ui/theme/useTheme';

type Props = {
  icon: string;
  label: string;
  /** What a discount takes off. */
  value?: string;
  /**
   * Blocks the tap and dims the tile to 40 percent.
   */
  disabled?: boolean;
  onPress: () => void;
  /** The mode that the tile switches is on. */
  active?: boolean;
  /** Leads to more tiles. */
  isAdd?: boolean;
};

/** One shortcut of the action rail. */
export function RailTile({ icon, label, value, disabled = false, onPress, active, isAdd = false }: Props) {
  const { colors } = useTheme();
  // An absent `value` is what marks a plain tile; an empty string would still count as a discount
  // and take the accent.
  const accent = value === undefined ? colors.text : colors.accent;
  const box: StyleProp<ViewStyle> = [
    styles.icon,
    { backgroundColor: value === undefined ? colors.surfaceVariant : tint(colors.accent) },
  ];
  // Later styles win, so the order matters: the base comes first, then the active tint, the dashed
  // border and the dimming. An undefined `active` leaves `aria-pressed` unset, so ordinary tiles
  // are not announced as toggles; only a tile given true or false is.
  return (
    <Touchable
      aria-label={label}
      aria-pressed={active}
      disabled={disabled}
      onPress={onPress}
      style={[
        styles.tile,
        active && { backgroundColor: tint(colors.primary) },
        isAdd && [styles.add, { borderColor: colors.border }],
        disabled && styles.disabled,
      ]}
      pressedStyle={[styles.pressed, { backgroundColor: tint(colors.primary) }]}
    >
      {isAdd ? (
        <Icon name={icon} size={24} color={colors.textSecondary} />
      ) : (
        <View style={box}>
          <Icon name={icon} size={20} color={accent} />
        </View>
      )}
      <Text numberOfLines={isAdd ? 1 : 2} style={styles.label}>
        {label}
      </Text>
      {value === undefined ? null : (
        <Text numberOfLines={1} color={accent} style={[styles.label, styles.value]}>
          {value}
        </Text>
      )}
    </Touchable>
  );
}

const styles = StyleSheet.create({
  tile: {
    minHeight: 84,
    alignItems: 'center',
    justifyContent: 'center',
    gap: 4,
    paddingVertical: 6,
    borderRadius: corners.card,
  },
  icon: {
    width: 36,
    height: 36,
    alignItems: 'center',
    justifyContent: 'center',
    borderRadius: corners.control,
  },
  label: { fontSize: 14, lineHeight: 16, textAlign: 'center' },
  value: { fontWeight: '700' },
  add: { borderWidth: 2, borderStyle: 'dashed' },
  pressed: { transform: [{ scale: 0.96 }] },
  disabled: { opacity: 0.4 },
});
