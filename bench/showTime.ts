/** A duration as people read it. */
export function showTime(seconds: number): string {
  const ms = seconds * 1000;
  return ms < 100 ? `${Number(ms.toPrecision(2))} ms` : `${seconds.toFixed(2)} s`;
}
