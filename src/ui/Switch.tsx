/*
 * Draws a switch without a state of its own: a press hands the opposite of value to onValueChange,
 * and the look changes once the caller passes that back.
 */
import { StyleSheet } from 'react-native';
import { SwitchTrack } from './SwitchTrack';
import { Touchable } from './Touchable';
import { DISABLED_OPACITY } from './theme/DISABLED_OPACITY';

type Props = {
  value: boolean;
  onValueChange: (value: boolean) => void;
  /** What it switches. */
  label: string;
  disabled?: boolean;
};

export function Switch({ value, onValueChange, label, disabled = false }: Props) {
  // The hitSlop adds 8 on each side, so a track 32 high answers over 48.
  return (
    <Touchable
      role="switch"
      aria-checked={value}
      aria-label={label}
      disabled={disabled}
      onPress={() => onValueChange(!value)}
      hitSlop={8}
      style={disabled && styles.disabled}
    >
      <SwitchTrack value={value} />
    </Touchable>
  );
}

const styles = StyleSheet.create({ disabled: { opacity: DISABLED_OPACITY } });
