/*
 * Checks the pure rules for counting coins, writing durations and adding up movements, without a
 * screen or a store.
 */
import { expect, test } from 'vitest';
import { getCoupures, totalDepuisCoupures } from './coupures';
import { ecrireDuree } from './ecrireDuree';
import { netsParDevise } from './netsParDevise';

// 2 × 100 + 3 × 0.05 makes 200.15; zero, negative and non-numeric entries add nothing.
test('notes and coins make an amount that can be paid', () => {
  expect(totalDepuisCoupures({ 100: 2, 0.05: 3, 20: 0, 10: -1, lot: 4 }, 'CHF')).toBe(200.15);
  expect(totalDepuisCoupures({ 0.01: 3, 0.1: 2 }, 'EUR')).toBe(0.23);
  expect(getCoupures(' chf ')?.pieces.at(-1)).toBe(0.05);
  expect(getCoupures('USD')).toBeNull();
});

// Minutes are cut, not rounded, and hours run past a day: 1570 is 26 × 60 + 10.
test.each([
  [-1, '0 min'],
  [59.9, '59 min'],
  [60, '1h00'],
  [1570, '26h10'],
])('%d minutes ago reads %s', (minutes, written) => {
  expect(ecrireDuree(new Date(0), new Date(minutes * 60_000))).toBe(written);
});

// CHF: 50.1 - 20.2 - 5 = 24.9. The unknown kind leaves USD out altogether.
test('movements add up in each currency by their direction', () => {
  const mouvement = (type: string, montant: number, codeDevise = 'CHF') => ({ type, montant, codeDevise });
  expect(
    netsParDevise([
      mouvement('apport', 50.1),
      mouvement('prelevement', 20.2),
      mouvement('depense', 7, 'EUR'),
      mouvement('correction', -5),
      mouvement('inconnu', 9, 'USD'),
    ]),
  ).toEqual([
    ['CHF', 24.9],
    ['EUR', -7],
  ]);
});
