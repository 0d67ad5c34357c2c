/*
 * Shows what happens to money given above what remains, and draws nothing when there is none. For
 * a mode that is neither a card nor foreign cash the operator picks between change and tip, and
 * the choice goes up through `onChoose`. For the other two the outcome is fixed, so a plain line
 * tells it: a tip on a card, change for foreign cash.
 */
import { StyleSheet, View } from 'react-native';
import { formatMontant } from '../../../data/money/formatMontant';
import { useTranslation } from '../../../i18n/useTranslation';
import { Icon } from '../../../ui/Icon';
import { Text } from '../../../ui/Text';
import { Touchable } from '../../../ui/Touchable';
import { corners } from '../../../ui/theme/corners';
import { spacing } from '../../../ui/theme/spacing';
import { tint } from '../../../ui/theme/tint';
import { useTheme } from '../../../ui/theme/useTheme';
import { CurrencyConversionService } from '../../currency/CurrencyConversionService';
import type { Saisie } from '../lireSaisie';

/**
 * `enPourboire` is the caller's state; this component shows it and asks for another value, but
 * doesn't remember it.
 */
type Props = { saisie: Saisie; enPourboire: boolean; onChoose: (enPourboire: boolean) => void };

/** What becomes of the amount that is too much. */
export function Excess({ saisie: { carte, conversion, excedent }, enPourboire, onChoose }: Props) {
  const { colors } = useTheme();
  const { t } = useTranslation();
  // Stands after the hooks, so that their order holds when the excess comes and goes.
  if (excedent <= 0) return null;

  // With 20 left and 25 given in cash, both buttons show 5.00 and differ in what becomes of it.
  if (!carte && !conversion) {
    // Builds one of the two buttons. `isTip` is both the value reported on a press and the one
    // compared with `enPourboire`, so exactly one button looks chosen.
    const choice = (isTip: boolean, icon: string, label: string, tone: string) => {
      const isChosen = enPourboire === isTip;
      return (
        <Touchable
          aria-pressed={isChosen}
          onPress={() => onChoose(isTip)}
          style={[
            styles.choice,
            isChosen
              ? { backgroundColor: tint(tone), borderColor: tone }
              : { backgroundColor: colors.surface, borderColor: colors.borderLight },
          ]}
        >
          <Icon name={icon} size={20} color={isChosen ? tone : colors.textSecondary} />
          <View>
            <Text variant="hint" color={isChosen ? tone : colors.textSecondary}>
              {label}
            </Text>
            <Text variant="amount" color={isChosen ? tone : colors.text}>
              {excedent.toFixed(2)}
            </Text>
          </View>
        </Touchable>
      );
    };
    return (
      <View style={styles.choices}>
        {choice(false, 'arrow-undo', t('modals.encaissement.buttons.change'), colors.success)}
        {choice(true, 'heart', t('modals.encaissement.buttons.tip'), colors.error)}
      </View>
    );
  }

  // Undefined for a card, since `lireSaisie` never sets `carte` and `conversion` together. The
  // second line with the foreign amount is then left out.
  const code = conversion?.devise.code;
  // Same colours as the buttons above: the tip in the error colour with a heart, the change in the
  // success colour with an arrow.
  const tone = carte ? colors.error : colors.success;
  return (
    <View style={[styles.line, { backgroundColor: tint(tone) }]}>
      <Icon name={carte ? 'heart' : 'arrow-undo'} size={20} color={tone} />
      <Text style={styles.label}>
        {t(`modals.encaissement.labels.${carte ? 'tpeTip' : 'changeToReturn'}`)}
      </Text>
      <View style={styles.amounts}>
        <Text variant="amount" color={tone}>
          {formatMontant(excedent, { position: 'prefixe' })}
        </Text>
        {code ? (
          <Text variant="hint" color={colors.textSecondary}>
            {`= ${CurrencyConversionService.formatAmount(
              CurrencyConversionService.convertDepuisBase(excedent, code),
              code,
            )}`}
          </Text>
        ) : null}
      </View>
    </View>
  );
}

/**
 * The choices have `flex: 1` to share the row equally, and a border in both states so that
 * choosing one moves nothing.
 */
const styles = StyleSheet.create({
  choices: { flexDirection: 'row', gap: spacing.sm },
  choice: {
    flex: 1,
    flexDirection: 'row',
    alignItems: 'center',
    gap: spacing.snug,
    minHeight: 60,
    paddingHorizontal: spacing.snug,
    borderWidth: 2,
    borderRadius: corners.card,
  },
  line: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: spacing.snug,
    minHeight: 56,
    paddingHorizontal: spacing.snug,
    borderRadius: corners.card,
  },
  label: { flex: 1 },
  amounts: { alignItems: 'flex-end' },
});
