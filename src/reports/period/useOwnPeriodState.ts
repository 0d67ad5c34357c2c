/*
 * Holds the period type, the reference date and the custom range, and returns them with their
 * setters as one object. That object keeps its identity until one of the three values changes, so
 * it can serve as a context value or as a dependency.
 */
import { type Dispatch, type SetStateAction, useMemo, useState } from 'react';
import type { DateRange } from '../../ui/calendar/DateRange';
import type { PeriodChoice, ReportPeriodType } from './ReportPeriod';

export type ReportPeriodState = PeriodChoice & {
  readonly setPeriodType: Dispatch<SetStateAction<ReportPeriodType>>;
  readonly setReferenceDate: Dispatch<SetStateAction<Date>>;
  readonly setCustomRange: Dispatch<SetStateAction<DateRange>>;
};

/** The chosen period of whoever calls it, beginning now. */
export function useOwnPeriodState(initialPeriodType: ReportPeriodType): ReportPeriodState {
  const [periodType, setPeriodType] = useState(initialPeriodType);
  const [referenceDate, setReferenceDate] = useState(() => new Date());
  // Until a range is chosen, the custom one is the single day on which the state began.
  const [customRange, setCustomRange] = useState<DateRange>(() => ({
    startDate: referenceDate,
    endDate: referenceDate,
  }));
  // The setters are left out of the dependencies because React keeps them the same for the life of
  // the component.
  return useMemo(
    () => ({ periodType, referenceDate, customRange, setPeriodType, setReferenceDate, setCustomRange }),
    [periodType, referenceDate, customRange],
  );
}
