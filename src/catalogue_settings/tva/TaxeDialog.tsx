/*
 * Creates or edits one tax rate. The form keeps the rate as text while it is typed and turns it
 * into a number only on saving, after the label has been checked. A new tax gets a code derived
 * from its label and the given place; an edit leaves both alone and merges the form with what is
 * stored at that moment. A tax that was deleted meanwhile makes the save throw, so it isn't
 * reported as saved.
 */
import { useState } from 'react';
import { readAmount } from '../../data/money/readAmount';
import { overStored } from '../../data/overStored';
import { TaxeService } from '../../data/taxes/TaxeService';
import { useTranslation } from '../../i18n/useTranslation';
import { SwitchRow } from '../../ui/SwitchRow';
import { RecordDialog } from '../../ui/settings/RecordDialog';
import { TextField } from '../../ui/TextField';
import { type ListedTaxe, taxLists } from './taxes';

type Props = {
  /** None while a new one is being made. */
  taxe: ListedTaxe | null;
  /** The place of a new one. */
  ordre: number;
  onClose: () => void;
};

/**
 * `taux` is a string here, unlike in the stored tax, so that half-typed input such as "0," can
 * stay in the field.
 */
const NEW = { libelle: '', taux: '', description: '', inclureDansPrix: true, actif: true };

export function TaxeDialog({ taxe, ordre, onClose }: Props) {
  const { t } = useTranslation();
  // Runs once, when the dialog is mounted. The `id` is taken out so that it isn't among the fields
  // written back, and a rate of 2.6 becomes the text "2.6".
  const [form, setForm] = useState(() => {
    if (!taxe) return NEW;
    const { id, ...fields } = taxe;
    return { ...fields, taux: String(taxe.taux) };
  });
  const change = (changes: Partial<typeof NEW>) => setForm((current) => ({ ...current, ...changes }));

  function save(): string | null {
    if (!form.libelle.trim()) return t('settings.taxesSettings.errors.libelleRequired');
    // Accepts a decimal comma: "0,5" gives 0.5. An empty field or "abc" gives NaN, which has to be
    // stopped before it reaches the store.
    const taux = readAmount(form.taux);
    if (Number.isNaN(taux)) return t('settings.taxesSettings.errors.invalidRate');
    // The number takes the place of the typed text; the other fields go on as they are.
    const fields = { ...form, taux };
    if (!taxe) {
      // Everything but A to Z and digits becomes an underscore, accented capitals included:
      // "Écotaxe 1" turns into "ÉCOTAXE 1" and then "_COTAXE_1". This happens only on creation, so
      // renaming a tax later doesn't change the code by which it is looked up.
      const code = form.libelle.toUpperCase().replace(/[^A-Z0-9]/g, '_');
      TaxeService.createTaxe({ ...fields, code, ordre });
      return null;
    }
    // The current record, to be compared with `taxe`, which is the copy from when the dialog was
    // opened. It is undefined if the tax has been deleted since.
    const stored = taxLists.taxes().find(({ id }) => id === taxe.id);
    // `ordre` isn't passed here, so an edited tax keeps its place in the list, whereas an edited
    // profile moves to the end.
    if (!TaxeService.updateTaxe(taxe.id, overStored(fields, taxe, stored)))
      throw new Error(`The tax ${taxe.id} is gone`);
    return null;
  }

  return (
    <RecordDialog
      title={t(`settings.taxesSettings.dialog.${taxe ? 'editTitle' : 'newTitle'}`)}
      width={560}
      texts={{
        save: t('settings.taxesSettings.dialog.save'),
        saved: t('settings.taxesSettings.success.saved'),
        failed: t('settings.taxesSettings.errors.saveFailed'),
      }}
      save={save}
      onClose={onClose}
    >
      <TextField
        label={t('settings.taxesSettings.fields.libelle')}
        placeholder={t('settings.taxesSettings.fields.libellePlaceholder')}
        value={form.libelle}
        onChangeText={(libelle) => change({ libelle })}
        spellCheck={false}
      />
      <TextField
        label={`${t('settings.taxesSettings.fields.rate')} (%) *`}
        placeholder={t('settings.taxesSettings.fields.ratePlaceholder')}
        inputMode="decimal"
        value={form.taux}
        onChangeText={(taux) => change({ taux })}
      />
      <TextField
        label={t('settings.taxesSettings.fields.descriptionLabel')}
        placeholder={t('settings.taxesSettings.fields.descriptionPlaceholder')}
        multiline
        numberOfLines={3}
        value={form.description}
        onChangeText={(description) => change({ description })}
        spellCheck={false}
      />
      <SwitchRow
        label={t('settings.taxesSettings.fields.includeTax')}
        description={t('settings.taxesSettings.fields.includeTaxDescription')}
        value={form.inclureDansPrix}
        onValueChange={(inclureDansPrix) => change({ inclureDansPrix })}
      />
      <SwitchRow
        label={t('settings.taxesSettings.fields.activateLabel')}
        value={form.actif}
        onValueChange={(actif) => change({ actif })}
      />
    </RecordDialog>
  );
}
