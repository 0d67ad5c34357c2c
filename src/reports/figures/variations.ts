import { arrondiCentime } from '../../data/money/roundToStep';

/** The change in percent; null when there is nothing to compare with. */
export function computeVariation(current: number, previous: number | null | undefined): number | null {
  return previous && previous > 0 ? ((current - previous) / previous) * 100 : null;
}

/** As `computeVariation`, but whatever follows nothing has grown by 100 %. */
export function variationDuJour(today: number, yesterday: number): number {
  return arrondiCentime(computeVariation(today, yesterday) ?? (today > 0 ? 100 : 0));
}

export type FormattedVariation = { readonly value: string; readonly isPositive: boolean };

/** As in "+12.3%". */
export function formatVariation(variation: number): FormattedVariation {
  const isPositive = variation >= 0;
  return { value: `${isPositive ? '+' : ''}${variation.toFixed(1)}%`, isPositive };
}
