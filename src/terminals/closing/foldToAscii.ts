const LETTERS = {
  a: 'àáâäãå',
  e: 'èéêë',
  i: 'ìíîï',
  o: 'òóôõö',
  u: 'ùúûü',
  c: 'ç',
  n: 'ñ',
  y: 'ýÿ',
  A: 'ÀÁÂÄÃÅ',
  E: 'ÈÉÊË',
  I: 'ÌÍÎÏ',
  O: 'ÒÓÔÖÕ',
  U: 'ÙÚÛÜ',
  C: 'Ç',
  N: 'Ñ',
  Y: 'Ý',
  oe: 'œ',
  OE: 'Œ',
  ae: 'æ',
  AE: 'Æ',
  EUR: '€',
  GBP: '£',
  JPY: '¥',
  deg: '°',
};

const PLAIN = new Map(
  Object.entries(LETTERS).flatMap(([plain, signs]) => Array.from(signs, (sign) => [sign, plain] as const)),
);

/** For printers that take one byte a character. The orders to the printer stay. */
export function foldToAscii(text: string): string {
  // biome-ignore lint/suspicious/noControlCharactersInRegex: the printer's orders begin with them.
  return text.replace(/[^\x00-\x7f]/gu, (sign) => PLAIN.get(sign) ?? '');
}
