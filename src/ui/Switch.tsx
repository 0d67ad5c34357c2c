import { StyleSheet, View } from 'react-native';
import { Touchable } from './Touchable';
import { corners } from './theme/corners';
import { DISABLED_OPACITY } from './theme/DISABLED_OPACITY';
import { useTheme } from './theme/useTheme';

type Props = {
  value: boolean;
  onValueChange: (value: boolean) => void;
  /** What it switches. */
  label: string;
  disabled?: boolean;
};

export function Switch({ value, onValueChange, label, disabled = false }: Props) {
  const { colors } = useTheme();
  return (
    <Touchable
      role="switch"
      aria-checked={value}
      aria-label={label}
      disabled={disabled}
      onPress={() => onValueChange(!value)}
      hitSlop={8}
      style={[
        styles.track,
        { backgroundColor: value ? colors.primary : colors.surfaceTertiary },
        disabled && styles.disabled,
      ]}
    >
      <View style={[styles.thumb, value && styles.on]} />
    </Touchable>
  );
}

const styles = StyleSheet.create({
  track: { width: 52, height: 32, borderRadius: corners.panel, padding: 3 },
  thumb: {
    width: 26,
    height: 26,
    borderRadius: corners.round,
    backgroundColor: '#FFFFFF',
    boxShadow: '0 1px 3px rgba(0, 0, 0, 0.3)',
  },
  on: { transform: [{ translateX: 20 }] },
  disabled: { opacity: DISABLED_OPACITY },
});
