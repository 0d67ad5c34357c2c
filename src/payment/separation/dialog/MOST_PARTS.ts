/** Of a line or of a whole bill; the fewest are two. */
export const MOST_PARTS = 20;
