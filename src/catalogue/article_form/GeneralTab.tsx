/*
 * Shows the general fields of an article: name, family, kind of price with its amounts, and, away
 * from the sale screen, the type of article. It holds no state, as each input writes straight into
 * the dialog's form through change. The kind of price decides which amount fields are drawn: one
 * for "unique", two for "multiple" while takeaway is on, and none for the others. Amounts hidden
 * that way keep their text in the form, so going back to a kind brings its amounts back.
 */
import { StyleSheet, View } from 'react-native';
import { useTranslation } from '../../i18n/useTranslation';
import { Chip } from '../../ui/Chip';
import { hasKeyboard } from '../../ui/layers/hasKeyboard';
import { Text } from '../../ui/Text';
import { TextField } from '../../ui/TextField';
import { kanitHeroLabelStyle } from '../../ui/theme/kanitHeroLabelStyle';
import { spacing } from '../../ui/theme/spacing';
import { useTheme } from '../../ui/theme/useTheme';
import type { TabProps } from './ArticleModal';
import type { ArticleForm, PrixType } from './articleForm';
import { FamilleSelect } from './FamilleSelect';

/**
 * The form fields that hold an amount, each as the text that was typed.
 */
type AmountName = 'prix' | 'prixSurPlace' | 'prixEmporte';

type Props = TabProps & {
  /** Whoever opens a stored article mostly changes its price. */
  startsInPrice: boolean;
};

export function GeneralTab({ form, change, isCaisse, hasTakeaway, startsInPrice }: Props) {
  const { t } = useTranslation();
  const { colors } = useTheme();
  const { prixType } = form;
  // The order here is the order of the chips.
  const kinds: (readonly [PrixType, string])[] = [
    ['unique', t('ticket.components.articleModal.prixType.unique')],
    ['ouvert', t('ticket.components.articleModal.prixType.ouvert')],
    ['ouvert_negatif', t('ticket.components.articleModal.prixType.ouvertNegatif')],
    ['gratuit', t('ticket.components.articleModal.prixType.gratuit')],
  ];
  // With takeaway off, a form that is still "multiple" matches no choice: no chip is marked and no
  // amount field is drawn until another kind is chosen.
  if (hasTakeaway) kinds.push(['multiple', t('ticket.components.articleModal.prixType.multiple')]);
  // The props that all amount fields share. Of the two fields shown for "multiple", only
  // prixSurPlace may take the focus, since both are mounted together. A new article gets no focus
  // here, and neither does a device for which hasKeyboard() is false.
  const amount = (name: AmountName) => ({
    inputMode: 'decimal' as const,
    selectTextOnFocus: true,
    autoFocus: startsInPrice && name !== 'prixEmporte' && hasKeyboard(),
    value: form[name],
    // Passed on as typed, without parsing, so that half-finished input such as "4." isn't
    // rewritten under the user's fingers. The dialog checks the form on saving.
    onChangeText: (typed: string) => change({ [name]: typed } satisfies Partial<ArticleForm>),
  });
  return (
    <>
      <TextField
        label={t('ticket.components.articleModal.labelLibelle')}
        placeholder={t('ticket.components.articleModal.placeholderLibelle')}
        spellCheck={false}
        value={form.libelle}
        onChangeText={(libelle) => change({ libelle })}
      />
      <FamilleSelect familleId={form.familleId} onChange={(familleId) => change({ familleId })} />
      <Choices
        label={t('ticket.components.articleModal.labelPrix')}
        value={prixType}
        choices={kinds}
        onChange={(kind) => change({ prixType: kind })}
      />
      {prixType === 'unique' ? (
        <TextField
          {...amount('prix')}
          aria-label={t('ticket.components.articleModal.labelPrix')}
          placeholder={t('ticket.components.articleModal.placeholderPrix')}
          hint={t('ticket.components.articleModal.helperPrixGratuit')}
        />
      ) : null}
      {prixType === 'multiple' && hasTakeaway ? (
        <View style={styles.prices}>
          <TextField
            {...amount('prixSurPlace')}
            style={styles.amount}
            label={t('ticket.components.articleModal.labelPrixSurPlace')}
            placeholder={t('ticket.components.articleModal.placeholderPrix')}
          />
          <TextField
            {...amount('prixEmporte')}
            style={styles.amount}
            label={t('ticket.components.articleModal.labelPrixEmporter')}
            placeholder={t('ticket.components.articleModal.placeholderPrixEmporter')}
          />
          <Text variant="hint" color={colors.textSecondary} style={styles.hint}>
            {t('ticket.components.articleModal.helperPrixMultiple')}
          </Text>
        </View>
      ) : null}
      {isCaisse ? null : (
        <Choices
          label={t('ticket.components.articleModal.labelTypeArticle')}
          value={form.typeArticle}
          choices={[
            ['normal', t('ticket.components.articleModal.typeArticle.normal')],
            ['sous_article', t('ticket.components.articleModal.typeArticle.sousArticle')],
          ]}
          onChange={(typeArticle) =>
            change({ typeArticle, ...(typeArticle === 'normal' && { articleParentId: null }) })
          }
        />
      )}
    </>
  );
}

type ChoicesProps<V extends string> = {
  /**
   * Shown above the chips, and also the accessible name of the group.
   */
  label: string;
  /** May be none of the choices: then none is marked. */
  value: string;
  /**
   * Pairs of value and text. The value doubles as the React key, so it must be unique within the
   * list.
   */
  choices: readonly (readonly [value: V, label: string])[];
  /**
   * Gets the value of the pressed chip, even if it was already selected; the mark moves only when
   * the caller hands the new value back.
   */
  onChange: (value: V) => void;
};

/** A few choices in sight beside each other. */
function Choices<V extends string>({ label, value, choices, onChange }: ChoicesProps<V>) {
  return (
    <View role="group" aria-label={label} style={styles.field}>
      <Text variant="bodySmall" style={kanitHeroLabelStyle}>
        {label}
      </Text>
      <View style={styles.choices}>
        {choices.map(([choice, text]) => (
          <Chip key={choice} label={text} selected={choice === value} onPress={() => onChange(choice)} />
        ))}
      </View>
    </View>
  );
}

const styles = StyleSheet.create({
  prices: { flexDirection: 'row', flexWrap: 'wrap', gap: spacing.snug },
  amount: { flexGrow: 1, flexBasis: 200 },
  hint: { flexBasis: '100%', flexShrink: 1 },
  field: { gap: spacing.sm },
  choices: { flexDirection: 'row', flexWrap: 'wrap', gap: spacing.sm },
});
