/*
 * Writes an instant as day and hour of the machine's local time zone, whether it comes as a Date,
 * as milliseconds or as text.
 */
import { twoDigits } from './twoDigits';

/** As in "05/03/2025". */
export function formatDate(date: Date | number | string): string {
  const day = new Date(date);
  // Months count from 0 in JavaScript: March gives 2 and is written 03.
  return [twoDigits(day.getDate()), twoDigits(day.getMonth() + 1), day.getFullYear()].join('/');
}

/** As in "09:07". */
export function formatTime(date: Date | number | string): string {
  const time = new Date(date);
  return `${twoDigits(time.getHours())}:${twoDigits(time.getMinutes())}`;
}

/** As in "05/03/2025 09:07"; empty without a date. */
export function formatDateTime(date: Date | number | string | null): string {
  return date === null ? '' : `${formatDate(date)} ${formatTime(date)}`;
}
