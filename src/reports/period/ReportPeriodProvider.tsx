/*
 * Keeps one period state and hands it down through context, so a change made by one picker reaches
 * the others below.
 */
import type { ReactNode } from 'react';
import type { ReportPeriodType } from './ReportPeriod';
import { ReportPeriodContext } from './ReportPeriodContext';
import { useOwnPeriodState } from './useOwnPeriodState';

type Props = { children: ReactNode; initialPeriodType?: ReportPeriodType };

/** Lets every report inside it show the same period. */
export function ReportPeriodProvider({ children, initialPeriodType = 'day' }: Props) {
  const state = useOwnPeriodState(initialPeriodType);
  // The state object is memoized, so consumers render again only when the choice changes.
  return <ReportPeriodContext value={state}>{children}</ReportPeriodContext>;
}
