import { expect, test } from 'vitest';
import { decimalText } from './decimalText';

test.each([
  ['0,95', '0.95'],
  ['1,2.3', '1.23'],
  ['-5 %', '5'],
  ['.', '.'],
  ['12', '12'],
])('typed "%s" reads "%s"', (typed, shown) => {
  expect(decimalText(typed)).toBe(shown);
});
