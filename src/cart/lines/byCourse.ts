import type { CartItem } from '../CartItem';

/** The lines by course; within one they keep their order. */
export function byCourse(items: readonly CartItem[]): CartItem[] {
  return [...items].sort((a, b) => (a.niveauSuite ?? 0) - (b.niveauSuite ?? 0));
}
