import { formatMontant } from '../../data/money/formatMontant';
import type { Montant } from '../../data/money/roundToStep';
import { cleanText, type Printable } from '../../printing/cleanText';
import { PrintFormatService } from '../../printing/PrintFormatService';
import { type Printer, paperFor } from '../../printing/paperFor';
import type { TextStyle } from '../../printing/styles';
import { figureColumns } from './figureColumns';

/** The parts that printed reports have in common. */
export function reportPaper(printer: Printer) {
  const paper = paperFor(printer);
  const { width, line, ends } = paper;
  return {
    ...paper,
    title: (text: string) => `${line(text, 'centerDoubleHeightBold')}\n`,
    /** The column headings. */
    head: (cells: readonly string[], percents: readonly number[]) =>
      line(PrintFormatService.formatColumns(cells, percents, width), 'bold'),
    /** A line of columns; but for the first `labels` cells they hold figures. */
    row: (
      cells: readonly Printable[],
      percents: readonly number[],
      style: TextStyle = 'normal',
      labels = 1,
    ) => line(figureColumns(cells, percents, width, labels), style),
    /** A text and its amount, which stays whole: on the text's last line or, where that is full, below it. */
    amount: (text: string, amount: string) => {
      const lines = PrintFormatService.wrapText(text, width);
      if (`${lines.at(-1)} ${cleanText(amount)}`.length > width) lines.push('');
      return [...lines.slice(0, -1).map((part) => line(part)), ends(lines.at(-1), amount)].join('');
    },
    end: `\n\n\n\n\n${paper.cut}`,
  };
}

export type ReportPaper = ReturnType<typeof reportPaper>;

export const montant = (amount: Montant) => formatMontant(amount);
