/*
 * Shows the name of an option group, the rule for choosing from it and how far the selection has
 * come. The badge and the counter are worked out from the selection at each render, while the rule
 * depends on the group alone. Nothing is stored or changed here.
 */
import { StyleSheet, View } from 'react-native';
import type { SerializedGroupeOptions } from '../../data/preload/SerializedArticle';
import { useTranslation } from '../../i18n/useTranslation';
import { Text } from '../../ui/Text';
import { spacing } from '../../ui/theme/spacing';
import { useTheme } from '../../ui/theme/useTheme';
import { choiceCounter } from './choiceCounter';
import type { OptionSelection } from './groupesForces';
import { estGroupeValide } from './optionSelection';
import { ValidityBadge } from './ValidityBadge';

type Props = { groupe: SerializedGroupeOptions; selection: OptionSelection };

/** Says what the group asks for; it stays in sight while its options scroll. */
export function OptionGroupHeader({ groupe, selection }: Props) {
  const { colors } = useTheme();
  return (
    <View style={[styles.header, { backgroundColor: colors.background }]}>
      <ValidityBadge isValid={estGroupeValide(selection, groupe)} />
      <View style={styles.texts}>
        <Text role="heading" variant="title" numberOfLines={1}>
          {groupe.libelle}
        </Text>
        <Text variant="hint" color={colors.textSecondary}>
          {useRule(groupe)}
        </Text>
      </View>
      <Text variant="row" color={colors.textSecondary}>
        {choiceCounter(selection, groupe)}
      </Text>
    </View>
  );
}

/**
 * A hook, since it calls useTranslation, so it must run at each render of the header and not
 * behind a condition.
 */
function useRule({ choixMin: min, choixMax: max }: SerializedGroupeOptions): string {
  const { t } = useTranslation();
  // A bound of 0 means none. This test comes first because equal bounds would also pass the next
  // one: 2 and 2 read as exact, 1 and 3 as between, 1 and 0 as a minimum, 0 and 3 as a maximum, 0
  // and 0 as unlimited.
  if (min > 0 && min === max) return t('ticket.components.optionsModal.subtitleExact', { count: min });
  if (min > 0 && max > 0) return t('ticket.components.optionsModal.subtitleBetween', { min, max });
  if (min > 0) return t('ticket.components.optionsModal.subtitleMin', { count: min });
  if (max > 0) return t('ticket.components.optionsModal.subtitleMax', { count: max });
  return t('ticket.components.optionsModal.subtitleUnlimited');
}

/**
 * The flex on texts gives it the room between badge and counter, so a long name is cut instead of
 * pushing the counter out.
 */
const styles = StyleSheet.create({
  header: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: spacing.snug,
    paddingHorizontal: spacing.md,
    paddingVertical: spacing.snug,
  },
  texts: { flex: 1 },
});
