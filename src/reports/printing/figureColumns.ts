import { cleanText, type Printable } from '../../printing/cleanText';
import { columnWidths } from '../../printing/columnWidths';
import { PrintFormatService } from '../../printing/PrintFormatService';

/**
 * Columns like those of `formatColumns`, in which no figure loses a digit. Where one would, it gives up its unit and
 * the gap behind it; what it still lacks is taken from the first column that has no such figure, as a rule the label.
 * `labels` says how many of the first cells are words.
 */
export function figureColumns(
  cells: readonly Printable[],
  percents: readonly number[],
  width: number,
  labels = 1,
): string {
  const widths = columnWidths(percents, width);
  const last = cells.length - 1;
  const texts = cells.map((cell) => cleanText(cell));
  const isTight = texts.map(
    (text, at) => at >= labels && /\d/.test(text.slice(Math.max(1, widths[at]! - 2))),
  );
  if (!isTight.includes(true)) return PrintFormatService.formatColumns(cells, percents, width);

  const figures = texts.map((text, at) => (isTight[at] ? text.replace(/ \D*$/, '') : text));
  const rooms = widths.map((room, at) =>
    isTight[at] ? Math.max(room, figures[at]!.length + (at < last ? 1 : 0)) : room,
  );
  const giver = isTight.indexOf(false);
  if (giver >= 0) rooms[giver]! += width - rooms.reduce((sum, room) => sum + room, 0);
  return figures
    .map((text, at) => {
      const room = rooms[at]!;
      const shown = isTight[at] ? text : text.slice(0, Math.max(1, room - 2));
      return PrintFormatService.padString(shown, room, at === last ? 'right' : 'left');
    })
    .join('');
}
