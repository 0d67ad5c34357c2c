import { daysLater } from '../../data/dates/days';
import type { ReportPeriodType } from './ReportPeriod';

/** Moves a date by this many periods. Months and years are counted from the first of the month. */
export function shiftReferenceDate(periodType: ReportPeriodType, date: Date, count: number): Date {
  switch (periodType) {
    case 'day':
      return daysLater(date, count);
    case 'week':
      return daysLater(date, 7 * count);
    case 'month':
      return new Date(date.getFullYear(), date.getMonth() + count);
    case 'year':
      return new Date(date.getFullYear() + count, date.getMonth());
    case 'custom':
      return new Date(date);
  }
}
