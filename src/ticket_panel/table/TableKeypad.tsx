import { NumericKeypadGrid } from '../../ui/keypad/NumericKeypadGrid';
import type { Touche } from '../../ui/keypad/touches';

export type TableKeypadProps = {
  /** Gets the text of the pressed key; the caller holds what was typed. */
  onNumericInput: (touche: string) => void;
  /** The keys in reading order, three in a row. */
  numericPadButtons: readonly Touche[] | null | undefined;
};

export function TableKeypad({ onNumericInput, numericPadButtons }: TableKeypadProps) {
  const keys = numericPadButtons ?? [];
  if (keys.length === 0) return null;
  const rangees = Array.from({ length: Math.ceil(keys.length / 3) }, (_, row) =>
    keys.slice(3 * row, 3 * row + 3),
  );
  return (
    <NumericKeypadGrid
      rangees={rangees}
      effacer="solid"
      onKeyPress={(touche) => onNumericInput(String(touche))}
    />
  );
}
