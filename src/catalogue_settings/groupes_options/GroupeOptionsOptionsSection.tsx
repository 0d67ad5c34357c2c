/*
 * Lists a group's options with their prices and passes each press on to the caller. It holds no
 * state and writes nothing: the options and the two price fields come in as props, and the
 * callbacks decide what a press leads to. As the price fields come from the form being edited, the
 * list follows a forced price while it is typed.
 */
import { ScrollView, StyleSheet, View } from 'react-native';
import { formatMontant } from '../../data/money/formatMontant';
import { readAmount } from '../../data/money/readAmount';
import { labelled } from '../../i18n/labelled';
import { useTranslation } from '../../i18n/useTranslation';
import { Button } from '../../ui/Button';
import { IconButton } from '../../ui/IconButton';
import { LabelWithHint } from '../../ui/LabelWithHint';
import { Text } from '../../ui/Text';
import { corners } from '../../ui/theme/corners';
import { spacing } from '../../ui/theme/spacing';
import { useTheme } from '../../ui/theme/useTheme';
import type { GroupeForm } from './groupeForm';
import type { Option } from './options';

/**
 * The price fields are those of the form, so prixForce is still text here.
 */
type Props = Pick<GroupeForm, 'forcerPrix' | 'prixForce'> & {
  /**
   * Inactive options are among them and are drawn as such.
   */
  sousArticles: readonly Option[];
  /**
   * Gets the whole option, so the caller can take its id or its name.
   */
  onEditSousArticle: (option: Option) => void;
  onDeleteSousArticle: (option: Option) => void;
  onCreateSousArticle: () => void;
  onAddExistingArticle: () => void;
};

/** The options of the group, at the price that guests will pay. */
export function GroupeOptionsOptionsSection({ forcerPrix, prixForce, sousArticles, ...actions }: Props) {
  const { t } = useTranslation();
  const { colors } = useTheme();
  // Null means that no price is forced and each option shows its own. With '2,50' typed, an option
  // at 3 is listed at 2.5. Text that can't be read gives NaN, which becomes 0. Below, the price is
  // chosen with ?? because a forced 0 has to win over the option's own price, which || would bring
  // back.
  const forced = forcerPrix ? readAmount(prixForce) || 0 : null;
  return (
    <View style={styles.section}>
      <Text role="heading" variant="title">
        {t('ticket.components.groupeOptionsSection.optionsTitle')}
      </Text>
      <View style={[styles.frame, { borderColor: colors.border }]}>
        <ScrollView>
          {sousArticles.length === 0 ? (
            <Text color={colors.textSecondary} style={styles.none}>
              {t('ticket.components.groupeOptionsSection.noOptions')}
            </Text>
          ) : null}
          {sousArticles.map((option) => (
            <View key={option.id} style={styles.row}>
              <LabelWithHint
                style={styles.label}
                label={option.libelle}
                isInactive={!option.actif}
                hint={formatMontant(forced ?? option.prix, { position: 'prefixe' })}
              />
              <IconButton
                icon="pencil"
                label={labelled(t('ticket.components.groupeOptionsSection.editOption'), option.libelle)}
                onPress={() => actions.onEditSousArticle(option)}
              />
              <IconButton
                icon="trash-outline"
                color={colors.error}
                label={labelled(t('ticket.components.groupeOptionsSection.deleteOption'), option.libelle)}
                onPress={() => actions.onDeleteSousArticle(option)}
              />
            </View>
          ))}
        </ScrollView>
      </View>
      <Button
        variant="surface"
        icon="add"
        title={t('ticket.components.groupeOptionsSection.nouvelleOption')}
        onPress={actions.onCreateSousArticle}
      />
      <Button
        variant="surface"
        icon="list"
        title={t('ticket.components.groupeOptionsSection.ajouterExistant')}
        onPress={actions.onAddExistingArticle}
      />
    </View>
  );
}

/**
 * Rows are at least 56 high, so four fit into the 260 of the frame and a fifth makes it scroll.
 * The hidden overflow clips the rows to the rounded corners. The border colour is added while
 * drawing, as it depends on the theme.
 */
const styles = StyleSheet.create({
  section: { gap: spacing.snug },
  frame: { maxHeight: 260, borderWidth: 1, borderRadius: corners.card, overflow: 'hidden' },
  none: { padding: spacing.md },
  row: { flexDirection: 'row', alignItems: 'center', minHeight: 56, paddingLeft: spacing.snug },
  label: { flex: 1 },
});
