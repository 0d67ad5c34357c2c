/** The one look of what can't be pressed now. */
export const DISABLED_OPACITY = 0.6;
