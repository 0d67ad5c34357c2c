/*
 * Settles a printer's line width and whether it cuts once, and returns writers that format text
 * accordingly. They only build strings: the caller joins them, puts `cut` last and sends the
 * result. `cut` is empty for a model that doesn't cut, so it can be appended without asking.
 */
import type { Imprimante } from '../data/records';
import type { Printable } from './cleanText';
import { escPosCommands } from './escPosCommands';
import { lineWidthOf } from './lineWidthOf';
import { modelOf } from './PRINTER_MODELS';
import { PrintFormatService } from './PrintFormatService';
import type { TextStyle } from './styles';

export type Printer = Pick<Imprimante, 'largeurCaracteres' | 'modele'> | null | undefined;

/** Writes whole lines in the width of a printer. */
export function paperFor(printer: Printer) {
  const width = lineWidthOf(printer);
  // Taken off their object, these functions are called without `this` and must not rely on it.
  const { formatStyledText, formatAlignedLine, separatorLine } = PrintFormatService;
  return {
    width,
    line: (text: Printable, style: TextStyle = 'normal') => `${formatStyledText(text, style, width)}\n`,
    /** Both ends of a line. */
    ends: (left: Printable, right: Printable) => `${formatAlignedLine(left, right, width)}\n`,
    rule: (sign = '-') => `${separatorLine(sign, width)}\n`,
    /** Ends the document. */
    cut: modelOf(printer?.modele).cuts ? escPosCommands.cutPartial : '',
  };
}

export type Paper = ReturnType<typeof paperFor>;
