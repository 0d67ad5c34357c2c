/*
 * Draws rows of keys and passes each pressed key to `onKeyPress`, keeping no typed text itself.
 * Key sizes follow the window height through `keySizeOf`, unless `fills` lets the rows share the
 * height they are given.
 */
import { memo } from 'react';
import { StyleSheet, View } from 'react-native';
import { Text } from '../Text';
import { Touchable } from '../Touchable';
import { corners } from '../theme/corners';
import { tint } from '../theme/tint';
import { useTheme } from '../theme/useTheme';
import { useWindow } from '../useWindow';
import { keySizeOf } from './keySizeOf';
import { RANGEES_ENTIER, TOUCHE_EFFACER, type Touche } from './touches';

/**
 * `memo` drops the type parameter, so the cast at the end restores it: a caller with its own rows
 * gets a handler typed to just those keys.
 */
type Props<T extends Touche> = {
  onKeyPress: (touche: T) => void;
  rangees?: readonly (readonly T[])[];
  /** The rows share the height that is left instead of having their own. */
  fills?: boolean;
};

/** The keypad of the dialogs. It only reports keys: whoever shows it decides what they do. */
export const NumericKeypadGrid = memo(function NumericKeypadGrid({
  onKeyPress,
  rangees = RANGEES_ENTIER,
  fills = false,
}: Props<Touche>) {
  const { colors } = useTheme();
  // A window 600 high gives keys of at least 58 with text of 24. The text size applies even when
  // `fills` is set.
  const { minHeight, fontSize, lineHeight, padding, gap } = keySizeOf(useWindow().height);
  const key = fills ? styles.filling : { minHeight, paddingVertical: padding };
  const clear = { backgroundColor: tint(colors.error), borderColor: colors.error };
  return (
    <View
      style={[
        styles.panel,
        { gap: fills ? 4 : gap, backgroundColor: colors.surfaceVariant },
        fills && styles.fills,
      ]}
    >
      {rangees.map((rangee) => (
        <View key={rangee.join()} style={[styles.row, { gap: fills ? 4 : gap }, fills && styles.fillingRow]}>
          {rangee.map((touche) => {
            // The clearing key is recognised by its value, so it turns red wherever a layout puts
            // it.
            const clears = touche === TOUCHE_EFFACER;
            const ink = clears ? colors.error : colors.text;
            return (
              <Touchable
                key={touche}
                takesEveryTap
                onPress={() => onKeyPress(touche)}
                style={[
                  styles.key,
                  key,
                  { backgroundColor: colors.surface, borderColor: colors.borderLight },
                  clears && clear,
                ]}
                pressedStyle={styles.pressed}
              >
                <Text color={ink} style={[styles.label, { fontSize, lineHeight }]}>
                  {touche}
                </Text>
              </Touchable>
            );
          })}
        </View>
      ))}
    </View>
  );
}) as <T extends Touche = Touche>(props: Props<T>) => React.ReactNode;

/**
 * Four filling rows at their limit of 80, three gaps of 4 and the padding of 6 at both ends make
 * the 344 of `fills`.
 */
const styles = StyleSheet.create({
  panel: { padding: 6, borderRadius: corners.card },
  fills: { flexShrink: 1, flexBasis: 344 },
  row: { flexDirection: 'row' },
  fillingRow: { flex: 1, minHeight: 44, maxHeight: 80 },
  key: {
    flex: 1,
    alignItems: 'center',
    justifyContent: 'center',
    borderWidth: 1,
    borderRadius: corners.control,
  },
  filling: { minHeight: 44, maxHeight: 80 },
  pressed: { opacity: 0.88 },
  label: { fontWeight: '600' },
});
