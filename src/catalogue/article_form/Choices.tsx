/*
 * Draws a labelled row of chips and reports the one that is pressed. It keeps no state: the mark
 * follows value, so a press shows only once the caller passes the new value back.
 */
import { StyleSheet, View } from 'react-native';
import { Chip } from '../../ui/Chip';
import { Text } from '../../ui/Text';
import { kanitHeroLabelStyle } from '../../ui/theme/kanitHeroLabelStyle';
import { spacing } from '../../ui/theme/spacing';

type Props<V extends string> = {
  label: string;
  /** May be none of the choices: then none is marked. */
  value: string;
  /**
   * The value is also the React key, so no two choices may share one.
   */
  choices: readonly (readonly [value: V, label: string])[];
  /**
   * Also called when the chip that is already selected is pressed.
   */
  onChange: (value: V) => void;
};

/** A few choices in sight beside each other. */
export function Choices<V extends string>({ label, value, choices, onChange }: Props<V>) {
  return (
    <View role="group" aria-label={label} style={styles.field}>
      <Text variant="bodySmall" style={kanitHeroLabelStyle}>
        {label}
      </Text>
      <View style={styles.choices}>
        {choices.map(([choice, text]) => (
          <Chip key={choice} label={text} selected={choice === value} onPress={() => onChange(choice)} />
        ))}
      </View>
    </View>
  );
}

const styles = StyleSheet.create({
  field: { gap: spacing.sm },
  choices: { flexDirection: 'row', flexWrap: 'wrap', gap: spacing.sm },
});
