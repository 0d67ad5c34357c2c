/*
 * Draws one unit of an article as a card that can be pressed to return to it. In every state the
 * card shows name, base price and a badge; only the current unit also lists its groups, the chosen
 * options and the price with them. Everything is worked out from the selection and state passed
 * in, so the card follows each tap on the tiles without state of its own.
 */
import { StyleSheet, View } from 'react-native';
import { formatMontant } from '../../data/money/formatMontant';
import type { SerializedGroupeOptions } from '../../data/preload/SerializedArticle';
import { useTranslation } from '../../i18n/useTranslation';
import { LabelWithHint } from '../../ui/LabelWithHint';
import { Text } from '../../ui/Text';
import { Touchable } from '../../ui/Touchable';
import { corners } from '../../ui/theme/corners';
import { selectedLook } from '../../ui/theme/selectedLook';
import { spacing } from '../../ui/theme/spacing';
import { useTheme } from '../../ui/theme/useTheme';
import { choiceCounter } from './choiceCounter';
import type { OptionSelection } from './groupesForces';
import { estGroupeValide, estUniteValide } from './optionSelection';
import { prixOptionEffectif } from './prixOptionEffectif';
import { ValidityBadge } from './ValidityBadge';

type Props = {
  name: string;
  /**
   * The price without options; it stays in the heading while `price` moves with the choice.
   */
  basePrice: number;
  /** With the options. */
  price: number;
  groupes: readonly SerializedGroupeOptions[];
  selection: OptionSelection;
  /** A unit that waits can't be opened yet: each must be valid before the next. */
  state: 'done' | 'current' | 'waiting';
  /**
   * Reached only from a done or current card, as a waiting one is disabled.
   */
  onPress: () => void;
};

/** One unit of the article and, while it is configured, all that was chosen for it. */
export function UnitCard({ name, basePrice, price, groupes, selection, state, onPress }: Props) {
  const theme = useTheme();
  const { colors } = theme;
  const { t } = useTranslation();
  const isCurrent = state === 'current';
  // `ink` is a text colour and no part of the frame; it is taken out so that only frame styles
  // reach the card.
  const { ink: _, ...currentFrame } = selectedLook(theme);
  // A waiting unit gets the hourglass even when its selection would pass, for instance when all
  // groups are optional. This also holds for a finished unit after a return to an earlier one:
  // from unit 3 back to 1, unit 2 waits again.
  return (
    <Touchable
      disabled={state === 'waiting'}
      aria-current={isCurrent ? 'step' : undefined}
      onPress={onPress}
      style={[
        styles.card,
        { backgroundColor: colors.surface, borderColor: colors.borderLight },
        isCurrent && currentFrame,
      ]}
    >
      <View style={styles.row}>
        <LabelWithHint
          label={name}
          hint={`1x ${formatMontant(basePrice)}`}
          numberOfLines={1}
          style={styles.texts}
        />
        <ValidityBadge isValid={state !== 'waiting' && estUniteValide(selection, groupes)} />
      </View>
      {isCurrent ? (
        <>
          {groupes.map((groupe) => (
            <View key={groupe.id}>
              <View style={styles.row}>
                <ValidityBadge size={16} isValid={estGroupeValide(selection, groupe)} />
                <Text variant="hint" numberOfLines={1} style={[styles.texts, styles.group]}>
                  {groupe.libelle}
                </Text>
                <Text variant="hint" color={colors.textSecondary}>
                  {choiceCounter(selection, groupe)}
                </Text>
              </View>
              <ChosenOptions groupe={groupe} selection={selection} />
            </View>
          ))}
          <View style={[styles.row, styles.total, { borderColor: colors.border }]}>
            <Text variant="hint">{t('ticket.components.optionsModal.total')}</Text>
            <Text variant="amount">{formatMontant(price)}</Text>
          </View>
        </>
      ) : null}
    </Touchable>
  );
}

/**
 * Lists the options chosen in one group, or three dots while there are none.
 */
function ChosenOptions({
  groupe,
  selection,
}: {
  groupe: SerializedGroupeOptions;
  selection: OptionSelection;
}) {
  const { colors } = useTheme();
  const { t } = useTranslation();
  // The map keeps the order of the first choice, so raising a quantity doesn't move a row. An id
  // that the group no longer has is left out, as it is from the lines for the cart. `price` is for
  // one piece.
  const chosen = [...(selection.get(groupe.id) ?? [])].flatMap(([id, quantity]) => {
    const option = groupe.sousArticles.find((own) => own.id === id);
    return option ? [{ option, quantity, price: prixOptionEffectif(groupe, option) }] : [];
  });
  if (chosen.length === 0) {
    return (
      <Text variant="hint" color={colors.textSecondary} style={styles.options}>
        ...
      </Text>
    );
  }
  // "Inclus" depends on the price of one piece, be it the option's own or the one forced by the
  // group. Otherwise the row shows the whole amount: two mayo at 1.50 give 3.00.
  return chosen.map(({ option, quantity, price }) => (
    <View key={option.id} style={[styles.row, styles.options]}>
      <Text variant="hint" numberOfLines={1} style={styles.texts}>
        {`${quantity}x ${option.nom || option.libelle}`}
      </Text>
      <Text variant="hint" color={colors.textSecondary}>
        {price === 0 ? t('ticket.components.optionsModal.inclus') : formatMontant(price * quantity)}
      </Text>
    </View>
  ));
}

/**
 * `texts` takes the free width of a row, which pushes badge, counter or amount to its right end.
 */
const styles = StyleSheet.create({
  card: { gap: spacing.sm, padding: spacing.snug, borderWidth: 1, borderRadius: corners.card },
  row: { flexDirection: 'row', alignItems: 'center', gap: spacing.sm },
  texts: { flex: 1 },
  group: { fontWeight: '600' },
  options: { paddingLeft: spacing.lg },
  total: { justifyContent: 'space-between', paddingTop: spacing.sm, borderTopWidth: 1 },
});
