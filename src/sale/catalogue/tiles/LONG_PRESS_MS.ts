/** From here on a press on a tile is a long one. */
export const LONG_PRESS_MS = 300;
