/*
 * Checks the made-up restaurant against the rules that real data must keep. Each test fills a
 * fresh, empty register and reads the result back from its database: one looks at the menu and
 * tables, the other at two weeks of sales, their sums, numbers, dates and cash session.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { CashSessionService } from '../../src/cash_session/CashSessionService';
import { exactAmount } from '../../src/data/money/roundToStep';
import { CashierPreloadService } from '../../src/data/preload/CashierPreloadService';
import { RealmService } from '../../src/data/RealmService';
import { freshRegister, type TestRegister } from '../../src/testing/freshRegister';
import { readTicket } from '../../src/tickets/readTicket';
import { fillRestaurant } from './fillRestaurant';

let register: TestRegister;
beforeEach(async () => {
  register = await freshRegister();
});
afterEach(() => register.close());

test('the menu is whole: nothing is warned of, and no barcode or table is there twice', async () => {
  // Has to listen before the filling starts, or earlier warnings would be missed.
  const warned = vi.spyOn(console, 'warn');
  await fillRestaurant();
  expect(warned).not.toHaveBeenCalled();
  expect(CashierPreloadService.isDataPreloaded()).toBe(true);

  const realm = RealmService.getRealm();
  const codes = [
    ...realm
      .all('Article')
      .toArray()
      .flatMap((article) => article.codesBarre),
    ...realm
      .all('ElementPlan')
      .where({ type: 'table' })
      .toArray()
      .map((table) => table.codeTable),
  ];
  // Guards the next check, which an empty list would pass.
  expect(codes.length).toBeGreaterThan(50);
  expect(new Set(codes).size).toBe(codes.length);
});

test('each sale is stored as the register would: paid to the centime, numbered and dated in order', async () => {
  // Months count from 0: this is 31 March 2025, a Monday, at half past one in the night.
  const until = new Date(2025, 2, 31, 1, 30);
  await fillRestaurant({ weeks: 2, until });
  const realm = RealmService.getRealm();
  // Adding fractions leaves tiny errors, as 0.1 + 0.2 does; exactAmount clears them so that toBe
  // can compare.
  const sum = (amounts: readonly number[]) =>
    exactAmount(amounts.reduce((total, amount) => total + amount, 0));
  const sales = realm.all('Ticket').where({ codecaisse: 1 }).toArray();
  expect(sales.length).toBeGreaterThan(300);
  for (const { lignes, paiements, ...sale } of sales.map(({ id }) => readTicket(id)!)) {
    // Tips are stored among the payments but aren't part of the ticket's total.
    const paid = paiements.filter(({ typePaiement }) => typePaiement !== 'pourboire');
    expect(sum(paid.map(({ montant }) => montant))).toBe(sale.totalTTC);
    // The discount is taken off the whole ticket, so the lines alone add up to more than the
    // total.
    expect(exactAmount(sum(lignes.map(({ prixTotal }) => prixTotal)) - sale.remise!)).toBe(sale.totalTTC);
    expect(sum(lignes.map(({ montantTVA }) => montantTVA))).toBeCloseTo(sale.totalTVA, 6);
  }
  // Skips the register's prefix: 01-0012 becomes 12. The numbers must run from 1 without a gap.
  expect(sales.map(({ numero }) => Number(numero.slice(3)))).toEqual(sales.map((_, place) => place + 1));
  const times = sales.map(({ dateCreation }) => dateCreation.getTime());
  expect(times).toEqual(times.toSorted((a, b) => a - b));
  expect(times.at(-1)).toBeLessThanOrEqual(until.getTime());
  // After midnight it is still Sunday's business, whose drawer stays open.
  expect(sales.at(-1)?.dateComptable).toEqual(new Date(2025, 2, 30));
  expect(CashSessionService.getSessionOuverte()?.id).toBe(sales.at(-1)?.sessionCaisseId);
  expect(sales.some(({ annule }) => annule)).toBe(true);
  // Tickets with the code 0 are kept out of the sums and numbering above.
  expect(realm.all('Ticket').where({ codecaisse: 0 }).count()).toBe(8);
});
