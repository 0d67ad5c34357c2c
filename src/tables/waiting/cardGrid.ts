const MIN_CARD_WIDTH = 170;
/** Of a card without a comment. */
export const CARD_HEIGHT = 62;
/** To the left and to the right of each card. */
export const CARD_MARGIN = 4;

export function getNumColumns(width: number): number {
  return Math.min(5, Math.max(2, Math.floor(width / MIN_CARD_WIDTH)));
}

/** A little less than there is room for, so that no row breaks early. */
export function getCardWidth(width: number, columns: number): number {
  const free = Math.max(0, width - columns * 2 * CARD_MARGIN);
  return Math.max(0, Math.floor((free / columns) * 2) / 2 - 0.5);
}
