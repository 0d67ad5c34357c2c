import { type ComponentProps, useState } from 'react';
import { ColorPicker } from '../../ui/colors/ColorPicker';
import { STANDARD_COLORS } from '../../ui/colors/STANDARD_COLORS';
import { RecordDialog } from '../../ui/settings/RecordDialog';
import { TextField } from '../../ui/TextField';

type Props = Omit<ComponentProps<typeof RecordDialog>, 'save' | 'isIncomplete'> & {
  nameLabel: string;
  nameLength?: number;
  colorLabel: string;
  /** What the fields start with. */
  name: string;
  color: string;
  /** Gets the name without blanks around it; the dialog waits for it, and stays when it fails. */
  onSave: (name: string, color: string) => unknown;
};

/** The form of whatever has a name and a colour: screens, folders and buttons. */
export function NameAndColorDialog(props: Props) {
  const { nameLabel, nameLength, colorLabel, onSave, children, ...dialog } = props;
  const [name, setName] = useState(props.name);
  const [color, setColor] = useState(props.color);

  function save(): null | Promise<null> {
    const stored = onSave(name.trim(), color);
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
