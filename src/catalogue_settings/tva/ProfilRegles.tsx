/*
 * Lists the rules of one tax profile and lets them be added, changed and deleted. The rules and
 * taxes come from remembered queries, so the list follows each write without state of its own. A
 * rule needs a stored profile: for a new one, missing is asked before the dialog opens, and
 * onFirst stores the profile when the dialog asks for its id. The only local state is which rule
 * is being edited.
 */
import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { ProfilTaxeService } from '../../data/taxes/ProfilTaxeService';
import { useRemembered } from '../../data/useRemembered';
import { useTranslation } from '../../i18n/useTranslation';
import { Button } from '../../ui/Button';
import { ModalSection } from '../../ui/dialog_parts/ModalSection';
import { IconButton } from '../../ui/IconButton';
import { useCatalogGuard } from '../../ui/settings/useCatalogGuard';
import { Text } from '../../ui/Text';
import { spacing } from '../../ui/theme/spacing';
import { useTheme } from '../../ui/theme/useTheme';
import { useToast } from '../../ui/toasts/useToast';
import { useChange } from '../../ui/useChange';
import { conditions, isCondition, RegleDialog } from './RegleDialog';
import { type ListedRegle, nameWithRate, taxLists } from './taxes';

/**
 * For a new profile the two callbacks belong together: onFirst has to be able to store it once
 * missing has answered null.
 */
type Props = {
  /** None before the profile is stored. */
  profilId: string | null;
  /** What its form lacks to be stored. */
  missing: () => string | null;
  /** Stores the new profile, with its first rule; answers with its id. */
  onFirst: () => string;
};

/** The rules of a tax profile. What is changed here is stored at once, whatever becomes of the profile's own form. */
export function ProfilRegles({ profilId, missing, onFirst }: Props) {
  const { colors } = useTheme();
  const { t } = useTranslation();
  const { guardWrite } = useCatalogGuard();
  const { showError, showSuccess } = useToast();
  const { change } = useChange();
  const taxes = useRemembered(taxLists.taxes);
  // The query holds the rules of all profiles, so those of this one are picked out here.
  const regles = useRemembered(taxLists.regles).filter((regle) => regle.profilId === profilId);
  // Null while the dialog is closed, 'new' for a rule to be made, else the rule being changed.
  const [edited, setEdited] = useState<ListedRegle | 'new' | null>(null);

  // A rule holds only the id of its tax. If no tax has that id, a text for an unknown one is shown
  // and the rule can still be edited or deleted.
  function taxeOf({ taxeId }: ListedRegle): string {
    const taxe = taxes.find(({ id }) => id === taxeId);
    return taxe ? nameWithRate(taxe) : t('settings.profilsTaxe.fields.unknownTax');
  }

  // Opens the dialog, or shows what the profile's form still lacks, so nobody fills in a rule that
  // has no profile to go to.
  function add(): void {
    // False for a stored profile, without asking missing at all. For a new one it is the message,
    // or null when the form is complete.
    const correction = profilId === null && missing();
    if (correction) showError(correction);
    else setEdited('new');
  }

  // Deletes at once, without a question. The button wraps the call in guardWrite, as this function
  // doesn't check for itself.
  const remove = (id: string) =>
    change(() => ProfilTaxeService.deleteRegle(id), {
      // The row disappears through the query, so only the message is left to do here.
      onDone: () => showSuccess(t('settings.profilsTaxe.success.ruleDeleted')),
      failure: t('settings.profilsTaxe.errors.ruleDeleteFailed'),
      log: 'Erreur lors de la suppression:',
    });

  // The dialog gets the profile as a function, so opening and cancelling it stores nothing;
  // onFirst runs only when the id is asked for. With two rules listed, ordre is 3. A condition
  // that isn't among the known ones is shown as it is stored.
  return (
    <View style={styles.section}>
      <View style={styles.heading}>
        <Text style={styles.title}>{t('settings.profilsTaxe.fields.taxRules')}</Text>
        <Button
          size="sm"
          variant="outline"
          icon="add"
          title={t('settings.profilsTaxe.fields.addRule')}
          onPress={() => guardWrite(add)}
        />
      </View>
      {regles.length > 0 ? (
        <ModalSection>
          {regles.map((regle) => (
            <View key={regle.id} style={styles.rule}>
              <View style={styles.texts}>
                <Text>{taxeOf(regle)}</Text>
                <Text variant="bodySmall" color={colors.textSecondary}>
                  {isCondition(regle.condition) ? t(conditions[regle.condition]) : regle.condition}
                </Text>
              </View>
              <IconButton
                icon="create-outline"
                label={t('settings.profilsTaxe.accessibility.editRule')}
                onPress={() => guardWrite(() => setEdited(regle))}
              />
              <IconButton
                icon="trash-outline"
                color={colors.error}
                label={t('settings.profilsTaxe.accessibility.deleteRule')}
                onPress={() => guardWrite(() => remove(regle.id))}
              />
            </View>
          ))}
        </ModalSection>
      ) : null}
      {edited ? (
        <RegleDialog
          regle={edited === 'new' ? null : edited}
          profil={() => profilId ?? onFirst()}
          ordre={regles.length + 1}
          onClose={() => setEdited(null)}
        />
      ) : null}
    </View>
  );
}

/**
 * The growing texts push the buttons to the right edge. The heading may wrap, so its button can
 * move below the title in a narrow dialog.
 */
const styles = StyleSheet.create({
  section: { gap: spacing.sm },
  heading: { flexDirection: 'row', flexWrap: 'wrap', alignItems: 'center', gap: spacing.sm },
  title: { flex: 1, fontWeight: '600' },
  rule: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: spacing.xs,
    paddingLeft: spacing.snug,
    paddingVertical: spacing.xs,
  },
  texts: { flex: 1 },
});
