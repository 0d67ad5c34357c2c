import { answerOr } from '../answerOr';
import { AccountingDayService } from './AccountingDayService';
import { formatTime } from './dateTexts';
import { daysLater } from './days';
import { twoDigits } from './twoDigits';

function atTime(day: Date, hour: number, minute: number): Date {
  const moved = new Date(day);
  moved.setHours(hour, minute, 0, 0);
  return moved;
}

function startOn(day: Date): Date {
  const { hour, minute } = AccountingDateService.getDayStartTime();
  return atTime(day, hour, minute);
}

function dayText(date: Date): string {
  if (Number.isNaN(date.getTime())) throw new RangeError('This is no date');
  return `${twoDigits(date.getDate())}.${twoDigits(date.getMonth() + 1)}.${date.getFullYear()}`;
}

/**
 * To which business day a sale belongs: one made at two in the morning counts for the day before. A business day is
 * named by the local midnight of its calendar day; tickets are found by that very instant.
 */
export const AccountingDateService = {
  getDayStartTime: () => AccountingDayService.getSettings(),

  getAccountingDate(instant: Date = new Date()): Date {
    const day = instant < startOn(instant) ? daysLater(instant, -1) : instant;
    return atTime(day, 0, 0);
  },

  getAccountingPeriodStart(instant: Date = new Date()): Date {
    return startOn(AccountingDateService.getAccountingDate(instant));
  },

  /** The last millisecond before the next business day; a day is 23 or 25 hours long when the clock changes. */
  getAccountingPeriodEnd(instant: Date = new Date()): Date {
    const next = startOn(daysLater(AccountingDateService.getAccountingDate(instant), 1));
    return new Date(next.getTime() - 1);
  },

  isSameAccountingPeriod(a: Date, b: Date): boolean {
    const { getAccountingDate } = AccountingDateService;
    return getAccountingDate(a).getTime() === getAccountingDate(b).getTime();
  },

  /** As in 05.01.2025. */
  formatAccountingDate(date: Date): string {
    return answerOr('--.--.----', 'Erreur lors du formatage de la date comptable:', () => dayText(date));
  },

  /** As in 05.01.2025 21:07. */
  formatRealDate(date: Date): string {
    return answerOr(
      '--.--.---- --:--',
      'Erreur lors du formatage de la date réelle:',
      () => `${dayText(date)} ${formatTime(date)}`,
    );
  },

  /** The business days met when stepping from start to end by whole days. */
  getAccountingDatesInRange(start: Date, end: Date): Date[] {
    const dates = new Set<number>();
    for (let cursor = start; cursor <= end; cursor = daysLater(cursor, 1))
      dates.add(AccountingDateService.getAccountingDate(cursor).getTime());
    return [...dates].sort((a, b) => a - b).map((time) => new Date(time));
  },
};
