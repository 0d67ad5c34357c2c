/** "2025-03-05" as "05/03/2025", whatever the time zone. */
export function frenchDay(date: string): string {
  return date.split('-').reverse().join('/');
}
