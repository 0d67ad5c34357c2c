/*
 * Lays out what `ligneTicketParts` has worked out: a row for the article, one for each option it
 * returns and a small one for the discount. The rows are joined by line feeds without one at the
 * end, which the caller adds.
 */
import { cleanText } from '../cleanText';
import { PrintFormatService } from '../PrintFormatService';
import { ligneTicketParts } from './ligneTicketParts';
import type { LigneAImprimer } from './TicketAImprimer';

const { formatAlignedLine, formatStyledText } = PrintFormatService;

/** An article as receipts and bills show it, with the options that cost something and the line's discount. */
export function formatLigneTicket(
  ligne: LigneAImprimer | null | undefined,
  width = 32,
  codes?: ReadonlyMap<number, string> | null,
): string {
  const parts = ligneTicketParts(ligne, codes);
  if (!parts) return 'Article invalide';
  const { count, options, remise } = parts;
  // Cleaned before it is measured, since cleaning can change the length: "Bœuf" becomes "Boeuf".
  const price = cleanText(parts.price);
  const label = cleanText(parts.label);
  // Only the name is cut, so that count and price stay whole with a space before the price. At a
  // width of 30, "1.5 " and "14.50 21.75 CHF (B)" leave 30 - 4 - 19 - 1 = 6 characters for the
  // name.
  const room = width - count.length - price.length - 1;
  return [
    formatAlignedLine(count + (room > 0 ? label.slice(0, room) : label), price, width),
    ...options.map((option) => formatAlignedLine(option.label, option.price, width)),
    ...(remise ? [formatStyledText(remise, 'small', width)] : []),
  ].join('\n');
}
