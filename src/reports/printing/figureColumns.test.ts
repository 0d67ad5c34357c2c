/*
 * Pins down in what order a row on narrow paper gives up space so that its figures keep their
 * digits.
 */
import { expect, test } from 'vitest';
import { figureColumns } from './figureColumns';

test.each([
  ['letters may go', ['Carte', '2 tx', '812.40 CHF'], [50, 25, 25], '|Carte           2 tx      812.40|'],
  ['then the gap', ['Carte', '1234 tx', '12345.60 CHF'], [50, 25, 25], '|Carte           1234 t  12345.60|'],
  [
    'then the label',
    ['Carte de crédit', '2 tx', '-123456.70 CHF'],
    [50, 25, 25],
    '|Carte de cre  2 tx    -123456.70|',
  ],
  [
    'two figures never touch',
    ['Espresso', '123', '1234567.50 CHF'],
    [60, 10, 30],
    '|Espresso          123 1234567.50|',
  ],
  [
    'a rate is a figure',
    ['10.25%', '100.00', '10.25'],
    [20, 40, 40],
    '|10.25% 100.00              10.25|',
    0,
  ],
])('%s', (_, cells, percents, line, labels = 1) => {
  // The bars make blanks at the edges visible. All rows are 32 wide; only the last case passes 0
  // labels, so that its first cell counts as a figure.
  expect(`|${figureColumns(cells, percents, 32, labels as number)}|`).toBe(line);
});
