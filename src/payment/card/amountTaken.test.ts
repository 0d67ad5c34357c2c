/*
 * Checks when the amount that a terminal tells counts as a part payment, on a register whose
 * active currency is CHF: 100 cents of 21 give 1, while 2350, 0 or 1950 in EUR leave the full 21.
 */
import { afterAll, beforeAll, expect, test } from 'vitest';
import { freshRegister, type TestRegister } from '../../testing/freshRegister';
import { amountTaken } from './amountTaken';

let register: TestRegister;
beforeAll(async () => {
  register = await freshRegister();
});
afterAll(() => register.close());

test.each<[string, number, Parameters<typeof amountTaken>[1], number, boolean]>([
  ['a prepaid card', 21, { cents: 100, currency: 'CHF' }, 1, true],
  ['a part that goes back', -21, { cents: 100 }, -1, true],
  ['a tip counted in', 21, { cents: 2350 }, 21, false],
  ['no amount told', 21, { cents: 0 }, 21, false],
  ['the guest’s own currency', 21, { cents: 1950, currency: 'EUR' }, 21, false],
])('%s', (_, asked, told, montant, isPart) => {
  expect(amountTaken(asked, told)).toEqual({ montant, isPart });
});
