import { isGbkEncodable } from './gbk';

export type Printable = string | number | null | undefined;

const LETTERS = {
  a: 'àáâãäå',
  e: 'èéêë',
  i: 'ìíîï',
  o: 'òóôõö',
  u: 'ùúûü',
  y: 'ýÿ',
  n: 'ñ',
  c: 'ç',
  A: 'ÀÁÂÃÄÅ',
  E: 'ÈÉÊË',
  I: 'ÌÍÎÏ',
  O: 'ÒÓÔÕÖ',
  U: 'ÙÚÛÜ',
  Y: 'ÝŸ',
  N: 'Ñ',
  C: 'Ç',
};

const SPELT_OUT: Record<string, string> = {
  '€': 'EUR',
  '£': 'GBP',
  '¥': 'JPY',
  '°': 'deg',
  '×': 'x',
  '÷': '/',
  '±': '+/-',
  '≤': '<=',
  '≥': '>=',
  '≠': '!=',
  '∞': 'inf',
  '∑': 'sum',
  '√': 'sqrt',
  '∫': 'int',
  '∆': 'delta',
};
for (const [plain, accented] of Object.entries(LETTERS))
  for (const letter of accented) SPELT_OUT[letter] = plain;

/** What any receipt printer can print of a text; with `preserveCjk` also its Chinese characters. */
export function cleanText(text: Printable, { preserveCjk = false } = {}): string {
  return String(text ?? '').replace(
    /[^\x20-\x7e]/gu,
    (sign) => SPELT_OUT[sign] ?? (preserveCjk && isGbkEncodable(sign) ? sign : ''),
  );
}
