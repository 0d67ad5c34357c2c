import { type ComponentProps, useState } from 'react';
import { TextField } from './TextField';

type Props = Pick<ComponentProps<typeof TextField>, 'label' | 'hint' | 'disabled' | 'style'> & {
  value: number;
  onChangeValue: (value: number) => void;
  /** Holds while nothing is typed, and in place of what is too small. */
  usual: number;
  min?: number;
  max?: number;
};

/** A whole number. What is typed takes the place of what stood there: nobody means 12 copies by a 2 after the 1. */
export function NumberField({ value, onChangeValue, usual, min = 1, max = 999_999, ...field }: Props) {
  /** Null while nobody types. */
  const [typed, setTyped] = useState<string | null>(null);
  return (
    <TextField
      {...field}
      inputMode="numeric"
      selectTextOnFocus
      maxLength={String(max).length}
      placeholder={String(usual)}
      value={typed ?? String(value)}
      onChangeText={(text) => {
        const digits = text.replace(/\D/g, '');
        const number = Number(digits);
        setTyped(digits);
        onChangeValue(digits === '' || number < min ? usual : Math.min(max, number));
      }}
      onBlur={() => setTyped(null)}
    />
  );
}
