import { useContext } from 'react';
import type { ReportPeriodType } from './ReportPeriod';
import { ReportPeriodContext } from './ReportPeriodContext';
import { type ReportPeriodState, useOwnPeriodState } from './useOwnPeriodState';

/** The period that the reports around share, when there is one and it is wanted; else one of its own. */
export function useReportPeriodState(
  initialPeriodType: ReportPeriodType = 'day',
  shared = true,
): ReportPeriodState {
  const own = useOwnPeriodState(initialPeriodType);
  const around = useContext(ReportPeriodContext);
  return (shared && around) || own;
}
