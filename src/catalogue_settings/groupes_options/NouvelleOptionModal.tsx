/*
 * Edits the name, family and price of one option in a small dialog. The option is read once at
 * opening; saving hands both that state and the typed one to saveOption, which merges them with
 * the record as it is by then. With a stored group a new option is linked in the same write.
 * Otherwise its id goes back through onCreated, and the caller keeps it until the group is made.
 */
import { useState } from 'react';
import { familles } from '../../catalogue/familles';
import { readAmount } from '../../data/money/readAmount';
import { useRemembered } from '../../data/useRemembered';
import { useTranslation } from '../../i18n/useTranslation';
import { Select } from '../../ui/Select';
import { RecordDialog } from '../../ui/settings/RecordDialog';
import { TextField } from '../../ui/TextField';
import { type OptionForm, openOption, saveOption } from './options';

type Props = {
  /** The id of the option; null for a new one. */
  editingOption: string | null;
  /** The group that a new one belongs to, if it is stored already. */
  groupeId: string | null;
  /** Gets the id of an option that was created. */
  onCreated: (id: string) => void;
  onClose: () => void;
};

/** Creates an option, or changes one. The caller draws it only while it is open. */
export function NouvelleOptionModal({ editingOption, groupeId, onCreated, onClose }: Props) {
  const { t } = useTranslation();
  // Stays as it was at opening, so that saveOption can tell which fields were typed over.
  const [opened] = useState(() => openOption(editingOption));
  const [form, setForm] = useState(opened);
  // Builds on the current state, so two changes in a row don't undo each other.
  const change = (changes: Partial<OptionForm>) => setForm((current) => ({ ...current, ...changes }));
  const isNew = editingOption === null;

  // Gives a message when the price can't be read, else null. What saveOption throws is left to
  // RecordDialog.
  async function save(): Promise<string | null> {
    // An empty price is let through and stored as 0; 'deux' is refused.
    if (form.prix.trim() && Number.isNaN(readAmount(form.prix))) {
      return t('ticket.components.articleModal.validationPrix');
    }
    const id = await saveOption(form, opened, groupeId);
    // Only for a new one: the caller appends the id to its list, where a changed option would then
    // appear twice.
    if (isNew) onCreated(id);
    return null;
  }

  // The name has to hold more than spaces, because saveOption trims it and would store an empty
  // one.
  return (
    <RecordDialog
      title={t(`ticket.components.nouvelleOptionModal.${isNew ? 'titleNew' : 'titleEdit'}`)}
      width={600}
      texts={{
        save: t(isNew ? 'common.create' : 'common.edit'),
        failed: t('ticket.components.groupeOptionsModal.errors.saveOption'),
      }}
      isIncomplete={!form.libelle.trim()}
      save={save}
      onClose={onClose}
    >
      <TextField
        label={t('ticket.components.nouvelleOptionModal.labelLibelle')}
        placeholder={t('ticket.components.nouvelleOptionModal.placeholderLibelle')}
        spellCheck={false}
        value={form.libelle}
        onChangeText={(libelle) => change({ libelle })}
      />
      <OptionFamilleSelect familleId={form.familleId} onChange={(familleId) => change({ familleId })} />
      <TextField
        label={t('ticket.components.nouvelleOptionModal.labelPrix')}
        placeholder={t('ticket.components.nouvelleOptionModal.placeholderPrix')}
        inputMode="decimal"
        selectTextOnFocus
        value={form.prix}
        onChangeText={(prix) => change({ prix })}
      />
    </RecordDialog>
  );
}

/**
 * Represents a null familleId among the choices and is turned back into null when chosen.
 */
const NONE = '';

type FamilleProps = { familleId: string | null; onChange: (familleId: string | null) => void };

/** An option needs no family. */
function OptionFamilleSelect({ familleId, onChange }: FamilleProps) {
  const { t } = useTranslation();
  // With no families at all the Select is disabled, and the option is saved without one.
  const choices = useRemembered(familles);
  return (
    <Select
      label={t('ticket.components.nouvelleOptionModal.labelFamille')}
      disabled={choices.length === 0}
      options={[
        { value: NONE, label: t('ticket.components.familleSelect.aucuneFamille') },
        ...choices.map(({ id, libelle }) => ({ value: id, label: libelle })),
      ]}
      value={familleId ?? NONE}
      onChange={(chosen) => onChange(chosen === NONE ? null : chosen)}
    />
  );
}
