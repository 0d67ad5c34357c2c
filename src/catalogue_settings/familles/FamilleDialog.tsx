/*
 * Edits one family of articles in a dialog, or makes a new one when its id is null. The fields
 * write into a local copy, and nothing is stored before RecordDialog calls save. Saving sets the
 * copy against the family as opened and as it is stored by then, and passes the result to
 * saveFamille. Deleting is offered for a stored family alone, with a question that tells how many
 * articles use it.
 */
import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { overStored } from '../../data/overStored';
import { useRemembered } from '../../data/useRemembered';
import { useTranslation } from '../../i18n/useTranslation';
import { CheckTile } from '../../ui/CheckTile';
import { RecordDialog } from '../../ui/settings/RecordDialog';
import { Text } from '../../ui/Text';
import { TextField } from '../../ui/TextField';
import { spacing } from '../../ui/theme/spacing';
import { useTheme } from '../../ui/theme/useTheme';
import { taxLists } from '../tva/taxes';
import { countArticlesOf, deleteFamille, type FamilleForm, familleLists, saveFamille } from './familles';
import { ProfilTaxeSelect } from './ProfilTaxeSelect';

type Props = {
  /** The family as it was when it was opened. */
  famille: FamilleForm;
  onClose: () => void;
};

export function FamilleDialog({ famille, onClose }: Props) {
  const { colors } = useTheme();
  const { t } = useTranslation();
  const stations = useRemembered(familleLists.stations);
  const profils = useRemembered(taxLists.profils);
  // Takes the family as its first value only; when the prop changes later, what was typed stays.
  // The untouched famille is still needed in save for comparison.
  const [form, setForm] = useState(famille);
  // Merges into the current state rather than the form of this drawing, so two changes in a row to
  // different fields both hold.
  const change = (changes: Partial<FamilleForm>) => setForm((current) => ({ ...current, ...changes }));
  const { id } = famille;

  // Works on ids. A station just ticked goes to the end: from [a, b], toggling a gives [b], and
  // toggling it again gives [b, a]. Ids that the form has no tile for pass through the filter
  // untouched.
  function toggle(station: string): void {
    const { centresProduction } = form;
    const others = centresProduction.filter((chosen) => chosen !== station);
    change({ centresProduction: centresProduction.includes(station) ? others : [...others, station] });
  }

  // Answers with the message to show, or null once stored. A failing write is not caught here and
  // rejects the promise.
  async function save(): Promise<string | null> {
    // Trimmed for the check alone: two blanks are refused, while 'Fruits ' is stored with its
    // blank at the end.
    if (!form.libelle.trim()) return t('settings.familles.errors.libelleRequired');
    // Looked up at the moment of saving, as the family may have changed since the dialog opened.
    // It is undefined for a new family, whose null id matches none in the list.
    const stored = familleLists.familles().find((listed) => listed.id === id);
    await saveFamille(overStored(form, famille, stored));
    return null;
  }

  // Names the family as it was opened, not as it is being typed. With no article the question
  // stands alone; with one or more, a blank line and the count follow.
  function questionOf(deleted: string): string {
    const count = countArticlesOf(deleted);
    const question = t('settings.familles.delete.message', { name: famille.libelle });
    return count > 0 ? `${question}\n\n${t('settings.familles.delete.used', { count })}` : question;
  }

  return (
    <RecordDialog
      title={t(id ? 'settings.familles.dialog.edit' : 'settings.familles.dialog.new')}
      texts={{
        saved: t('settings.familles.success.saved'),
        failed: t('settings.familles.errors.saveFailed'),
      }}
      save={save}
      deletion={
        id
          ? {
              label: t('settings.familles.accessibility.delete'),
              question: {
                title: t('settings.familles.delete.title'),
                message: questionOf(id),
                confirmText: t('settings.familles.delete.confirm'),
              },
              // Its articles are not deleted with it; deleteFamille removes just the family
              // record.
              run: () => deleteFamille(id),
              deleted: t('settings.familles.success.deleted'),
              failed: t('settings.familles.errors.deleteFailed'),
            }
          : undefined
      }
      onClose={onClose}
    >
      <TextField
        label={t('settings.familles.dialog.form.libelle')}
        placeholder={t('settings.familles.dialog.form.libellePlaceholder')}
        value={form.libelle}
        onChangeText={(libelle) => change({ libelle })}
        spellCheck={false}
      />
      <ProfilTaxeSelect
        profilsTaxe={profils}
        profilTaxeId={form.profilTaxeId}
        onProfilTaxeIdChange={(profilTaxeId) => change({ profilTaxeId })}
      />
      {stations.length > 0 ? (
        <View
          role="group"
          aria-label={t('settings.familles.dialog.form.centresProduction')}
          style={styles.stations}
        >
          <Text style={styles.heading}>{t('settings.familles.dialog.form.centresProduction')}</Text>
          <Text variant="bodySmall" color={colors.textSecondary}>
            {t('settings.familles.dialog.form.centresDescription')}
          </Text>
          <View style={styles.tiles}>
            {stations.map((station) => (
              <CheckTile
                key={station.id}
                title={station.libelle}
                isSelected={form.centresProduction.includes(station.id)}
                onPress={() => toggle(station.id)}
                style={styles.tile}
              />
            ))}
          </View>
        </View>
      ) : null}
    </RecordDialog>
  );
}

/**
 * Tiles start from a width of 150 and grow to fill their row, wrapping when the next one doesn't
 * fit.
 */
const styles = StyleSheet.create({
  stations: { gap: spacing.sm },
  heading: { fontWeight: '600' },
  tiles: { flexDirection: 'row', flexWrap: 'wrap', gap: spacing.sm },
  tile: { flexGrow: 1, flexBasis: 150 },
});
