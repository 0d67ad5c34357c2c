/** Of the open rail, and of the button above it that opens and closes it. */
export const RAIL_WIDTH = 96;
