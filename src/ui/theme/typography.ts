export const typography = {
  h1: { fontSize: 32, lineHeight: 40, fontFamily: 'Kanit-Bold' },
  h2: { fontSize: 28, lineHeight: 36, fontFamily: 'Kanit-Bold' },
  h3: { fontSize: 24, lineHeight: 32, fontFamily: 'Kanit-SemiBold' },
  h4: { fontSize: 20, lineHeight: 28, fontFamily: 'Kanit-SemiBold' },
  body: { fontSize: 16, lineHeight: 24, fontFamily: 'Kanit-Regular' },
  bodySmall: { fontSize: 14, lineHeight: 20, fontFamily: 'Kanit-Regular' },
  caption: { fontSize: 12, lineHeight: 16, fontFamily: 'Kanit-Regular' },
  /** Of a dialog, a page or a section. */
  title: { fontSize: 18, lineHeight: 24, fontFamily: 'Kanit-Medium' },
  /** What a row or a tile is called. */
  row: { fontSize: 16, lineHeight: 22, fontFamily: 'Kanit-Medium' },
  /** What stands below or beside it: the smallest text that is read while selling. */
  hint: { fontSize: 14, lineHeight: 20, fontFamily: 'Kanit-Regular' },
  badge: { fontSize: 12, lineHeight: 16, fontFamily: 'Kanit-Medium' },
  /** Money: of a line, of the whole, and what the guest owes now, the largest thing on a screen. */
  amount: { fontSize: 18, lineHeight: 24, fontFamily: 'Kanit-SemiBold' },
  total: { fontSize: 26, lineHeight: 32, fontFamily: 'Kanit-Bold' },
  due: { fontSize: 40, lineHeight: 48, fontFamily: 'Kanit-Bold' },
} as const;

export type TextVariant = keyof typeof typography;
