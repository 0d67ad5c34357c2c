/** That time on a later or earlier calendar day; the hour stays when the clock changes in between. */
export function daysLater(date: Date, days: number): Date {
  const moved = new Date(date);
  moved.setDate(moved.getDate() + days);
  return moved;
}

export function startOfDay(date: Date): Date {
  return new Date(date.getFullYear(), date.getMonth(), date.getDate());
}

/** Monday at midnight. */
export function startOfWeek(date: Date): Date {
  return startOfDay(daysLater(date, -((date.getDay() + 6) % 7)));
}

/** The last millisecond of the calendar day. */
export function endOfDay(date: Date): Date {
  return new Date(date.getFullYear(), date.getMonth(), date.getDate(), 23, 59, 59, 999);
}

export function isSameDay(a: Date, b: Date): boolean {
  return startOfDay(a).getTime() === startOfDay(b).getTime();
}

/** How many calendar days the second date lies after the first. */
export function daysBetween(first: Date, second: Date): number {
  const [from, to] = [first, second].map((date) =>
    Date.UTC(date.getFullYear(), date.getMonth(), date.getDate()),
  );
  return (to! - from!) / 86_400_000;
}
