import { showTime } from './showTime';

/** Prints one line for work that was done several times. */
export function reportTimes(work: string, seconds: readonly number[]): void {
  const sorted = seconds.toSorted((a, b) => a - b);
  const [median, slowest] = [sorted[sorted.length >> 1]!, sorted.at(-1)!];
  console.log(work.padEnd(48), showTime(median).padStart(9), '  slowest', showTime(slowest).padStart(9));
}
