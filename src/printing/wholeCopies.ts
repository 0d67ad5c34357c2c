const MOST_COPIES = 99;

/** The count may come from another register, or from the back office. */
export function wholeCopies(copies: unknown): number {
  return Math.min(MOST_COPIES, Math.max(1, Math.floor(Number(copies)) || 1));
}
