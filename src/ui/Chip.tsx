import { StyleSheet, View } from 'react-native';
import { Icon } from './Icon';
import { Text } from './Text';
import { Touchable } from './Touchable';
import { inkOnTint } from './theme/inkOnTint';
import { useTheme } from './theme/useTheme';

type Props = {
  label: string;
  icon?: string;
  /** A chip that can be pressed is a choice: it says whether it is taken. */
  onPress?: () => void;
  selected?: boolean;
  disabled?: boolean;
};

export function Chip({ label, icon, onPress, selected = false, disabled = false }: Props) {
  const theme = useTheme();
  const { colors } = theme;
  if (!onPress) {
    const ink = inkOnTint(theme);
    return (
      <View style={[styles.tag, { backgroundColor: `${colors.primary}20` }]}>
        {icon ? <Icon name={icon} size={14} color={ink} /> : null}
        <Text variant="caption" color={ink} numberOfLines={1}>
          {label}
        </Text>
      </View>
    );
  }
  const ink = selected ? '#FFFFFF' : colors.text;
  return (
    <Touchable
      aria-pressed={selected}
      disabled={disabled}
      onPress={onPress}
      hitSlop={{ top: 4, bottom: 4 }}
      style={[
        styles.choice,
        selected
          ? { backgroundColor: colors.primary, borderColor: colors.primary }
          : { backgroundColor: colors.surface, borderColor: colors.border },
        disabled && styles.disabled,
      ]}
    >
      {icon ? <Icon name={icon} size={16} color={ink} /> : null}
      <Text variant="bodySmall" color={ink} numberOfLines={1}>
        {label}
      </Text>
    </Touchable>
  );
}

const styles = StyleSheet.create({
  tag: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: 4,
    paddingHorizontal: 8,
    paddingVertical: 3,
    borderRadius: 11,
  },
  choice: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: 6,
    minHeight: 40,
    paddingHorizontal: 16,
    borderRadius: 20,
    borderWidth: 1,
  },
  disabled: { opacity: 0.5 },
});
