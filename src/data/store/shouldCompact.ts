/** A file up to this size isn't worth the wait, however empty it is. */
const LARGE = 60 * 1024 * 1024;

export function shouldCompact(total: number, used: number): boolean {
  return total > LARGE && used / total < 0.5;
}
