const LETTERS = {
  a: 'àáâãäå',
  e: 'èéêë',
  i: 'ìíîï',
  o: 'òóôõö',
  u: 'ùúûü',
  y: 'ýÿ',
  n: 'ñ',
  c: 'ç¢',
  A: 'ÀÁÂÃÄÅ',
  E: 'ÈÉÊË',
  I: 'ÌÍÎÏ',
  O: 'ÒÓÔÕÖ',
  U: 'ÙÚÛÜ',
  Y: 'ÝŸ',
  N: 'Ñ',
  C: 'Ç',
  '"': '«»',
  "'": '‹›',
  '-': '–—',
};

const PLAIN = new Map([
  ['€', 'EUR'],
  ['£', 'GBP'],
  ['¥', 'YEN'],
  ['©', '(c)'],
  ['®', '(R)'],
  ['™', 'TM'],
  ['°', 'deg'],
  ['±', '+/-'],
  ['×', 'x'],
  ['÷', '/'],
  ['½', '1/2'],
  ['¼', '1/4'],
  ['¾', '3/4'],
  ['¹', '1'],
  ['²', '2'],
  ['³', '3'],
  ['…', '...'],
  ...Object.entries(LETTERS).flatMap(([plain, signs]) => Array.from(signs, (sign) => [sign, plain] as const)),
]);

/** What a serial display can show of a text; a sign that no table names passes as it is. */
export function cleanText(text: unknown): string {
  return (
    String(text || '')
      // biome-ignore lint/suspicious/noControlCharactersInRegex: these are what must go
      .replace(/[\0-\x1f\x7f-\x9f]/g, '')
      .replace(/[^\0-\x7f]/g, (sign) => PLAIN.get(sign) ?? sign)
      .replace(/\s+/g, ' ')
      .trim()
  );
}
