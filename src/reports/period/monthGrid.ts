import { daysLater } from '../../data/dates/days';

/** The weeks that a month touches, each from Monday, filled up with days of its neighbours. */
export function monthGrid(month: Date): Date[][] {
  const first = new Date(month.getFullYear(), month.getMonth());
  const monday = daysLater(first, -((first.getDay() + 6) % 7));
  const last = new Date(month.getFullYear(), month.getMonth() + 1, 0);
  const weeks: Date[][] = [];
  for (let start = monday; start <= last; start = daysLater(start, 7))
    weeks.push(Array.from({ length: 7 }, (_, day) => daysLater(start, day)));
  return weeks;
}
