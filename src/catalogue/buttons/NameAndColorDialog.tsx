import { type ComponentProps, useState } from 'react';
import { changedFields } from '../../data/changedFields';
import { ColorPicker } from '../../ui/colors/ColorPicker';
import { STANDARD_COLORS } from '../../ui/colors/STANDARD_COLORS';
import { RecordDialog } from '../../ui/settings/RecordDialog';
import { TextField } from '../../ui/TextField';

export type NomEtCouleur = { readonly nom: string; readonly couleur: string };

type Props = Omit<ComponentProps<typeof RecordDialog>, 'save' | 'isIncomplete'> & {
  nameLabel: string;
  nameLength?: number;
  colorLabel: string;
  /** What the fields start with. */
  name: string;
  color: string;
  /**
   * Gets the name without blanks around it, and what somebody has changed: a sync may have changed the rest since. The
   * dialog waits for it, and stays when it fails.
   */
  onSave: (typed: NomEtCouleur, changes: Partial<NomEtCouleur>) => unknown;
};

/** The form of whatever has a name and a colour: screens, folders and buttons. */
export function NameAndColorDialog(props: Props) {
  const { nameLabel, nameLength, colorLabel, onSave, children, ...dialog } = props;
  const [opened] = useState<NomEtCouleur>({ nom: props.name, couleur: props.color });
  const [name, setName] = useState(props.name);
  const [color, setColor] = useState(props.color);

  function save(): null | Promise<null> {
    const typed = { nom: name.trim(), couleur: color };
    const changes = changedFields(typed, opened);
    if (Object.keys(changes).length === 0) return null;
    const stored = onSave(typed, changes);
    return stored instanceof Promise ? stored.then(() => null) : null;
  }

  return (
    <RecordDialog width={560} {...dialog} isIncomplete={!name.trim()} save={save}>
      <TextField
        label={nameLabel}
        placeholder={nameLabel}
        spellCheck={false}
        maxLength={nameLength}
        value={name}
        onChangeText={setName}
      />
      {children}
      <ColorPicker label={colorLabel} colors={STANDARD_COLORS} value={color} onChange={setColor} />
    </RecordDialog>
  );
}
