import { tvaEnCentimes } from '../../cart/vat/tvaEnCentimes';
import { i18n } from '../../i18n/i18n';
import { PrintFormatService } from '../PrintFormatService';
import type { Paper } from '../paperFor';
import type { TicketAImprimer } from './TicketAImprimer';
import { tvaRows } from './tvaRows';

const COLUMNS = [15, 20, 20, 20, 20];

/**
 * A row under the columns of the heading. A figure that is too long for its column takes the room of blanks further
 * on: it never loses a digit, and never touches the next one.
 */
export function formatFigures(cells: readonly string[], width: number): string {
  const last = cells.at(-1)!;
  const columns = cells
    .slice(0, -1)
    .map((cell, at) => cell.padEnd(Math.max(cell.length + 1, Math.round((COLUMNS[at]! / 100) * width))));
  let excess = columns.join('').length + last.length - width;
  for (const [at, column] of columns.entries()) {
    const blanks = column.length - cells[at]!.length - 1;
    const taken = Math.max(0, Math.min(blanks, excess));
    columns[at] = column.slice(0, column.length - taken);
    excess -= taken;
  }
  const row = columns.join('');
  return row + last.padStart(width - row.length);
}

/** How much VAT the ticket holds at each rate, under a heading. */
export function tvaLines(
  ticket: TicketAImprimer,
  codes: ReadonlyMap<number, string>,
  width: number,
): readonly [heading: string, ...rows: string[]] {
  const { t } = i18n;
  const heading = PrintFormatService.formatColumns(
    [
      t('services.ticket.vatCode'),
      t('services.ticket.vatRate'),
      t('services.ticket.vatTTC'),
      t('services.ticket.vatHT'),
      t('services.ticket.vat'),
    ],
    COLUMNS,
    width,
  );
  const rows = tvaRows(ticket).map(({ taux, ...part }) => {
    const { ttc, ht, tva } = tvaEnCentimes(part);
    const amounts = [ttc, ht, tva].map((amount) => amount.toFixed(2));
    return [codes.get(taux) ?? `(${taux}%)`, `${taux}%`, ...amounts];
  });
  return [heading, ...rows.map((row) => formatFigures(row, width))];
}

export function tvaTable(
  ticket: TicketAImprimer,
  codes: ReadonlyMap<number, string>,
  { width, line }: Paper,
): string {
  const [heading, ...rows] = tvaLines(ticket, codes, width);
  return line(heading, 'smallBold') + rows.map((row) => line(row, 'small')).join('');
}
