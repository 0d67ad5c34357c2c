/**
 * Corner radii in pixels; `full` gives round ends at usual sizes.
 */
export const borderRadius = { sm: 4, md: 8, lg: 12, xl: 16, full: 9999 } as const;
