/*
 * Puts a label and a stepper in one row and clamps what the stepper gives before passing it on. It
 * keeps no state: the number in view moves only when the caller stores the new value and hands it
 * back.
 */
import { StyleSheet, View } from 'react-native';
import { useTranslation } from '../../i18n/useTranslation';
import { ModalSection } from '../../ui/dialog_parts/ModalSection';
import { NumberStepper } from '../../ui/dialog_parts/NumberStepper';
import { Text } from '../../ui/Text';
import { spacing } from '../../ui/theme/spacing';

type Props = {
  label: string;
  value: number;
  /**
   * Left out, there is no upper limit. It wins over the minimum of one: with a max of 0.5, a step
   * to 1.5 gives 0.5.
   */
  max?: number;
  onValueChange: (quantity: number) => void;
  /**
   * Lets the caller open another way to enter the number, as ItemEditModal does with its
   * QuantityModal.
   */
  onValuePress?: () => void;
};

/** A number of units, at least one. Weighed goods have fractions: a step from 1.5 ends at 1, not at 0.5. */
export function QuantityRow({
  label,
  value,
  max = Number.POSITIVE_INFINITY,
  onValueChange,
  onValuePress,
}: Props) {
  const { t } = useTranslation();
  return (
    <ModalSection>
      <View style={styles.row}>
        <Text variant="row" style={styles.label}>
          {label}
        </Text>
        <NumberStepper
          size="lg"
          surface="default"
          min={1}
          max={max}
          value={value}
          onValueChange={(next) => onValueChange(Math.min(max, Math.max(1, next)))}
          onValuePress={onValuePress}
          valueAccessibilityLabel={label}
          decrementAccessibilityLabel={t('common.decrease')}
          incrementAccessibilityLabel={t('common.increase')}
        />
      </View>
    </ModalSection>
  );
}

const styles = StyleSheet.create({
  row: {
    flexDirection: 'row',
    flexWrap: 'wrap',
    alignItems: 'center',
    gap: spacing.sm,
    paddingLeft: spacing.md,
    paddingRight: spacing.sm,
    paddingVertical: spacing.sm,
  },
  label: { flex: 1, minWidth: 72 },
});
