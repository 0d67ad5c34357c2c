import { useState } from 'react';
import type { DateRange } from './DateRange';

/** One press on a calendar chooses a day, a second one the end of a range that begins with it. */
export function useRangeChoice(range: DateRange, onChange: (range: DateRange) => void) {
  const [begun, setBegun] = useState<Date | null>(null);

  function onPressDay(day: Date): void {
    const isSecond = begun !== null && day >= begun;
    setBegun(isSecond ? null : day);
    onChange(isSecond ? { ...range, endDate: day } : { startDate: day, endDate: day });
  }

  return { selected: range, onPressDay };
}
