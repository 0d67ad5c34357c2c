/*
 * Draws the options of one ticket line beneath its article, each with its count, its label and its
 * amount for all units. TicketLineRow passes in the quantity, the sizes and whether the line is
 * given away.
 */
import { StyleSheet, View } from 'react-native';
import type { OptionChoisie } from '../../cart/ArticleVendu';
import { montantDeLOption } from '../../cart/lines/montantsDeLigne';
import { formatQuantite } from '../../data/formatQuantite';
import { formatMontant } from '../../data/money/formatMontant';
import { useTranslation } from '../../i18n/useTranslation';
import { Icon } from '../../ui/Icon';
import { Text } from '../../ui/Text';
import { useTheme } from '../../ui/theme/useTheme';
import type { rowStyles } from './rowStyles';

type Props = {
  options: readonly OptionChoisie[];
  /** Of the line. */
  quantity: number;
  /** The line is on the house, and its options with it. */
  isOffered: boolean;
  sizes: ReturnType<typeof rowStyles>;
};

/** The options of a line, counted and priced for all its units. */
export function OptionRows({ options, quantity, isOffered, sizes }: Props) {
  const { colors } = useTheme();
  const { t } = useTranslation();
  return options.map((option, place) => {
    // An option without a quantity of its own counts once per unit; one taken twice on a line of 3
    // reads 6x.
    const count = (option.quantite ?? 1) * quantity;
    // A negative price counts as unpriced too: the row shows no amount, and prixAffiche leaves the
    // reduction in the article's own amount.
    const isPriced = (option.prixUnitaire ?? 0) > 0;
    return (
      // biome-ignore lint/suspicious/noArrayIndexKey: the options of a line never change places
      <View key={place} style={[styles.option, place > 0 && sizes.indent]}>
        {place === 0 ? (
          <Icon name="return-down-forward" size={sizes.iconSize} color={colors.textSecondary} />
        ) : null}
        <Text numberOfLines={1} color={colors.textSecondary} style={[sizes.option, styles.label]}>
          {formatQuantite(count)}x {option.libelle}
        </Text>
        <Text color={colors.textSecondary} style={[sizes.option, !isPriced && styles.included]}>
          {!isPriced
            ? t('ticket.components.optionsModal.inclus')
            : isOffered
              ? 'OFFERT'
              : formatMontant(montantDeLOption(option, quantity))}
        </Text>
      </View>
    );
  });
}

/**
 * The gap is part of sizes.indent, which is icon plus gap: 14 + 5 = 19, or 12 + 5 = 17 on a small
 * tablet. They must change together.
 */
const styles = StyleSheet.create({
  option: { flexDirection: 'row', alignItems: 'center', gap: 5 },
  label: { flex: 1 },
  included: { fontStyle: 'italic' },
});
