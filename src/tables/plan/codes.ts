/**
 * Sorts table codes by cutting each into runs of digits and of other characters and comparing them
 * pair by pair. Digits count by value, the rest by French collation that ignores case and accents.
 */
const collator = new Intl.Collator('fr', { sensitivity: 'base' });

const runsOf = (code: string): string[] => code.match(/\d+|\D+/g) ?? [];

/** As people read them: T2 before T10. */
export function comparerCodesNaturellement(a: string, b: string): number {
  const [left, right] = [runsOf(a), runsOf(b)];
  for (const [place, run] of left.entries()) {
    const other = right[place];
    // A code follows the one that it merely continues: A1 after A.
    if (other === undefined) return 1;
    const areNumbers = /^\d/.test(run) && /^\d/.test(other);
    // For T2 and T10 the first runs tie, then 2 - 10 = -8 puts T2 first.
    const order = areNumbers ? Number(run) - Number(other) : collator.compare(run, other);
    if (order !== 0) return order;
  }
  return left.length - right.length;
}

/** Without those that are blank. */
export function trierCodesNaturellement(codes: readonly (string | null)[]): string[] {
  return codes.filter((code): code is string => Boolean(code?.trim())).sort(comparerCodesNaturellement);
}
