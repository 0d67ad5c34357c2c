/*
 * Edits one tax profile in a dialog: its texts and its active flag are kept in local state, while
 * its rules are handled by the embedded rule list. Saving validates the texts and then updates the
 * stored profile, but it never creates one. A new profile is created by the function that the rule
 * list gets for its first rule; from then on the same dialog works as an editor of that profile.
 * Messages that ask for a correction are returned, whereas a vanished record throws.
 */
import { useState } from 'react';
import { overStored } from '../../data/overStored';
import { ProfilTaxeService } from '../../data/taxes/ProfilTaxeService';
import { useTranslation } from '../../i18n/useTranslation';
import { SwitchRow } from '../../ui/SwitchRow';
import { RecordDialog } from '../../ui/settings/RecordDialog';
import { TextField } from '../../ui/TextField';
import { ProfilRegles } from './ProfilRegles';
import { type ListedProfil, taxLists } from './taxes';

type Props = {
  /** None while a new one is being made. */
  profil: ListedProfil | null;
  /** Its place once it is saved: an edited one moves to the end too. */
  ordre: number;
  onClose: () => void;
};

const NEW = { nom: '', description: '', actif: true };

export function ProfilTaxeDialog({ ordre, onClose, ...props }: Props) {
  const { t } = useTranslation();
  // The profile as this dialog last knew it to be stored. It starts from the prop and is set by
  // `create`, so a later save updates that record and doesn't make a second one.
  const [profil, setProfil] = useState(props.profil);
  const [{ nom, description, actif }, setForm] = useState(profil ?? NEW);
  const change = (changes: Partial<typeof NEW>) => setForm((current) => ({ ...current, ...changes }));

  // Picks the three editable fields, because the state also carries the `id` when it was filled
  // from a listed profile.
  const fields = { nom, description, actif };

  // Returns the first message to show, or null when both texts are filled; a text of blanks alone
  // counts as missing. The rule list gets it too, so a rule can't be started for a nameless
  // profile.
  function missing(): string | null {
    if (!nom.trim()) return t('settings.profilsTaxe.errors.nameRequired');
    if (!description.trim()) return t('settings.profilsTaxe.errors.descriptionRequired');
    return null;
  }

  function create(): string {
    const { id } = ProfilTaxeService.createProfilTaxe({ ...fields, ordre });
    // Keeps the values just written as the starting point for the next save. If "Livres" was
    // created and "Presse" is typed afterwards, the save sees "Livres" as the former name.
    setProfil({ ...fields, id });
    return id;
  }

  function save(): string | null {
    const correction = missing();
    if (correction) return correction;
    // Its first rule stores it: without any, it would sell at 0 %.
    if (!profil) return t('settings.profilsTaxe.errors.ruleRequired');
    // Read again at the moment of saving, so that three states meet in `overStored`: what is
    // typed, what the dialog started from, and what is stored now.
    const stored = taxLists.profils().find(({ id }) => id === profil.id);
    // `ordre` is added after the merge, so it is written at each save even if no text has changed.
    if (!ProfilTaxeService.updateProfilTaxe(profil.id, { ...overStored(fields, profil, stored), ordre }))
      throw new Error(`The tax profile ${profil.id} is gone`);
    return null;
  }

  return (
    <RecordDialog
      title={t(`settings.profilsTaxe.dialog.${profil ? 'editTitle' : 'newTitle'}`)}
      width={520}
      texts={{
        saved: t('settings.profilsTaxe.success.profilSaved'),
        failed: t('settings.profilsTaxe.errors.saveFailed'),
      }}
      save={save}
      onClose={onClose}
    >
      <TextField
        label={t('settings.profilsTaxe.fields.name')}
        placeholder={t('settings.profilsTaxe.fields.namePlaceholder')}
        value={nom}
        onChangeText={(typed) => change({ nom: typed })}
        spellCheck={false}
      />
      <TextField
        label={t('settings.profilsTaxe.fields.description')}
        placeholder={t('settings.profilsTaxe.fields.descriptionPlaceholder')}
        multiline
        numberOfLines={3}
        value={description}
        onChangeText={(typed) => change({ description: typed })}
        spellCheck={false}
      />
      <ProfilRegles profilId={profil?.id ?? null} missing={missing} onFirst={create} />
      <SwitchRow
        label={t('settings.profilsTaxe.fields.active')}
        value={actif}
        onValueChange={(isActive) => change({ actif: isActive })}
      />
    </RecordDialog>
  );
}
