import { daysLater, startOfWeek } from '../../data/dates/days';

/** The weeks that a month touches, each from Monday, filled up with days of its neighbours. */
export function monthGrid(month: Date): Date[][] {
  const monday = startOfWeek(new Date(month.getFullYear(), month.getMonth()));
  const last = new Date(month.getFullYear(), month.getMonth() + 1, 0);
  const weeks: Date[][] = [];
  for (let start = monday; start <= last; start = daysLater(start, 7))
    weeks.push(Array.from({ length: 7 }, (_, day) => daysLater(start, day)));
  return weeks;
}
