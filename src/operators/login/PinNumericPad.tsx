/*
 * Lays out a keypad of four rows of three keys and passes presses on to its caller, without
 * keeping what was typed. Two small builders, digit and command, make the keys from one shared
 * style, whose sizes follow the window's height. The rows of digits are spelled as strings and
 * spread into single keys; the last row puts 0 between the two commands.
 */
import { StyleSheet, View, type ViewStyle } from 'react-native';
import { useTranslation } from '../../i18n/useTranslation';
import { Icon } from '../../ui/Icon';
import { keySizeOf } from '../../ui/keypad/keySizeOf';
import { Text } from '../../ui/Text';
import { Touchable } from '../../ui/Touchable';
import { corners } from '../../ui/theme/corners';
import { spacing } from '../../ui/theme/spacing';
import { tint } from '../../ui/theme/tint';
import { useTheme } from '../../ui/theme/useTheme';
import { useWindow } from '../../ui/useWindow';

/**
 * A handler may be left out: the key is drawn all the same, and a digit then does nothing.
 */
type Props = {
  onNumberPress?: (digit: string) => void;
  onDelete?: () => void;
  onClear?: () => void;
};

/** Ten digits, "start again" and "one back". Its keys grow with the window. */
export function PinNumericPad({ onNumberPress, onDelete, onClear }: Props) {
  const { colors } = useTheme();
  const { t } = useTranslation();
  const { minHeight, fontSize, lineHeight, padding } = keySizeOf(useWindow().height);
  // Built at each render, since it joins the fixed style with measures that depend on the window.
  const key: ViewStyle = { ...styles.key, minHeight, paddingVertical: padding };

  // The digit stays a string from label to handler, so "0" can be appended to a PIN like the
  // others.
  const digit = (digit: string) => (
    <Touchable
      key={digit}
      // On a phone the digits come over the names: who knows the PIN by heart types on at once.
      takesEveryTap="closeBy"
      aria-label={t('ticket.components.pinNumericPad.digitLabel', { digit })}
      onPress={() => onNumberPress?.(digit)}
      style={[key, { backgroundColor: colors.surfaceVariant }]}
      pressedStyle={[styles.pressed, { backgroundColor: tint(colors.primary) }]}
    >
      <Text style={{ fontSize, lineHeight, fontWeight: '600' }}>{digit}</Text>
    </Touchable>
  );
  // The colour serves the icon and, tinted, the key behind it. The icon follows the font size up
  // to 26: a size of 22 gives 22, and 34 gives 26.
  const command = (icon: string, label: string, color: string, onPress: (() => void) | undefined) => (
    <Touchable
      takesEveryTap
      aria-label={label}
      onPress={onPress}
      style={[key, { backgroundColor: tint(color) }]}
      pressedStyle={styles.pressed}
    >
      <Icon name={icon} size={Math.min(26, fontSize)} color={color} />
    </Touchable>
  );

  return (
    <View style={styles.pad}>
      {['123', '456', '789'].map((row) => (
        <View key={row} style={styles.row}>
          {[...row].map(digit)}
        </View>
      ))}
      <View style={styles.row}>
        {command('refresh', t('ticket.components.pinNumericPad.clearCode'), colors.warning, onClear)}
        {digit('0')}
        {command('backspace', t('ticket.components.pinNumericPad.deleteLastDigit'), colors.error, onDelete)}
      </View>
    </View>
  );
}

/**
 * In key, flex shares a row equally among its three keys, so 0 stands under 8.
 */
const styles = StyleSheet.create({
  pad: { gap: spacing.snug },
  row: { flexDirection: 'row', gap: spacing.snug },
  key: { flex: 1, alignItems: 'center', justifyContent: 'center', borderRadius: corners.card },
  pressed: { opacity: 0.86, transform: [{ scale: 0.96 }] },
});
