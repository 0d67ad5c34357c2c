/*
 * Checks the total, the discount and the reduction flag that computeCartTotals gives for lists of
 * line totals under one discount. A fresh register is opened once for all rows and closed after
 * the last.
 */
import { afterAll, beforeAll, expect, it } from 'vitest';
import { freshRegister, type TestRegister } from '../testing/freshRegister';
import { computeCartTotals } from './computeCartTotals';

let register: TestRegister;
beforeAll(async () => {
  register = await freshRegister();
});
afterAll(() => register.close());

// 10% off 10.1 leaves 9.09, which is rounded to 9.1, so the discount reads 1 and not 1.01. Refunds
// stay whole: 20 and -50 make -30 even with 5 off.
it.each<[lines: number[], type: string | null, valeur: number, total: number, montantRemise: number]>([
  [[1.1, 2.2], null, 0, 3.3, 0],
  [[10.1], 'pourcentage', 10, 9.1, 1],
  [[30], 'montant', 50, 0, 30],
  [[30], 'montant', 0.1, 29.9, 0.1],
  [[30], 'offre', 50, 30, 0],
  [[-50], 'pourcentage', 10, -50, 0],
  [[20, -50], 'montant', 5, -30, 0],
])('lines of %j with a discount of type %s and %d', (lines, type, valeur, total, montantRemise) => {
  const remise = type && { type, valeur, libelle: '' };
  expect(
    computeCartTotals(
      lines.map((amount) => ({ total: amount })),
      remise || null,
    ),
  ).toMatchObject({ total, montantRemise, hasReductions: montantRemise > 0 });
});
