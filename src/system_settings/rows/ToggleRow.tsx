import { StyleSheet, View } from 'react-native';
import { Icon } from '../../ui/Icon';
import { SwitchTrack } from '../../ui/SwitchTrack';
import { Touchable } from '../../ui/Touchable';
import { DISABLED_OPACITY } from '../../ui/theme/DISABLED_OPACITY';
import { useTheme } from '../../ui/theme/useTheme';
import { ROW } from './ROW';
import { RowLabel } from './RowLabel';

type Props = {
  /** Where the rows around it have one. */
  icon?: string;
  title: string;
  description?: string;
  value: boolean;
  onChange: (value: boolean) => void;
  disabled?: boolean;
};

/** Switches something on and off by a press anywhere on the row. */
export function ToggleRow({ icon, title, description, value, onChange, disabled = false }: Props) {
  const { colors } = useTheme();
  return (
    <View style={[styles.row, disabled && styles.disabled]}>
      {/* Behind the texts, among which the sign of the explanation is a button of its own. */}
      <Touchable
        role="switch"
        aria-checked={value}
        aria-label={title}
        disabled={disabled}
        onPress={() => onChange(!value)}
        style={StyleSheet.absoluteFill}
        pressedStyle={{ backgroundColor: colors.surfaceVariant }}
      />
      {icon ? (
        <View style={styles.untouched}>
          <Icon name={icon} size={22} color={colors.textSecondary} />
        </View>
      ) : null}
      <RowLabel title={title} description={description} style={styles.label} />
      <View style={styles.untouched}>
        <SwitchTrack value={value} />
      </View>
    </View>
  );
}

const styles = StyleSheet.create({
  row: ROW,
  label: { flex: 1 },
  untouched: { pointerEvents: 'none' },
  disabled: { opacity: DISABLED_OPACITY },
});
