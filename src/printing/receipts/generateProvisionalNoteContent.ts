/*
 * Writes a bill from the printer's reset to the cut, for a cart that may not have been saved yet.
 * It shares the business lines, the operator's note and the block of articles with the receipt,
 * but shows neither payments nor a VAT table. Parts that don't apply are false or empty and are
 * filtered out before the rest is joined.
 */
import { formatDateTime } from '../../data/dates/dateTexts';
import { i18n } from '../../i18n/i18n';
import { escPosCommands } from '../escPosCommands';
import { type Printer, paperFor } from '../paperFor';
import { articlesAndTotal } from './articlesAndTotal';
import { createTvaCodeMap } from './createTvaCodeMap';
import { noteBlock } from './noteBlock';
import type { ProvisionalNote } from './TicketAImprimer';
import { businessLines } from './ticketHeader';

/** The bill that a guest sees before paying; from its second print on it says that it is a copy. */
export function generateProvisionalNoteContent(
  note: ProvisionalNote,
  imprimante: Printer = null,
  printCount = 1,
): string {
  const { t } = i18n;
  const paper = paperFor(imprimante);
  const { line, ends, rule } = paper;
  // A cart without a date of its own gets the moment of printing.
  const date = note.dateCreation ?? new Date();
  // The count includes the print being made: 1 is the original, while 2 adds the copy mark and
  // "#2".
  const isCopy = printCount > 1;
  return [
    escPosCommands.reset,
    businessLines(paper),
    rule(),
    line(t('services.ticket.note'), 'centerDoubleHeightBold'),
    isCopy && line(t('services.ticket.duplicate'), 'centerBold'),
    line(t('services.ticket.provisionalDocument'), 'centerBold'),
    rule(),
    ends(formatDateTime(date), note.table ? `TABLE ${note.table}` : ''),
    isCopy && ends(t('services.ticket.printNoteCount'), `#${printCount}`),
    line(t('services.ticket.vendeurPrefix') + (note.caissier || 'N/A')),
    rule(),
    noteBlock(note.commentaire, paper),
    articlesAndTotal(note, createTvaCodeMap(note.lignes), paper),
    rule(),
    '\n\n\n',
    paper.cut,
  ]
    .filter(Boolean)
    .join('');
}
