/**
 * Writes a number of bytes with one decimal, in GB at most.
 */
const UNITS = ['B', 'KB', 'MB', 'GB'] as const;

/** Such as "1.5 KB". */
export function formatLogSize(bytes: number | null | undefined): string {
  // Zero must not reach the logarithm, which would give -Infinity.
  if (!bytes) return '0 B';
  const unit = Math.min(Math.floor(Math.log(bytes) / Math.log(1024)), UNITS.length - 1);
  return `${(bytes / 1024 ** unit).toFixed(1)} ${UNITS[unit]}`;
}
