import { Pills } from '../../tables/plan/Pills';
import { NumericKeypadGrid } from '../../ui/keypad/NumericKeypadGrid';
import type { Touche } from '../../ui/keypad/touches';

export type TableKeypadProps = {
  /** Gets the text of the pressed key; the caller holds what was typed. */
  onNumericInput: (touche: string) => void;
  /** The keys in reading order, three in a row. */
  numericPadButtons: readonly Touche[] | null | undefined;
  /** Tables that the keys can't write; each is chosen in one press. */
  tablesEnLettres?: readonly string[];
  onTable?: (table: string) => void;
};

export function TableKeypad({
  onNumericInput,
  numericPadButtons,
  tablesEnLettres = [],
  onTable,
  saisie,
}: TableKeypadProps & { saisie: string }) {
  const keys = numericPadButtons ?? [];
  if (keys.length === 0) return null;
  const rangees = Array.from({ length: Math.ceil(keys.length / 3) }, (_, row) =>
    keys.slice(3 * row, 3 * row + 3),
  );
  return (
    <>
      <NumericKeypadGrid rangees={rangees} onKeyPress={(touche) => onNumericInput(String(touche))} />
      {onTable && tablesEnLettres.length > 0 ? (
        <Pills
          pills={tablesEnLettres.map((table) => ({ id: table, nom: table }))}
          value={saisie}
          onChange={onTable}
        />
      ) : null}
    </>
  );
}
