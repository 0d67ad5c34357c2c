/*
 * Cleans one line of the operator's header, places it within the width and gives it its emphasis.
 * No line feed is added; that is left to the caller.
 */
import { cleanText } from '../cleanText';
import { escPosCommands } from '../escPosCommands';
import { PrintFormatService } from '../PrintFormatService';
import type { TicketHeaderLine } from './getTicketHeaderLayout';

const { alignLeft, fontSize1, fontSize2, fontSize3, fontSize4 } = escPosCommands;
const SIZES = { doubleWidth: fontSize3, doubleHeight: fontSize2, doubleWidthDoubleHeight: fontSize4 };

/** Empty for a blank line. */
export function renderTicketHeaderLineEscPos(
  { text, align, emphasis }: Omit<TicketHeaderLine, 'id'>,
  width: number,
): string {
  const { centerText, formatAlignedLine, formatStyledText } = PrintFormatService;
  const clean = cleanText(text.trim());
  if (!clean) return '';
  const placed = {
    left: clean,
    center: centerText(clean, width),
    right: formatAlignedLine('', clean, width),
  }[align];
  if (emphasis === 'normal' || emphasis === 'bold' || emphasis === 'underline')
    return formatStyledText(placed, emphasis, width);
  // The text has been placed already, so the printer itself is set to the left. Without
  // `fontSize1` at the end, the large type would carry over to what follows.
  return alignLeft + SIZES[emphasis] + placed + fontSize1;
}
