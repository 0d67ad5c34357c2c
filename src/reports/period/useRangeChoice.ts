import { useState } from 'react';
import type { DateRange } from './ReportPeriod';

/** Two presses on a calendar choose the ends of a range; the first one begins it anew. */
export function useRangeChoice(range: DateRange, onChange: (range: DateRange) => void) {
  const [begun, setBegun] = useState<Date | null>(null);

  function onPressDay(day: Date): void {
    const isSecond = begun !== null && day >= begun;
    setBegun(isSecond ? null : day);
    onChange(isSecond ? { ...range, endDate: day } : { ...range, startDate: day });
  }

  return { selected: begun ? { startDate: begun, endDate: begun } : range, onPressDay };
}
