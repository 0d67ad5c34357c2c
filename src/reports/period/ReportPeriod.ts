import type { DateRange } from '../../ui/calendar/DateRange';

export type ReportPeriodType = 'day' | 'week' | 'month' | 'year' | 'custom';

export type LabelledRange = DateRange & { readonly label: string };

/** The span of time of a report, and the one before it, with which it is compared. */
export type ReportPeriod = LabelledRange & {
  readonly periodType: ReportPeriodType;
  readonly previous: LabelledRange;
};

/** What a period is computed from. */
export type PeriodChoice = {
  readonly periodType: ReportPeriodType;
  /** Lies in the period, whatever its type; only a custom one takes its own range. */
  readonly referenceDate: Date;
  /** Only the calendar days count. */
  readonly customRange: DateRange;
};
