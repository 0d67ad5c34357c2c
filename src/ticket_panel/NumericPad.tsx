/*
 * Draws a keypad that folds under a toggle row and shows what has been typed. It keeps no state:
 * the parent passes the typed text and the fold, and hears of a key through `onNumericInput`, so
 * what a key does to the text is the caller's decision. The text stands either on the toggle row
 * or on a line of its own below it, depending on `visible` and `isTight`. The keys are a memoised
 * component that never receives the text.
 */
import { memo } from 'react';
import { StyleSheet, View } from 'react-native';
import { useTranslation } from '../i18n/useTranslation';
import { Icon } from '../ui/Icon';
import { Text } from '../ui/Text';
import { Touchable } from '../ui/Touchable';
import { corners } from '../ui/theme/corners';
import { useTheme } from '../ui/theme/useTheme';

/**
 * The order here is the order on the screen, and `as const` keeps the keys literal, so that
 * `TouchePave` follows the table. The first key of a row also serves as its React key, so no two
 * rows may begin alike. Case matters: `X` takes back, while `x` is passed on like a digit.
 */
const RANGEES = [
  ['C', 'X'],
  ['7', '8', '9'],
  ['4', '5', '6'],
  ['1', '2', '3'],
  ['.', '0', 'x'],
] as const;

/** "C" empties, "X" takes the last character back, every other key stands for itself. */
export type TouchePave = (typeof RANGEES)[number][number];

type Props = {
  /** Unfolded. */
  visible: boolean;
  /** What is typed stands on the row that folds it. */
  isTight?: boolean;
  onToggle: () => void;
  numericInput: string;
  onNumericInput: (touche: TouchePave) => void;
  placeholder?: string;
  isSmallTablet?: boolean;
};

/** The keypad under the cart: a quantity, a price or a table for whatever is pressed next. */
export const NumericPad = memo(function NumericPad({
  visible,
  isTight = false,
  onToggle,
  numericInput,
  onNumericInput,
  placeholder,
  isSmallTablet = false,
}: Props) {
  const { colors } = useTheme();
  const { t } = useTranslation();
  // Built once and placed in one of two spots below. Only an empty text gives way to the
  // placeholder: "0" is a string with a character in it and is shown as typed, bold and in the
  // full text colour.
  const entry = (
    <Text
      role="status"
      variant="hint"
      numberOfLines={1}
      color={numericInput ? colors.text : colors.textSecondary}
      style={[styles.entry, numericInput !== '' && styles.typed]}
    >
      {numericInput || (placeholder ?? t('ticket.components.numericPad.defaultPlaceholder'))}
    </Text>
  );
  // Names what a tap will do, not the present state.
  const label = t(visible ? 'ticket.components.numericPad.hide' : 'ticket.components.numericPad.show');
  return (
    <View style={styles.pad}>
      <Touchable
        aria-expanded={visible}
        aria-label={label}
        onPress={onToggle}
        style={[styles.toggle, { borderColor: colors.borderLight }]}
      >
        <Icon name="keypad" size={16} color={colors.textSecondary} />
        {/* What was typed counts also once the keys are folded away. */}
        {(visible ? isTight : numericInput) ? (
          entry
        ) : (
          <Text variant="hint" color={colors.textSecondary}>
            {label}
          </Text>
        )}
        <Icon name={visible ? 'chevron-down' : 'chevron-up'} size={16} color={colors.textSecondary} />
      </Touchable>
      {visible && !isTight ? entry : null}
      {visible ? (
        <Keys onPress={onNumericInput} fontSize={isSmallTablet ? 16 : 18} isTight={isTight} />
      ) : null}
    </View>
  );
});

/**
 * The memo holds only while `onPress` keeps its identity: a parent that passes a new function each
 * time has all the keys drawn again.
 */
type KeysProps = { onPress: (touche: TouchePave) => void; fontSize: number; isTight: boolean };

/** Apart, so that typing draws the entry only. */
const Keys = memo(function Keys({ onPress, fontSize, isTight }: KeysProps) {
  const { colors, isDarkMode } = useTheme();
  const { t } = useTranslation();
  const ink = isDarkMode ? colors.text : colors.textSecondary;
  // The rows come back without a wrapper and become direct children of the pad, whose `gap`
  // therefore separates them too.
  return RANGEES.map((rangee) => (
    <View key={rangee[0]} style={styles.row}>
      {rangee.map((touche) => (
        <Touchable
          key={touche}
          takesEveryTap
          aria-label={touche === 'X' ? t('ticket.components.pinNumericPad.deleteLastDigit') : touche}
          onPress={() => onPress(touche)}
          style={[
            styles.key,
            isTight && styles.low,
            { backgroundColor: touche === 'C' ? colors.error : colors.surfaceVariant },
          ]}
        >
          {touche === 'X' ? (
            <Icon name="backspace" size={fontSize + 2} color={ink} />
          ) : (
            <Text color={touche === 'C' ? colors.onPrimary : ink} style={[styles.label, { fontSize }]}>
              {touche}
            </Text>
          )}
        </Touchable>
      ))}
    </View>
  ));
});

/**
 * `low` follows `key` in the style list, so its 30 replaces the 40: five rows together give back
 * 50 in height.
 */
const styles = StyleSheet.create({
  pad: { gap: 4 },
  toggle: {
    flexDirection: 'row',
    alignItems: 'center',
    justifyContent: 'center',
    gap: 8,
    minHeight: 32,
    borderTopWidth: 1,
  },
  entry: { textAlign: 'center' },
  typed: { fontSize: 16, lineHeight: 20, fontWeight: '700' },
  row: { flexDirection: 'row', gap: 4 },
  key: {
    flex: 1,
    height: 40,
    alignItems: 'center',
    justifyContent: 'center',
    borderRadius: corners.control,
  },
  /** Two lines of the order are in sight above the keypad, and a notice. */
  low: { height: 30 },
  label: { fontWeight: '600' },
});
