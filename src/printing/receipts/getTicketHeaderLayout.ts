/*
 * Reads the header that the operator has written from the settings and turns JSON of unknown shape
 * into lines fit for printing. Each entry is mended field by field, so a bad value costs only that
 * field. When no line with text is left, or the JSON can't be parsed, null sends the caller to the
 * usual header.
 */
import { readSetting } from '../../data/settings/readSetting';

const EMPHASES = [
  'normal',
  'bold',
  'underline',
  'doubleWidth',
  'doubleHeight',
  'doubleWidthDoubleHeight',
] as const;
const ALIGNMENTS = ['left', 'center', 'right'] as const;

/** A line of the header that the operator has written for the receipts. */
export type TicketHeaderLine = {
  readonly id: string;
  readonly text: string;
  readonly align: (typeof ALIGNMENTS)[number];
  readonly emphasis: (typeof EMPHASES)[number];
};

const isText = (value: unknown): value is string => typeof value === 'string';

function toLine(value: unknown, at: number): TicketHeaderLine {
  // Destructuring null would throw and lose the whole layout, so an empty entry is read as one
  // without fields and falls out later as blank.
  const { id, text, align, emphasis } = (value ?? {}) as Record<keyof TicketHeaderLine, unknown>;
  return {
    id: isText(id) ? id : `line-${at}`,
    text: isText(text) ? text : '',
    align: ALIGNMENTS.find((known) => known === align) ?? 'left',
    emphasis: EMPHASES.find((known) => known === emphasis) ?? 'normal',
  };
}

/** Null as long as the receipts have the usual header. */
export function getTicketHeaderLayout(): TicketHeaderLine[] | null {
  try {
    const stored = readSetting('ticket_header_layout_v1');
    const lines: unknown = stored ? JSON.parse(stored)?.lines : null;
    if (!Array.isArray(lines)) return null;
    // Blank lines are removed after the ids are given, so a missing id tells the place in the
    // stored list: the third entry is "line-2" even when the second is blank.
    const written = lines.map(toLine).filter(({ text }) => text.trim());
    return written.length > 0 ? written : null;
  } catch (error) {
    console.warn('Layout en-tete ticket invalide:', error);
    return null;
  }
}
