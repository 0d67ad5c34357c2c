/*
 * Makes, changes and deletes one discount in a dialog. The form keeps the value as text while it
 * is typed, and each render reads a number from it to decide whether saving is allowed. Saving
 * puts that number in place of the text, passes it through overStored with the record as it is
 * now, and ends in saveRemise, which creates or updates within one write transaction. Both
 * changing and deleting look the record up again by its id, because the dialog holds just a copy
 * from paymentLists.
 */
import { useState } from 'react';
import { getDeviseActive } from '../../data/money/getDeviseActive';
import { readAmount } from '../../data/money/readAmount';
import { overStored } from '../../data/overStored';
import { RealmService } from '../../data/RealmService';
import { useTranslation } from '../../i18n/useTranslation';
import { Select } from '../../ui/Select';
import { SwitchRow } from '../../ui/SwitchRow';
import { RecordDialog } from '../../ui/settings/RecordDialog';
import { TextField } from '../../ui/TextField';
import { decimalText } from './decimalText';
import { type ListedRemise, paymentLists } from './paymentLists';

type Props = {
  /** None while a new one is being made. */
  remise: ListedRemise | null;
  /** The place of a new one. */
  ordre: number;
  onClose: () => void;
};

/**
 * The value starts as empty text and not as 0, which keeps saving blocked until something is
 * typed. Partial<typeof NEW> also types what the fields may change.
 */
const NEW = { libelle: '', type: 'pourcentage', valeur: '', actif: true };

/**
 * Without an id a record is created, else the existing one is changed. ordre is used for a new one
 * only, so editing leaves a discount at its place in the list.
 */
function saveRemise(id: string | undefined, fields: Omit<ListedRemise, 'id'>, ordre: number): void {
  const realm = RealmService.getRealm();
  const dateModification = new Date();
  realm.write(() => {
    if (id === undefined) {
      // One moment serves for both dates, so a new record has equal ones.
      const dateCreation = dateModification;
      realm.create('Remise', {
        ...fields,
        id: RealmService.generateUUID(),
        ordre,
        dateCreation,
        dateModification,
      });
    } else Object.assign(findRemise(id), fields, { dateModification });
  });
}

/**
 * Throws instead of returning nothing, so that saving or deleting a discount that has meanwhile
 * gone fails and isn't taken for done.
 */
function findRemise(id: string) {
  const remise = RealmService.getRealm().find('Remise', id);
  if (!remise) throw new Error(`The discount ${id} is gone`);
  return remise;
}

export function RemiseDialog({ remise, ordre, onClose }: Props) {
  const { t } = useTranslation();
  // Runs for the first render only; later changes of the remise prop don't reach the form. The id
  // is taken out, so that what is saved later holds just the fields that may be written over a
  // record.
  const [form, setForm] = useState(() => {
    if (!remise) return NEW;
    const { id, ...fields } = remise;
    return { ...fields, valeur: String(remise.valeur) };
  });
  // Merges into the current state and not into that of the last render, so two changes in a row
  // don't undo each other.
  const change = (changes: Partial<typeof NEW>) => setForm((current) => ({ ...current, ...changes }));
  // The check below is written !(valeur > 0), which also holds for NaN; valeur <= 0 would let a
  // number that can't be read pass.
  const valeur = readAmount(form.valeur);
  const isPercentage = form.type === 'pourcentage';
  // The limit concerns percentages: 100 passes and 100.01 doesn't, while a fixed amount of 250 is
  // fine. Changing the type judges the same text anew.
  const isTooMuch = isPercentage && valeur > 100;
  const { symbole } = getDeviseActive();

  return (
    <RecordDialog
      title={t(`settings.remises.dialog.${remise ? 'editTitle' : 'newTitle'}`)}
      width={560}
      texts={{
        saved: t('settings.remises.success.saved'),
        failed: t('settings.remises.errors.saveFailed'),
      }}
      isIncomplete={!form.libelle.trim() || !(valeur > 0) || isTooMuch}
      save={() => {
        const fields = { ...form, valeur };
        // Read at the moment of saving, as the record may have changed since the dialog opened.
        // For a new discount the id is undefined and nothing is found.
        const stored = paymentLists.remises().find(({ id }) => id === remise?.id);
        // Gets the form's fields, those the dialog opened with and those stored now. type and
        // valeur are named together because one has no meaning without the other: 10 is a tenth or
        // an amount of money.
        saveRemise(remise?.id, overStored(fields, remise ?? fields, stored, ['type', 'valeur']), ordre);
        return null;
      }}
      onClose={onClose}
      deletion={
        remise
          ? {
              label: t('settings.remises.delete.title'),
              question: {
                title: t('settings.remises.delete.title'),
                message: t('settings.remises.delete.message', remise),
                icon: 'trash-outline',
                confirmText: t('settings.remises.delete.confirmText'),
              },
              run: () => {
                const realm = RealmService.getRealm();
                // The lookup needs the live record, as the realm can't delete the copy in remise.
                realm.write(() => realm.delete(findRemise(remise.id)));
              },
              deleted: t('settings.remises.success.deleted'),
              failed: t('settings.remises.errors.deleteFailed'),
            }
          : undefined
      }
    >
      <TextField
        label={t('settings.remises.fields.label')}
        placeholder={t('settings.remises.fields.labelPlaceholder')}
        spellCheck={false}
        value={form.libelle}
        onChangeText={(libelle) => change({ libelle })}
      />
      <Select
        label={t('settings.remises.fields.typeLabel')}
        placeholder={form.type}
        options={[
          { value: 'pourcentage', label: t('settings.remises.types.percentage') },
          { value: 'montant', label: t('settings.remises.types.fixed', { devise: symbole }) },
        ]}
        value={form.type}
        onChange={(type) => change({ type })}
      />
      <TextField
        label={`${t('settings.remises.fields.value')} (${isPercentage ? '%' : symbole})`}
        placeholder={isPercentage ? '10' : '5.00'}
        inputMode="decimal"
        selectTextOnFocus
        value={form.valeur}
        onChangeText={(typed) => change({ valeur: decimalText(typed) })}
        error={isTooMuch ? t('settings.remises.errors.percentageMax') : undefined}
      />
      <SwitchRow
        label={t('settings.remises.fields.active')}
        value={form.actif}
        onValueChange={(actif) => change({ actif })}
      />
    </RecordDialog>
  );
}
