/*
 * Checks conversion in both directions on a fresh register, and then how an amount entered for a
 * payment is read with those rates. The first test calls the service directly, while the second
 * goes through lireSaisie, where payment mode, rate and terminal settings meet. Currencies have to
 * be created first, because the service looks up each rate by its code.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import type { ModeChoisi } from '../../cart/paiements/PaymentEntry';
import { DeviseService } from '../../data/money/DeviseService';
import { expectConsole } from '../../testing/expectConsole';
import { freshRegister, type TestRegister } from '../../testing/freshRegister';
import { writeSettings } from '../../testing/writeSettings';
import { lireSaisie } from '../dialog/lireSaisie';
import { CurrencyConversionService as service } from './CurrencyConversionService';

let register: TestRegister;
beforeEach(async () => {
  register = await freshRegister();
});
afterEach(async () => {
  vi.restoreAllMocks();
  await register.close();
});

function currency(code: string, tauxChange: number, symbole = code): void {
  DeviseService.createDevise({ code, libelle: code, symbole, tauxChange });
}

test('amounts go there in cents, and come back in what can be paid', () => {
  expectConsole('Devise XXX non trouvée');
  currency('EUR', 0.95, '€');
  currency('SEK', 1.0735, '');
  // 42.5 / 0.95 is 44.7368, so 44.74. The lower-case code finds the same currency, and zero,
  // negative and null amounts give 0 before a rate is looked up.
  expect([0, -5, null, 42.5].map((amount) => service.convertDepuisBase(amount, 'eur'))).toEqual([
    0, 0, 0, 44.74,
  ]);
  expect([0, -5, null, 50].map((amount) => service.convertVersBase(amount, 'EUR'))).toEqual([0, 0, 0, 47.5]);
  // The total is converted first, then subtracted: 50 - 44.74. With 40 given the result stays
  // negative, which tells how much is still lacking.
  expect(service.calculateChangeEnDeviseEtrangere(42.5, 50, 'EUR')).toBe(5.26);
  expect(service.calculateChangeEnDeviseEtrangere(42.5, 40, 'EUR')).toBe(-4.74);
  expect(service.calculateChangeVersBase(42.5, 50, 'EUR')).toBe(5);
  // 10 × 1.0735 is 10.735; the expected 10.75 shows rounding to a payable step instead of to the
  // cent.
  expect(service.convertVersBase(10, 'SEK')).toBe(10.75);

  expect([service.formatAmount(44.7, 'EUR'), service.formatAmount(12, 'SEK')]).toEqual([
    '44.70 €',
    '12.00 SEK',
  ]);
  // Without a rate the amount passes through unchanged, whereas the info is null.
  expect(service.convertDepuisBase(12, 'XXX')).toBe(12);
  expect(service.getConversionInfo(12, 'XXX')).toBeNull();
});

/** Base EUR and CHF at 1.07, where the amount proposed is a centime short when it is counted back. */
test.each<
  [string, Partial<ModeChoisi>, number | null, number, [montant: number, enBase: number, excedent: number]]
>([
  ['the amount proposed pays exactly what remains', { devise: 'CHF' }, null, 12, [11.21, 12, 0]],
  ['also when it is typed', { devise: 'CHF' }, 11.21, 12, [11.21, 12, 0]],
  ['a note that is too much', { devise: 'CHF' }, 20, 12, [20, 21.4, 9.4]],
  ['cash below what remains', {}, 5, 12, [5, 5, 0]],
  ['a card pays all that remains', { tpeEnabled: true, tpeType: 'zazivedor' }, 5, 12, [12, 12, 0]],
  ['and a tip above it', { tpeEnabled: true, tpeType: 'zazivedor' }, 15, 12, [15, 15, 3]],
  ['which a Nexi terminal doesn’t take', { tpeEnabled: true, tpeType: 'worldline_tim' }, 15, 12, [12, 12, 0]],
  ['a refund', {}, null, -12, [-12, -12, 0]],
])('%s', (_, mode, typed, due, expected) => {
  writeSettings({ devise_defaut: 'EUR', tpe_model: 'nexi_opi' });
  currency('CHF', 1.07);
  const type = mode.devise ? 'especes_devise' : 'autre';
  // Nothing has been paid yet, so total and rest are equal.
  const du = { montantTotal: due, montantRestant: due };
  const { montant, enBase, excedent } = lireSaisie({ id: 'm', type, ...mode }, du, typed);
  expect([montant, enBase, excedent]).toEqual(expected);
});
