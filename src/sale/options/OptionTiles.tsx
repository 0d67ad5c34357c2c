import { StyleSheet, View } from 'react-native';
import { formatMontant } from '../../data/money/formatMontant';
import type { SerializedGroupeOptions } from '../../data/preload/SerializedArticle';
import { NumberStepper } from '../../ui/dialog_parts/NumberStepper';
import { Text } from '../../ui/Text';
import { Touchable } from '../../ui/Touchable';
import { corners } from '../../ui/theme/corners';
import { selectedLook } from '../../ui/theme/selectedLook';
import { spacing } from '../../ui/theme/spacing';
import { useTheme } from '../../ui/theme/useTheme';
import type { Selection } from './groupesForces';
import { changerQuantiteOption, estOptionOfferte, toucherOption } from './optionSelection';
import { prixOptionEffectif } from './prixOptionEffectif';

type Props = {
  groupe: SerializedGroupeOptions;
  selection: Selection;
  onChange: (next: (selection: Selection) => Selection) => void;
};

export function OptionTiles({ groupe, selection, onChange }: Props) {
  const theme = useTheme();
  const { colors } = theme;
  const { ink, ...chosenFrame } = selectedLook(theme);
  return (
    <View style={styles.tiles}>
      {(groupe.sousArticles ?? []).map((option) => {
        const quantity = selection.get(groupe.id)?.get(option.id) ?? 0;
        const isChosen = quantity > 0;
        const isOffered = estOptionOfferte(selection, groupe, option.id);
        const price = prixOptionEffectif(groupe, option);
        return (
          <View
            key={option.id}
            style={[
              styles.tile,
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
            {isChosen && groupe.choixMax !== 1 ? (
              <View style={styles.stepper}>
                <NumberStepper
                  surface="default"
                  value={quantity}
                  onValueChange={(next) =>
                    onChange((latest) => changerQuantiteOption(latest, groupe.id, option.id, next))
                  }
                />
              </View>
            ) : null}
          </View>
        );
      })}
    </View>
  );
}

const styles = StyleSheet.create({
  tiles: { flexDirection: 'row', flexWrap: 'wrap', gap: spacing.snug, paddingHorizontal: spacing.md },
  tile: {
    flexGrow: 1,
    flexBasis: 150,
    maxWidth: 260,
    minHeight: 100,
    borderWidth: 2,
    borderRadius: corners.card,
  },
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
