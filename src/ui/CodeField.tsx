import { useState } from 'react';
import { StyleSheet, TextInput, View } from 'react-native';
import { useSubmitKey } from './layers/useSubmitKey';
import { Text } from './Text';
import { corners } from './theme/corners';
import { DISABLED_OPACITY } from './theme/DISABLED_OPACITY';
import { spacing } from './theme/spacing';
import { useTheme } from './theme/useTheme';

type Props = {
  label: string;
  value: string;
  /** Gets the text as typed or pasted, which the caller cleans. */
  onChange: (text: string) => void;
  /** Stands before the signs and isn't typed. */
  prefix?: string;
  /** How many signs there are in each group; unless given, two groups of four. */
  groups?: readonly number[];
  isNumeric?: boolean;
  isWrong?: boolean;
  disabled?: boolean;
};

/** Letters and digits, each in a cell of its own. One field lies over them and takes the keys. */
export function CodeField({
  label,
  value,
  onChange,
  prefix,
  groups = [4, 4],
  isNumeric = false,
  isWrong = false,
  disabled = false,
}: Props) {
  const { colors } = useTheme();
  const submitKey = useSubmitKey();
  const [focused, setFocused] = useState(false);
  const starts = groups.map((_, n) => groups.slice(0, n).reduce((sum, length) => sum + length, 0));
  const last = groups.reduce((sum, length) => sum + length, -1);
  const next = focused ? Math.min(value.length, last) : -1;
  const frame = isWrong ? colors.error : colors.border;
  return (
    <View style={[styles.code, disabled && styles.disabled]}>
      {prefix ? <Text variant="h4">{prefix}</Text> : null}
      <View style={styles.cells}>
        {starts.map((start, n) => (
          <View key={start} style={styles.group}>
            {n > 0 ? <Text variant="h4">-</Text> : null}
            {Array.from({ length: groups[n]! }, (_, at) => start + at).map((place) => (
              <View
                key={place}
                style={[
                  styles.cell,
                  {
                    backgroundColor: colors.surface,
                    borderColor: place === next ? colors.primary : frame,
                  },
                ]}
              >
                <Text variant="h4">{value[place] ?? ''}</Text>
              </View>
            ))}
          </View>
        ))}
        <TextInput
          aria-label={label}
          value={value}
          onChangeText={onChange}
          onFocus={() => setFocused(true)}
          onBlur={() => setFocused(false)}
          {...submitKey}
          {...(isWrong && { 'aria-invalid': true })}
          editable={!disabled}
          inputMode={isNumeric ? 'numeric' : 'text'}
          autoCapitalize="characters"
          autoCorrect={false}
          autoComplete="off"
          caretHidden
          style={styles.input}
        />
      </View>
    </View>
  );
}

const styles = StyleSheet.create({
  code: { flexDirection: 'row', alignItems: 'center', justifyContent: 'center', gap: spacing.sm },
  disabled: { opacity: DISABLED_OPACITY },
  // On a phone the cells get narrower: the code stays on one line, as it is written.
  cells: { flexDirection: 'row', flexShrink: 1, gap: spacing.xs },
  group: { flexDirection: 'row', flexShrink: 1, alignItems: 'center', gap: spacing.xs },
  cell: {
    width: 40,
    flexShrink: 1,
    height: 52,
    alignItems: 'center',
    justifyContent: 'center',
    borderWidth: 1,
    borderRadius: corners.control,
  },
  // Seen are the cells; the field takes presses anywhere on them.
  input: { position: 'absolute', inset: 0, opacity: 0, fontSize: 16 },
});
