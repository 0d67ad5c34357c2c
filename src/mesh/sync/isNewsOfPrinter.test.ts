/*
 * Runs a table of told printers and deletions against isNewsOfPrinter, from the side of register
 * 'A'. Times are hours of one day, so each row can be read by comparing small numbers.
 */
import { expect, test } from 'vitest';
import { isNewsOfPrinter } from './isNewsOfPrinter';

const at = (hour: number) => new Date(Date.UTC(2030, 0, 1, hour));
/**
 * Made at 8 and last changed at 12: of what is told, 13 is later and 11 earlier, and a deletion at
 * 7 comes before the printer was made.
 */
const stored = (ownerDeviceId: string | null = null) => ({
  ownerDeviceId,
  dateCreation: at(8),
  dateModification: at(12),
});
const told = (hour: number) => ({
  isDeleted: false,
  dateCreation: at(8).toISOString(),
  dateModification: at(hour).toISOString(),
});
const deleted = (hour: number) => ({ isDeleted: true, timestamp: at(hour).getTime() });

// Each row holds the case, what is told, what is stored here, when it was deleted here, and the
// expected answer.
test.each([
  ['a printer not known here', told(12), null, null, true],
  ['a later address', told(13), stored(), null, true],
  ['an earlier address', told(11), stored(), null, false],
  ['the same again', told(12), stored(), null, false],
  ['one that was deleted here', told(13), null, at(9), false],
  ['one made since its deletion', told(13), null, at(7), true],
  ["this register's own", told(13), stored('A'), null, false],
  ['one that claims to be its own', { ...told(13), ownerDeviceId: 'A' }, null, null, false],
  ['a deletion', deleted(13), stored('B'), null, true],
  ['a deletion of one made since', deleted(7), stored('B'), null, false],
  ['a deletion of one that was never here', deleted(13), null, null, true],
  ["a deletion of this register's own", deleted(13), stored('A'), null, false],
])('what another register tells of %s', (_, news, here, deletedAt, expected) => {
  expect(
    isNewsOfPrinter(news, { stored: here, deletedAt: deletedAt?.getTime() ?? null, selfDeviceId: 'A' }),
  ).toBe(expected);
});
