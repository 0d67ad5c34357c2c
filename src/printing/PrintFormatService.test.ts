/*
 * Checks how texts become what a receipt printer can take: cleaned to plain letters, turned into
 * bytes, and set in lines of a fixed width. No register is set up, so the formatter works on bare
 * values here. Expected lines are written out in full, as each space in them counts.
 */
import { afterEach, expect, test, vi } from 'vitest';
import { expectConsole } from '../testing/expectConsole';
import { PrintFormatService as Format } from './PrintFormatService';
import { paperFor } from './paperFor';

afterEach(() => vi.restoreAllMocks());

/**
 * Latin-1 turns each character up to 0xff into one byte, so the text shows exactly what would be
 * sent.
 */
const hex = (bytes: string) => Buffer.from(bytes, 'latin1').toString('hex');

test.each([
  ['Crème brûlée 5€', 'Creme brulee 5EUR'],
  ['≥ 18, ≤ 3, 2 m²', '>= 18, <= 3, 2 m2'],
  ['½ poulet, 1½ l', '1/2 poulet, 1 1/2 l'],
  ['Filet de bœuf\u00a0–\u202f« bien cuit »…', 'Filet de boeuf - " bien cuit "...'],
  ['verre d’eau, \ufb01let, Cafe\u0301', "verre d'eau, filet, Cafe"],
  [
    'Ćevapčići, Šljivovica, Żurek, Smørrebrød, Weißbier',
    'Cevapcici, Sljivovica, Zurek, Smorrebrod, Weissbier',
  ],
  ['Sans sel\r\n\nallergie\tnoix', 'Sans sel allergie noix'],
  ['\x1bp\x00Kung Pao 宫保（αΩ）', 'pKung Pao '],
  [null, ''],
  [0, '0'],
])('cleans %j to %j', (text, clean) => {
  expect(Format.cleanText(text)).toBe(clean);
});

test('no letter of a European language is lost', () => {
  // The 192 characters from À to the end of Latin Extended-A. Signs among them such as × are
  // passed over, and an apostrophe may precede the letter.
  const letters = Array.from({ length: 0x180 - 0xc0 }, (_, at) => String.fromCharCode(0xc0 + at));
  const lost = letters.filter(
    (letter) => /\p{L}/u.test(letter) && !/^'?[A-Za-z]+$/.test(Format.cleanText(letter)),
  );
  expect(lost).toEqual([]);
});

test('Chinese dish names reach the printer in its own code, framed by its Chinese mode', () => {
  const name = Format.cleanText('é 宫保α鸡丁（辣）’😀 xl', { preserveCjk: true });
  expect(name).toBe("e 宫保鸡丁（辣）' xl");
  expect(Format.asciiUpperCase(name)).toBe("E 宫保鸡丁（辣）' XL");
  expect(hex(Format.toEscPosBytes('2x 宫保鸡丁 XL'))).toBe('3278201c26b9acb1a3bca6b6a11c2e20584c');
  // A line break and a private-use character between two Chinese ones vanish without ending the
  // Chinese mode: one frame holds both.
  expect(hex(Format.toEscPosBytes('丁\n\ue000丂'))).toBe('1c26b6a181401c2e');
});

// Of three spare spaces, centring puts one before the text and two after it.
test.each([
  ['left', 'AB   '],
  ['right', '   AB'],
  ['center', ' AB  '],
] as const)('fills up at the %s', (align, line) => {
  expect(Format.padString('AB', 5, align)).toBe(line);
  expect(Format.padString('ABCDEFGH', 5, align)).toBe('ABCDE');
});

test('columns fill the line, and the last one takes what rounding left over', () => {
  const cells = ['TVA 8.1', '1234567', '1234567', '1234567', '1234567'];
  const percents = [15, 20, 20, 20, 20];
  // In 32 characters the widths round to 5, 6, 6 and 6, which leaves 9 for the last. The others
  // are cut two short of their width, so that a gap remains.
  expect(Format.formatColumns(cells, percents)).toBe('TVA  1234  1234  1234    1234567');
  expect(Format.formatColumns(cells, percents, 48)).toBe('TVA 8  1234567   1234567   1234567       1234567');

  const warn = expectConsole('nombre de colonnes et pourcentages');
  // Four cells for five percentages give an empty line and one warning.
  expect(Format.formatColumns(cells.slice(1), percents)).toBe('');
  expect(warn).toHaveLength(1);
});

test.each([
  ['', ['']],
  ['un deux trois', ['un deux', 'trois']],
  ['abcdefghijkl', ['abcdefgh', 'ijkl']],
  ['un abcdefghijkl x', ['un', 'abcdefghijkl', 'x']],
])('wraps %j', (text, lines) => {
  expect(Format.wrapText(text, 8)).toEqual(lines);
});

test.each([
  [48, 48],
  [0, 32],
  [-5, 32],
  [8_000_000, 255],
])('a printer of %i characters gets lines of %i', (largeurCaracteres, width) => {
  expect(paperFor({ largeurCaracteres, modele: 'EPSON' }).rule()).toBe(`${'-'.repeat(width)}\n`);
});

test('styles move a text by spaces and switch off what they switched on', () => {
  const of = (style: Parameters<typeof Format.formatStyledText>[1]) =>
    Format.formatStyledText('Dû', style, 8).replaceAll('\x1b', '<').replaceAll('\x1d', '>');
  // The printer itself stays aligned to the left; of the six spare characters in eight, three go
  // before the text.
  expect(of('centerBold')).toBe('<a\0<E\x01   Du<E\0');
  expect(of('smallBold')).toBe('<M\x01<E\x01Du<E\0<M\0');
  expect(of('rightDoubleHeightBold')).toBe('<a\0<E\x01>!\x01      Du>!\0<E\0');
  expect(of('title' as 'bold')).toBe('Du');
  expect(Format.formatStyledText('x'.repeat(40), 'center')).toBe(`\x1ba\0${'x'.repeat(40)}`);
});

test('the ends of a line keep one space between them, however long they are', () => {
  expectConsole('Lecture de la devise active impossible, repli CHF');
  // Without a database the currency is Swiss francs, and that is logged.
  expect(Format.formatPaiementLine('Rendu', -5, 16)).toBe('Rendu  -5.00 CHF');
  // Together 35 characters, too many for the line, and still kept apart.
  expect(Format.formatAlignedLine('x'.repeat(20), 'y'.repeat(15))).toBe(
    `${'x'.repeat(20)} ${'y'.repeat(15)}`,
  );
});

test('dates have all their digits', () => {
  // Months count from 0, so 2 is March.
  const date = new Date(2025, 2, 5, 9, 7);
  expect([Format.formatDate(date.getTime()), Format.formatTime(date)]).toEqual(['05/03/2025', '09:07']);
});
