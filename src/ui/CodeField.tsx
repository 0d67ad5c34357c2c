import { useState } from 'react';
import { StyleSheet, TextInput, View } from 'react-native';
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
  disabled?: boolean;
};

const GROUPS = [
  [0, 1, 2, 3],
  [4, 5, 6, 7],
];

/** Eight letters and digits, each in a cell of its own, in two groups. One field lies over them and takes the keys. */
export function CodeField({ label, value, onChange, prefix, disabled = false }: Props) {
  const { colors } = useTheme();
  const [focused, setFocused] = useState(false);
  const next = focused ? Math.min(value.length, 7) : -1;
  return (
    <View style={[styles.code, disabled && styles.disabled]}>
      {prefix ? <Text variant="h4">{prefix}</Text> : null}
      <View style={styles.cells}>
        {GROUPS.map((group, n) => (
          <View key={group[0]} style={styles.group}>
            {n > 0 ? <Text variant="h4">-</Text> : null}
            {group.map((place) => (
              <View
                key={place}
                style={[
                  styles.cell,
                  {
                    backgroundColor: colors.surface,
                    borderColor: place === next ? colors.primary : colors.border,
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
          editable={!disabled}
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
