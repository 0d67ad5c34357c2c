const WIDE = { mostColumns: 4, leastWidth: 160, gap: 10 };
const NARROW = { mostColumns: 2, leastWidth: 140, gap: 8 };

/** How wide the operators' tiles are, so that each full row fills the width; none without room. */
export function tileLayout(available: number, isWide: boolean): { width: number; gap: number } | null {
  if (available <= 0) return null;
  const { mostColumns, leastWidth, gap } = isWide ? WIDE : NARROW;
  const fitting = Math.floor((available + gap) / (leastWidth + gap));
  const columns = Math.min(Math.max(fitting, 1), mostColumns);
  return { width: (available - gap * (columns - 1)) / columns, gap };
}
