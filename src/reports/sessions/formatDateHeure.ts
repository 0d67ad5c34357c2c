/*
 * Joins the day and the time with one space; null gives an empty text.
 */
import { PrintFormatService } from '../../printing/PrintFormatService';

/** As in "17/12/2024 18:30". */
export function formatDateHeure(date: Date | null): string {
  if (!date) return '';
  return `${PrintFormatService.formatDate(date)} ${PrintFormatService.formatTime(date)}`;
}
