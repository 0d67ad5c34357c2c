/*
 * Edits one rule of a tax profile: a tax together with the kind of order for which it holds. The
 * rule is stored as soon as this dialog is saved, independently of the profile's own dialog. The
 * profile arrives as a function and not as an id, since a new profile may be stored only when its
 * first rule is. The table of conditions supplies the allowed values, their texts and the options
 * of the field.
 */
import { useState } from 'react';
import { overStored } from '../../data/overStored';
import { ProfilTaxeService } from '../../data/taxes/ProfilTaxeService';
import { useRemembered } from '../../data/useRemembered';
import { useTranslation } from '../../i18n/useTranslation';
import { Select } from '../../ui/Select';
import { RecordDialog } from '../../ui/settings/RecordDialog';
import { type ListedRegle, nameWithRate, taxLists } from './taxes';

/** For which orders a rule holds. */
export const conditions = {
  tous: 'settings.profilsTaxe.conditions.all',
  sur_place: 'settings.profilsTaxe.conditions.dineIn',
  emporte: 'settings.profilsTaxe.conditions.takeAway',
} as const;

/**
 * Follows the keys of the table, so a condition added there becomes part of the type and of the
 * options at once.
 */
type Condition = keyof typeof conditions;
export const isCondition = (text: string): text is Condition => text in conditions;

type Props = {
  /** None while a new one is being made. */
  regle: ListedRegle | null;
  /** The id of the profile that it is for. */
  profil: () => string;
  /** The place of a new one. */
  ordre: number;
  onClose: () => void;
};

/** Says which tax a profile applies to which orders. */
export function RegleDialog({ regle, profil, ordre, onClose }: Props) {
  const { t } = useTranslation();
  const taxes = useRemembered(taxLists.taxes);
  const [taxeId, setTaxeId] = useState(regle?.taxeId ?? '');
  // A condition that isn't in the table is shown as "tous", while the state keeps the text itself
  // until another option is chosen.
  const [condition, setCondition] = useState(regle?.condition ?? 'tous');

  function save(): string | null {
    // Must come before `profil()`: that call may store a new profile, and a refused rule would
    // otherwise leave it behind without any.
    if (!taxeId) return t('settings.profilsTaxe.errors.taxRequired');
    const profilId = profil();
    // The profile may have been deleted while this dialog was open, and a rule for it would then
    // belong to nothing.
    if (!ProfilTaxeService.getProfilById(profilId)) return t('settings.profilsTaxe.errors.profilNotFound');
    if (!regle) {
      ProfilTaxeService.addRegleToProfil(profilId, taxeId, condition, ordre);
      return null;
    }
    // The list holds active rules only, so `stored` is undefined for a rule that was deactivated
    // as well as for one that was deleted.
    const stored = taxLists.regles().find(({ id }) => id === regle.id);
    // Thrown and not returned, because a returned text asks the user for a correction, and nothing
    // typed here could bring the rule back.
    if (!ProfilTaxeService.updateRegle(regle.id, overStored({ taxeId, condition }, regle, stored)))
      throw new Error(`The rule ${regle.id} is gone`);
    return null;
  }

  return (
    <RecordDialog
      title={t(`settings.profilsTaxe.dialog.${regle ? 'editRuleTitle' : 'newRuleTitle'}`)}
      width={520}
      texts={{
        save: t(`settings.profilsTaxe.dialog.${regle ? 'edit' : 'add'}`),
        saved: t(`settings.profilsTaxe.success.${regle ? 'ruleEdited' : 'ruleAdded'}`),
        failed: t('settings.profilsTaxe.errors.ruleSaveFailed'),
      }}
      save={save}
      onClose={onClose}
    >
      <Select
        label={t('settings.profilsTaxe.fields.taxLabel')}
        placeholder={t(`settings.profilsTaxe.fields.${taxes.length > 0 ? 'taxPlaceholder' : 'noTax'}`)}
        options={taxes.map((taxe) => ({ value: taxe.id, label: nameWithRate(taxe) }))}
        value={taxeId}
        onChange={setTaxeId}
        disabled={taxes.length === 0}
      />
      <Select
        label={t('settings.profilsTaxe.fields.orderProfile')}
        options={(Object.keys(conditions) as Condition[]).map((value) => ({
          value,
          label: t(conditions[value]),
        }))}
        value={isCondition(condition) ? condition : 'tous'}
        onChange={setCondition}
      />
    </RecordDialog>
  );
}
