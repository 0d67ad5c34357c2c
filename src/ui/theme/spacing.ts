/** The gaps between things. `snug` lies between two rows or chips that belong together. */
export const spacing = { xs: 4, sm: 8, snug: 12, md: 16, lg: 24, xl: 32, xxl: 48 } as const;
