/** The digits of the longest PIN that can be typed. */
export const PIN_LENGTH = 6;
