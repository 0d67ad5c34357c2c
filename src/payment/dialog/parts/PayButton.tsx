/*
 * Draws a wide button with the action and the way to pay on the left and the amount on the right.
 * It shows the strings as given, so translating and formatting are up to the caller.
 */
import { StyleSheet, View } from 'react-native';
import { Button } from '../../../ui/Button';
import { Text } from '../../../ui/Text';
import { corners } from '../../../ui/theme/corners';
import { spacing } from '../../../ui/theme/spacing';
import { useTheme } from '../../../ui/theme/useTheme';

type Props = {
  title: string;
  mode: string;
  /**
   * Already formatted. It is also part of `meaning`, so it has to change when the amount to pay
   * does.
   */
  amount: string;
  loading: boolean;
  disabled: boolean;
  onPress: () => void;
};

/** The one next action of the payment dialog. */
export function PayButton({ title, mode, amount, loading, disabled, onPress }: Props) {
  const { onPrimary } = useTheme().colors;
  return (
    <Button
      aria-label={title}
      loading={loading}
      disabled={disabled}
      // The second half of a double tap would pay what the first one has left.
      meaning={`${title} ${amount}`}
      onPress={onPress}
      style={styles.button}
    >
      <View style={styles.texts}>
        <Text variant="h4" color={onPrimary} numberOfLines={1}>
          {title}
        </Text>
        <Text variant="hint" color={onPrimary} numberOfLines={1}>
          {mode}
        </Text>
      </View>
      <View style={styles.amount}>
        <Text variant="total" color={onPrimary} numberOfLines={1}>
          {amount}
        </Text>
      </View>
    </Button>
  );
}

/**
 * Grows from 280 up to 480 wide. `texts` takes the free width, so a long title is cut before the
 * amount is; the half-clear black darkens whatever colour the button has.
 */
const styles = StyleSheet.create({
  button: {
    flexGrow: 1,
    flexBasis: 280,
    minHeight: 72,
    maxWidth: 480,
    borderRadius: corners.card,
    gap: spacing.md,
  },
  texts: { flex: 1 },
  amount: {
    paddingHorizontal: spacing.snug,
    paddingVertical: spacing.xs,
    borderRadius: corners.control,
    backgroundColor: 'rgba(0, 0, 0, 0.2)',
  },
});
