export const typography = {
  h1: { fontSize: 32, lineHeight: 40, fontFamily: 'Kanit-Bold' },
  h2: { fontSize: 28, lineHeight: 36, fontFamily: 'Kanit-Bold' },
  h3: { fontSize: 24, lineHeight: 32, fontFamily: 'Kanit-SemiBold' },
  h4: { fontSize: 20, lineHeight: 28, fontFamily: 'Kanit-SemiBold' },
  body: { fontSize: 16, lineHeight: 24, fontFamily: 'Kanit-Regular' },
  bodySmall: { fontSize: 14, lineHeight: 20, fontFamily: 'Kanit-Regular' },
  caption: { fontSize: 12, lineHeight: 16, fontFamily: 'Kanit-Regular' },
} as const;

export type TextVariant = keyof typeof typography;
