import { isGbkEncodable } from './gbk';

export type Printable = string | number | null | undefined;

/** What doesn't fall apart into plain signs by itself. */
const SPELT_OUT: Readonly<Record<string, string>> = {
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
  ß: 'ss',
  ẞ: 'SS',
  æ: 'ae',
  Æ: 'AE',
  œ: 'oe',
  Œ: 'OE',
  ø: 'o',
  Ø: 'O',
  ł: 'l',
  Ł: 'L',
  đ: 'd',
  Đ: 'D',
  ð: 'd',
  Ð: 'D',
  þ: 'th',
  Þ: 'Th',
  ħ: 'h',
  Ħ: 'H',
  ı: 'i',
  ĸ: 'k',
  ŋ: 'n',
  Ŋ: 'N',
  ŧ: 't',
  Ŧ: 'T',
  ə: 'e',
  Ə: 'E',
  '\u2044': '/',
};

/** Typed where an apostrophe, a quotation mark or a hyphen is meant. */
const ALIKE: readonly (readonly [RegExp, string])[] = [
  [/[‘’‚‛′´ʹʻʼ‹›]/, "'"],
  [/[“”„‟″«»]/, '"'],
  [/[\u2010-\u2015\u2212]/, '-'],
];

const PLAIN = /^[\x20-\x7e]$/;
const CHINESE_PUNCTUATION = /[\u3000-\u303f\uff00-\uffef]/;

function plainSign(sign: string): string {
  const spelt = SPELT_OUT[sign] ?? ALIKE.find(([signs]) => signs.test(sign))?.[1];
  if (spelt !== undefined) return spelt;
  // What stands around Chinese characters goes with them.
  if (CHINESE_PUNCTUATION.test(sign) && /[\p{P}\p{S}]/u.test(sign)) return '';
  return Array.from(sign.normalize('NFKD'), (part) =>
    PLAIN.test(part) ? part : (SPELT_OUT[part] ?? ''),
  ).join('');
}

/** What any receipt printer can print of a text, on one line; with `preserveCjk` also its Chinese characters. */
export function cleanText(text: Printable, { preserveCjk = false } = {}): string {
  return String(text ?? '')
    .replace(/[\u200b\ufeff]/g, '')
    .replace(/\s*[\n\r\u2028\u2029]\s*/g, ' ')
    .replace(/(\d)([¼-¾⅐-⅞])/g, '$1 $2')
    .replace(/[^\x20-\x7e]/gu, (sign) => {
      if (/\s/.test(sign)) return ' ';
      return preserveCjk && sign >= '\u3000' && isGbkEncodable(sign) ? sign : plainSign(sign);
    });
}
