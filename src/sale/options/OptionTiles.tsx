/*
 * Draws the options of one group as a wrapping grid of tiles. It keeps no state of its own: what
 * is chosen comes in through `selection`, and highlight, dimming and stepper are worked out from
 * it at each render. A tap or a step goes up through `onChange` as a function that turns the
 * latest selection into the next one, built with `toucherOption` or `changerQuantiteOption`. The
 * rules of the group thus stay in those functions, and the tiles only show their result.
 */
import { StyleSheet, View } from 'react-native';
import { formatMontant } from '../../data/money/formatMontant';
import type { SerializedGroupeOptions } from '../../data/preload/SerializedArticle';
import { useTranslation } from '../../i18n/useTranslation';
import { NumberStepper } from '../../ui/dialog_parts/NumberStepper';
import { Text } from '../../ui/Text';
import { Touchable } from '../../ui/Touchable';
import { corners } from '../../ui/theme/corners';
import { selectedLook } from '../../ui/theme/selectedLook';
import { spacing } from '../../ui/theme/spacing';
import { useTheme } from '../../ui/theme/useTheme';
import type { OptionSelection } from './groupesForces';
import { changerQuantiteOption, estOptionOfferte, toucherOption } from './optionSelection';
import { prixOptionEffectif } from './prixOptionEffectif';

/**
 * Every cell has half a gap as padding, so two neighbours stand one `spacing.snug` apart and the
 * cell widths can still add up to 100%. The margins of `tiles` take the outer half back.
 */
const HALF_GAP = spacing.snug / 2;

type Props = {
  groupe: SerializedGroupeOptions;
  selection: OptionSelection;
  /** How many stand beside each other: the same in all groups, so that the eye finds its way. */
  columns: number;
  /**
   * Takes an updater, not a finished selection: two quick taps before a redraw then build on each
   * other, where a value made from the `selection` prop would lose one.
   */
  onChange: (next: (selection: OptionSelection) => OptionSelection) => void;
};

export function OptionTiles({ groupe, selection, columns, onChange }: Props) {
  const theme = useTheme();
  const { colors } = theme;
  const { t } = useTranslation();
  const { ink, ...chosenFrame } = selectedLook(theme);
  // Only a maximum of exactly 1 is a plain on/off choice. A `choixMax` of 0 means no limit, so
  // such a group gets the stepper as well.
  const isCounted = groupe.choixMax !== 1;
  return (
    <View style={styles.tiles}>
      {(groupe.sousArticles ?? []).map((option) => {
        // A group that wasn't touched has no entry in the map, nor has an option that was taken
        // back; both read as 0.
        const quantity = selection.get(groupe.id)?.get(option.id) ?? 0;
        const isChosen = quantity > 0;
        // With a `choixMax` of 2 and mayo and ketchup chosen, curry is disabled while those two
        // can still be raised.
        const isOffered = estOptionOfferte(selection, groupe, option.id);
        const price = prixOptionEffectif(groupe, option);
        return (
          <View key={option.id} style={[styles.cell, { width: `${100 / columns}%` }]}>
            <View
              style={[
                styles.tile,
                isCounted && styles.counted,
                { backgroundColor: colors.surface, borderColor: colors.border },
                isChosen && chosenFrame,
                !isOffered && styles.disabled,
              ]}
            >
              <Touchable
                aria-pressed={isChosen}
                disabled={!isOffered}
                onPress={() => onChange((latest) => toucherOption(latest, groupe, option.id))}
                style={styles.option}
              >
                <Text
                  variant="row"
                  numberOfLines={2}
                  color={isChosen ? ink : colors.text}
                  style={[styles.name, isChosen && styles.chosenName]}
                >
                  {option.nom || option.libelle}
                </Text>
                {price > 0 ? (
                  <Text variant="hint" color={colors.textSecondary}>
                    {formatMontant(price)}
                  </Text>
                ) : null}
              </Touchable>
              {isChosen && isCounted ? (
                <View style={styles.stepper}>
                  <NumberStepper
                    surface="default"
                    value={quantity}
                    onValueChange={(next) =>
                      onChange((latest) => changerQuantiteOption(latest, groupe.id, option.id, next))
                    }
                    decrementAccessibilityLabel={t('common.decrease')}
                    incrementAccessibilityLabel={t('common.increase')}
                  />
                </View>
              ) : null}
            </View>
          </View>
        );
      })}
    </View>
  );
}

const styles = StyleSheet.create({
  tiles: {
    flexDirection: 'row',
    flexWrap: 'wrap',
    marginHorizontal: spacing.md - HALF_GAP,
    marginVertical: -HALF_GAP,
  },
  cell: { padding: HALF_GAP },
  tile: {
    flexGrow: 1,
    minHeight: 100,
    borderWidth: 2,
    borderRadius: corners.card,
  },
  /** Has room for the stepper: what is chosen must not push the others away from under the finger. */
  counted: { minHeight: 120 },
  option: {
    flex: 1,
    alignItems: 'center',
    justifyContent: 'center',
    gap: spacing.xs,
    padding: spacing.sm,
  },
  name: { textAlign: 'center' },
  chosenName: { fontWeight: '700' },
  stepper: { alignItems: 'center', paddingBottom: spacing.sm },
  disabled: { opacity: 0.5 },
});
