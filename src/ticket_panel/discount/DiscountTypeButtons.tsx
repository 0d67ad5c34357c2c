/*
 * Offers percentage and amount as two buttons side by side, with the current type marked. It keeps
 * no state: a press reports the type, and the mark moves only when the parent passes it back in.
 */
import { StyleSheet, View } from 'react-native';
import { Text } from '../../ui/Text';
import { Touchable } from '../../ui/Touchable';
import { corners } from '../../ui/theme/corners';
import { selectedLook } from '../../ui/theme/selectedLook';
import { spacing } from '../../ui/theme/spacing';
import { useTheme } from '../../ui/theme/useTheme';
import type { DiscountLabels } from './DiscountLabels';
import { DISCOUNT_TYPE_AMOUNT, DISCOUNT_TYPE_PERCENT, type DiscountType } from './discountArithmetic';

type Props = {
  labels: DiscountLabels;
  type: DiscountType;
  onChoose: (type: DiscountType) => void;
};

export function DiscountTypeButtons({ labels, type, onChoose }: Props) {
  const theme = useTheme();
  const { colors } = theme;
  // The ink colours the text and the rest of the look styles the box, so the two are taken apart
  // here.
  const { ink, ...selectedBox } = selectedLook(theme);
  // The button already chosen reports its press too, so `onChoose` can get the type that is
  // current.
  const button = (own: DiscountType, label: string) => {
    const isChosen = own === type;
    return (
      <Touchable
        aria-pressed={isChosen}
        onPress={() => onChoose(own)}
        style={[
          styles.button,
          isChosen ? selectedBox : { backgroundColor: colors.surface, borderColor: colors.border },
        ]}
        pressedStyle={styles.pressed}
      >
        <Text variant="row" color={isChosen ? ink : colors.text} style={styles.label}>
          {label}
        </Text>
      </Touchable>
    );
  };
  return (
    <View style={styles.row}>
      {button(DISCOUNT_TYPE_PERCENT, labels.typePercent)}
      {button(DISCOUNT_TYPE_AMOUNT, labels.typeAmount)}
    </View>
  );
}

/**
 * Both buttons have a border whether chosen or not, so choosing one doesn't change its size.
 */
const styles = StyleSheet.create({
  row: { flexDirection: 'row', gap: spacing.sm },
  button: {
    flex: 1,
    minHeight: 44,
    alignItems: 'center',
    justifyContent: 'center',
    paddingHorizontal: spacing.sm,
    borderWidth: 1,
    borderRadius: corners.control,
  },
  label: { textAlign: 'center' },
  pressed: { opacity: 0.88 },
});
