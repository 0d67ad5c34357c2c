import { StyleSheet, View } from 'react-native';
import { Select } from '../../ui/Select';
import { Text } from '../../ui/Text';
import { spacing } from '../../ui/theme/spacing';
import { useTheme } from '../../ui/theme/useTheme';

export type Choice = {
  readonly id: string;
  readonly label: string;
  readonly description: string;
  readonly icon: string;
};

type Props = {
  choices: readonly Choice[];
  value: string;
  onValueChange: (id: string) => void;
  label: string;
  /** Shown for a value that isn't among the choices. */
  placeholder: string;
};

/** A list whose chosen entry is explained under the field. */
export function DescribedSelect({ choices, value, onValueChange, label, placeholder }: Props) {
  const { colors } = useTheme();
  const chosen = choices.find(({ id }) => id === value);
  return (
    <View style={styles.field}>
      <Select
        aria-label={label}
        placeholder={placeholder}
        options={choices.map(({ id, label, icon }) => ({ value: id, label, icon }))}
        value={chosen?.id}
        onChange={onValueChange}
      />
      {chosen ? (
        <Text variant="hint" color={colors.textSecondary}>
          {chosen.description}
        </Text>
      ) : null}
    </View>
  );
}

const styles = StyleSheet.create({ field: { gap: spacing.sm } });
