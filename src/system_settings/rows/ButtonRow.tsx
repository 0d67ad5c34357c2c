import { ActivityIndicator, StyleSheet, View } from 'react-native';
import { Icon } from '../../ui/Icon';
import { LabelWithHint } from '../../ui/LabelWithHint';
import { Text } from '../../ui/Text';
import { Touchable } from '../../ui/Touchable';
import { DISABLED_OPACITY } from '../../ui/theme/DISABLED_OPACITY';
import { useTheme } from '../../ui/theme/useTheme';
import { ROW } from './ROW';

type Props = {
  icon: string;
  title: string;
  description?: string;
  /** What is set now. */
  value?: string;
  /** Without it the row only tells something. */
  onPress?: () => void;
  onLongPress?: () => void;
  /** Says that it changes much. */
  color?: string;
  disabled?: boolean;
  /** What the row does is being done; it takes no presses meanwhile. */
  isRunning?: boolean;
};

/** One thing that a settings page can do, with all that there is to know of it. */
export function ButtonRow({ icon, title, description, value, color, isRunning = false, ...props }: Props) {
  const { colors } = useTheme();
  const { onPress, onLongPress, disabled = false } = props;
  const isOff = disabled || isRunning;
  const content = (
    <>
      <Icon name={icon} size={22} color={color ?? colors.textSecondary} />
      <View style={styles.texts}>
        <LabelWithHint label={title} hint={description} color={color} />
        {value ? <Text variant="bodySmall">{value}</Text> : null}
      </View>
    </>
  );
  if (!onPress) return <View style={styles.row}>{content}</View>;
  return (
    <Touchable
      aria-label={title}
      disabled={isOff}
      onPress={onPress}
      onLongPress={onLongPress}
      style={[styles.row, isOff && styles.disabled]}
      pressedStyle={{ backgroundColor: colors.surfaceVariant }}
    >
      {content}
      {isRunning ? (
        <ActivityIndicator />
      ) : (
        <Icon name="chevron-forward" size={18} color={colors.textTertiary} />
      )}
    </Touchable>
  );
}

const styles = StyleSheet.create({
  row: ROW,
  texts: { flex: 1, minWidth: 0 },
  disabled: { opacity: DISABLED_OPACITY },
});
