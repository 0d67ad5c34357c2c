/*
 * Turns a choice of type, date and range into a labelled span together with the span before it.
 * The span comes from the reference date, or from the custom range when the type is custom. For
 * the one before, the reference date is moved back by one period and computed the same way, while
 * a custom range is moved back by its own length.
 */
import { AccountingDateService } from '../../data/dates/AccountingDateService';
import { formatDate } from '../../data/dates/dateTexts';
import { daysBetween, daysLater, endOfDay, startOfDay, startOfWeek } from '../../data/dates/days';
import { formatDayLabel, formatMonthLabel } from '../../ui/calendar/dateLabels';
import type { LabelledRange, PeriodChoice, ReportPeriod } from './ReportPeriod';
import { shiftReferenceDate } from './shiftReferenceDate';

function labelled(startDate: Date, endDate: Date): LabelledRange {
  return { startDate, endDate, label: `${formatDate(startDate)} - ${formatDate(endDate)}` };
}

/** Only a day follows the business day; every other period runs from midnight to midnight. */
function computePeriod({ periodType, referenceDate: date, customRange }: PeriodChoice): LabelledRange {
  const year = date.getFullYear();
  switch (periodType) {
    case 'day':
      return {
        startDate: AccountingDateService.getAccountingPeriodStart(date),
        endDate: AccountingDateService.getAccountingPeriodEnd(date),
        label: formatDayLabel(date),
      };
    case 'week': {
      // Sunday 9 March 2025 gives Monday 3 March, and six days later is that Sunday again.
      const monday = startOfWeek(date);
      return labelled(monday, endOfDay(daysLater(monday, 6)));
    }
    case 'month':
      // Day 0 of the next month is the last day of this one: for March 2024, day 0 of April is 31
      // March. December works too, as month 12 rolls over into the next year.
      return {
        startDate: new Date(year, date.getMonth()),
        endDate: endOfDay(new Date(year, date.getMonth() + 1, 0)),
        label: formatMonthLabel(date),
      };
    case 'year':
      return { startDate: new Date(year, 0), endDate: endOfDay(new Date(year, 11, 31)), label: String(year) };
    case 'custom':
      return labelled(startOfDay(customRange.startDate), endOfDay(customRange.endDate));
  }
}

/** The same number of whole days before a range, also where the clock changes. */
function rangeBefore({ startDate, endDate }: LabelledRange): LabelledRange {
  // Both end days count: 28 to 31 March are 3 days apart but 4 days long, so the range before is
  // 24 to 27 March.
  const days = daysBetween(startDate, endDate) + 1;
  return labelled(daysLater(startDate, -days), endOfDay(daysLater(startDate, -1)));
}

export function computeReportPeriod(choice: PeriodChoice): ReportPeriod {
  const { periodType, referenceDate } = choice;
  const period = computePeriod(choice);
  const previous =
    periodType === 'custom'
      ? rangeBefore(period)
      : computePeriod({ ...choice, referenceDate: shiftReferenceDate(periodType, referenceDate, -1) });
  return { ...period, periodType, previous };
}
