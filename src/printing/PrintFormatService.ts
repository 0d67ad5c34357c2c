/*
 * Builds the lines of a receipt as strings that may already hold printer commands. Cutting,
 * wrapping and aligning clean their text first, because a width has to count what is left after
 * cleaning; toEscPosBytes and centerText leave that to the caller. Lines with two ends come from
 * formatAlignedLine, and generateTestTicket joins such pieces to a whole page. The object keeps no
 * state, and its methods call each other by its name.
 */
import { formatDate, formatTime } from '../data/dates/dateTexts';
import { getDeviseActive } from '../data/money/getDeviseActive';
import type { Imprimante } from '../data/records';
import { CHINESE_OFF, CHINESE_ON } from './chineseMode';
import { cleanText, type Printable } from './cleanText';
import { columnWidths } from './columnWidths';
import { escPosCommands } from './escPosCommands';
import { gbkBytesForChar } from './gbk';
import { lineWidthOf } from './lineWidthOf';
import { styled, type TextStyle } from './styles';

const FIN = '\n';

/**
 * What every print is built with. Each character of an answer is one byte for the printer, a width counts characters
 * of its normal font, and no answer ends its own line.
 */
export const PrintFormatService = {
  getEscPosCommands: () => ({ ...escPosCommands }),
  cleanText,

  /** Leaves alone what isn't a plain letter. */
  asciiUpperCase(text: Printable): string {
    // Only a to z change, so "café" becomes "CAFé" and the length stays the same; null gives an
    // empty string.
    return String(text ?? '').replace(/[a-z]+/g, (letters) => letters.toUpperCase());
  },

  /** One cleaned line, its Chinese characters as the printer's Chinese mode takes them. */
  toEscPosBytes(text: Printable): string {
    let bytes = '';
    let chinese = false;
    for (const character of String(text ?? '')) {
      const isPlain = character >= ' ' && character <= '~';
      const code = isPlain ? null : gbkBytesForChar(character);
      // A character without a code is dropped before the mode is touched, so it causes no switch.
      if (!isPlain && !code) continue;
      // Equal flags mean that the mode in force is the wrong one for this character. "A中B" gives
      // A, CHINESE_ON, the bytes of 中, CHINESE_OFF, B; a run of Chinese characters switches on
      // only once.
      if (chinese === isPlain) bytes += isPlain ? CHINESE_OFF : CHINESE_ON;
      chinese = !isPlain;
      bytes += code ? String.fromCharCode(...code) : character;
    }
    // Chinese mode must not outlast the line, or the plain text after it would be read as Chinese.
    return chinese ? bytes + CHINESE_OFF : bytes;
  },

  /** Exactly `width` characters: cut or filled up. */
  padString(text: Printable, width: number, align: 'left' | 'right' | 'center' = 'left'): string {
    // A negative width counts as 0, since slice would otherwise cut from the end.
    const clean = cleanText(text).slice(0, Math.max(0, width));
    const missing = Math.max(0, width - clean.length);
    // When centring, an odd blank goes to the right: "abc" in 8 has 5 missing, 2 before and 3
    // after.
    const before = { left: 0, right: missing, center: Math.floor(missing / 2) }[align] ?? 0;
    return ' '.repeat(before) + clean + ' '.repeat(missing - before);
  },

  /** Cells side by side, the last one at the right edge; the widths are percents of the line. */
  formatColumns(cells: readonly Printable[], percents: readonly number[], width = 32): string {
    if (!cells || cells.length !== percents?.length) {
      console.warn('formatColumns: nombre de colonnes et pourcentages doit correspondre');
      return '';
    }
    const widths = columnWidths(percents, width);
    return cells
      .map((cell, at) => {
        const room = widths[at]!;
        // Two characters of the room stay blank to keep neighbours apart, so a room of 10 shows 8.
        // One character is shown even in a room of 2.
        const text = cleanText(cell).slice(0, Math.max(1, room - 2));
        return PrintFormatService.padString(text, room, at === cells.length - 1 ? 'right' : 'left');
      })
      .join('');
  },

  wrapText(text: Printable, width = 32): string[] {
    const clean = cleanText(text);
    if (clean.length <= width) return [clean];
    const lines: string[] = [];
    let line = '';
    // Words are gathered while they fit: "un deux trois" at width 8 gives "un deux" and "trois".
    for (const word of clean.split(' ')) {
      const longer = line ? `${line} ${word}` : word;
      if (longer.length <= width) line = longer;
      else {
        lines.push(line || word.slice(0, width));
        line = line ? word : word.slice(width);
      }
    }
    return line ? [...lines, line] : lines;
  },

  formatStyledText(text: Printable, style: TextStyle = 'normal', width = 32): string {
    return styled(cleanText(text), style, width);
  },

  // Wraps the bare text before styling, so that nothing a style adds counts towards the width.
  formatStyledTextWithWrap(text: Printable, style: TextStyle = 'normal', width = 32): string {
    return PrintFormatService.wrapText(text, width)
      .map((line) => styled(line, style, width))
      .join(FIN);
  },

  /** Both ends of a line. A pair that is too long runs on into the next line, uncut. */
  formatAlignedLine(left: Printable, right: Printable, width = 32): string {
    const [start, end] = [cleanText(left), cleanText(right)];
    // "Date:" and "4.50" at width 32 stand 23 blanks apart; 20 and 15 characters keep one blank
    // and make a line of 36.
    return start + ' '.repeat(Math.max(1, width - start.length - end.length)) + end;
  },

  formatTextLine(left: Printable, right: Printable, width = 32): string {
    return PrintFormatService.formatAlignedLine(left, right, width);
  },

  formatPaiementLine(label: Printable, amount: number, width = 32): string {
    // The currency is read at each call; 12.5 becomes "12.50" and the symbol.
    return PrintFormatService.formatAlignedLine(
      label,
      `${amount.toFixed(2)} ${getDeviseActive().symbole}`,
      width,
    );
  },

  formatDoubleHeightAlignedLine(left: Printable, right: Printable, width = 32): string {
    const line = PrintFormatService.formatAlignedLine(left, right, width);
    // The style may leave another alignment in force, so the next line is set back to the left.
    return styled(line, 'doubleHeightBold', width) + escPosCommands.alignLeft;
  },

  /** Takes the text as it is. */
  centerText(text: string, width = 32): string {
    return ' '.repeat(Math.max(0, Math.floor((width - text.length) / 2))) + text;
  },

  separatorLine: (character = '-', width = 32): string => character.repeat(width),

  formatDate,
  formatTime,

  /** Proves a printer, and shows how it is set up. */
  generateTestTicket(imprimante: Imprimante): string {
    // Taking the methods off the object works because none of them uses `this`.
    const { formatStyledText, formatTextLine, formatDate, formatTime, separatorLine } = PrintFormatService;
    const width = lineWidthOf(imprimante);
    const now = new Date();
    const rows: readonly [string, Printable][] = [
      ['Nom:', imprimante.libelle],
      ['Modèle:', imprimante.modele],
      ['Type:', imprimante.typeConnexion],
      ['Adresse:', imprimante.adresse],
      ['Port:', imprimante.port],
      ['Largeur:', `${width} caractères`],
    ];
    // Joining puts a line feed between entries, so the last text is followed by 2 from the join
    // and 5 from the repeat before the paper is cut.
    return [
      escPosCommands.reset,
      formatStyledText('TICKET DE TEST', 'centerBold', width),
      formatStyledText('================', 'center', width),
      '',
      formatStyledText('Informations imprimante:', 'centerBold', width),
      ...rows.map(([label, value]) => formatTextLine(label, value ?? 'N/A', width)),
      '',
      formatTextLine('Date:', formatDate(now), width),
      formatTextLine('Heure:', formatTime(now), width),
      '',
      formatStyledText('Ligne de test:', 'center', width),
      separatorLine('=', width),
      '',
      formatStyledText('CONNEXION REUSSIE', 'centerBold', width),
      formatStyledText('Test terminé avec succès', 'center', width),
      '',
      FIN.repeat(5) + escPosCommands.cutPartial,
    ].join(FIN);
  },
};
