import { useMemo, useState } from 'react';
import { LONG, useDelayedLoading } from '../kit/useDelayedLoading';
import type { ReportPeriod } from '../period/ReportPeriod';
import type { Reading } from '../Reading';
import { useReport } from '../useReport';

/** A report on the period that a picker chooses; `read` must stay the same as long as nothing else is asked. */
export function usePeriodReport<R extends object>(
  read: (period: ReportPeriod, reading: Reading) => Promise<R>,
) {
  const [period, setPeriod] = useState<ReportPeriod | null>(null);
  const readNow = useMemo(
    // The label stays with the figures: another period may be chosen while they are still shown.
    () =>
      period && (async (reading: Reading) => ({ report: await read(period, reading), label: period.label })),
    [period, read],
  );
  const state = useReport(readNow);
  // A year takes its time, and the day's figures would pass for its own.
  const isOverdue = useDelayedLoading(state.isLoading, LONG) && state.isLoading;
  return { ...state, data: isOverdue ? null : state.data, setPeriod };
}

export type PeriodReport<R extends object> = ReturnType<typeof usePeriodReport<R>>;
