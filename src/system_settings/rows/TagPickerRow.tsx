/*
 * Shows the options of a setting as chips under its label and hands the value of a pressed one to
 * the caller. It keeps no choice of its own, so a new one shows once the caller passes it back as
 * value.
 */
import { StyleSheet, View } from 'react-native';
import { Chip } from '../../ui/Chip';
import { DISABLED_OPACITY } from '../../ui/theme/DISABLED_OPACITY';
import { spacing } from '../../ui/theme/spacing';
import { RowLabel } from './RowLabel';

type Props<V> = {
  title: string;
  description?: string;
  /**
   * The values serve as React keys, too, so no two options may share one. They are compared
   * strictly: the text '5' would not select an option whose value is the number 5.
   */
  options: readonly { readonly value: V; readonly label: string }[];
  /** None is chosen when it isn't among the options. */
  value: V | string;
  /** Not called for the chosen one. */
  onChange: (value: V) => void;
  disabled?: boolean;
};

/** A few choices, all of them in sight. */
export function TagPickerRow<V extends string | number>(props: Props<V>) {
  const { title, description, options, value, onChange, disabled = false } = props;
  return (
    <View style={styles.row}>
      <RowLabel title={title} description={description} style={disabled && styles.disabled} />
      <View role="group" aria-label={title} style={styles.tags}>
        {options.map((option) => (
          <Chip
            key={option.value}
            label={option.label}
            selected={option.value === value}
            disabled={disabled}
            onPress={() => {
              if (option.value !== value) onChange(option.value);
            }}
          />
        ))}
      </View>
    </View>
  );
}

const styles = StyleSheet.create({
  row: { gap: spacing.snug, padding: spacing.md },
  tags: { flexDirection: 'row', flexWrap: 'wrap', gap: spacing.sm },
  disabled: { opacity: DISABLED_OPACITY },
});
