/*
 * Draws a radio button with its label, an optional hint and an optional element beside it. It
 * holds no state: the parent passes `checked` and has to change it in answer to `onPress`.
 * `trailing` sits outside the touchable area, so pressing a button there doesn't also choose the
 * row.
 */
import type { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';
import { Icon } from '../../ui/Icon';
import { LabelWithHint } from '../../ui/LabelWithHint';
import { Touchable } from '../../ui/Touchable';
import { spacing } from '../../ui/theme/spacing';
import { useTheme } from '../../ui/theme/useTheme';

type Props = {
  label: string;
  description?: string;
  checked: boolean;
  onPress: () => void;
  /** Stands beside the row and takes its own presses. */
  trailing?: ReactNode;
};

/** One of several choices of which one holds. */
export function RadioRow({ label, description, checked, onPress, trailing }: Props) {
  const { colors } = useTheme();
  return (
    <View style={styles.row}>
      <Touchable role="radio" aria-checked={checked} onPress={onPress} style={styles.choice}>
        <Icon
          name={checked ? 'radio-button-on' : 'radio-button-off'}
          size={22}
          color={checked ? colors.primary : colors.textSecondary}
        />
        <LabelWithHint label={label} hint={description} style={styles.texts} />
      </Touchable>
      {trailing}
    </View>
  );
}

/**
 * `choice` takes the width that `trailing` leaves over, so the row can be pressed well beyond its
 * text.
 */
const styles = StyleSheet.create({
  row: { flexDirection: 'row', alignItems: 'center', paddingRight: spacing.sm },
  choice: {
    flex: 1,
    flexDirection: 'row',
    alignItems: 'center',
    gap: spacing.snug,
    minHeight: 52,
    paddingHorizontal: spacing.md,
    paddingVertical: spacing.sm,
  },
  texts: { flex: 1 },
});
