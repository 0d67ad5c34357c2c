type Layout = { readonly isWide: boolean; readonly compact: boolean; readonly heightFactor: number };

/** How far the rows of tiles are apart, and how far from the edge. */
export function gridMeasures({ isWide, compact, heightFactor }: Layout) {
  const edge = isWide ? 5 : 2;
  if (compact) return { pitch: 52.8, padding: { horizontal: edge, vertical: 0 } };
  return {
    pitch: (isWide ? 85 : 82) * heightFactor - 6,
    padding: { horizontal: edge, vertical: edge },
  };
}
