/*
 * Shows the amount that the Pay button would take, with shortcut chips for round amounts below it.
 * The amount comes in through `saisie` and is never kept here: a press on the field calls
 * `onType`, a press on a chip calls `onEnter`, and the new amount shows when the caller passes a
 * new `saisie`. Without `onType` the field is inert and the chips are gone.
 */
import { StyleSheet, View } from 'react-native';
import { formatMontant } from '../../../data/money/formatMontant';
import { Icon } from '../../../ui/Icon';
import { Text } from '../../../ui/Text';
import { Touchable } from '../../../ui/Touchable';
import { corners } from '../../../ui/theme/corners';
import { selectedLook } from '../../../ui/theme/selectedLook';
import { spacing } from '../../../ui/theme/spacing';
import { useTheme } from '../../../ui/theme/useTheme';
import { CurrencyConversionService } from '../../currency/CurrencyConversionService';
import type { Saisie } from '../lireSaisie';
import { quickAmounts } from '../quickAmounts';

type Props = {
  saisie: Saisie;
  /**
   * In the active currency, unlike `saisie.montant`, which is in the currency of the chosen mode.
   */
  montantRestant: number;
  /** Absent where the amount isn't the operator's choice. */
  onType?: (() => void) | undefined;
  /**
   * Gets the amount of the pressed chip, as a number in the active currency.
   */
  onEnter: (montant: number) => void;
};

/**
 * Keeps chips short: 20 becomes "20", while 12.5 becomes "12.50".
 */
const labelOf = (amount: number) => (Number.isInteger(amount) ? String(amount) : amount.toFixed(2));

/** The amount that the guest gives, and the round ones near it. */
export function AmountReceived({ saisie, montantRestant, onType, onEnter }: Props) {
  const theme = useTheme();
  const { colors } = theme;
  // `ink` is the text colour on a selected chip; it is split off because the rest is spread as the
  // style of the box.
  const { ink, ...selectedBox } = selectedLook(theme);
  const { montant, conversion } = saisie;
  // The chips are worked out in the active currency, so they would be wrong for foreign cash. A
  // refund or a paid bill has nothing above zero to round, and gets none. The amounts are also the
  // React keys of the chips, so they must differ from one another.
  const quick = onType && !conversion && montantRestant > 0 ? quickAmounts(montantRestant) : [];
  return (
    <>
      <Touchable
        disabled={!onType}
        onPress={onType}
        style={[styles.field, { backgroundColor: colors.surface, borderColor: colors.border }]}
      >
        <Text variant="total" numberOfLines={1} style={styles.amount}>
          {conversion
            ? CurrencyConversionService.formatAmount(montant, conversion.devise.code)
            : formatMontant(montant, { position: 'prefixe' })}
        </Text>
        {onType ? <Icon name="calculator-outline" color={colors.primary} /> : null}
      </Touchable>
      {quick.length > 0 ? (
        <View style={styles.quick}>
          {quick.map((amount) => (
            <Touchable
              key={amount}
              aria-pressed={amount === montant}
              onPress={() => onEnter(amount)}
              style={[
                styles.chip,
                amount === montant
                  ? selectedBox
                  : { backgroundColor: colors.surface, borderColor: colors.borderLight },
              ]}
            >
              <Text variant="amount" color={amount === montant ? ink : colors.text} numberOfLines={1}>
                {labelOf(amount)}
              </Text>
            </Touchable>
          ))}
        </View>
      ) : null}
    </>
  );
}

/**
 * Chips have the same border width whether selected or not, so that a selection doesn't shift the
 * row.
 */
const styles = StyleSheet.create({
  field: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: spacing.snug,
    minHeight: 60,
    paddingHorizontal: spacing.md,
    borderWidth: 1,
    borderRadius: corners.card,
  },
  amount: { flex: 1 },
  quick: { flexDirection: 'row', gap: spacing.sm },
  chip: {
    flex: 1,
    minHeight: 48,
    alignItems: 'center',
    justifyContent: 'center',
    borderWidth: 2,
    borderRadius: corners.control,
  },
});
