/*
 * Makes sales on a fresh register and checks what the dashboard, the closing and the reports tell
 * about them. The first tests compare sums by rate, payment mode, operator and day, which have to
 * agree with each other; the later ones change the store, the clock or the wish to go on while a
 * report is being read. A business day runs from 5.00 until just before 5.00 on the next date, and
 * `start` and `end` are the limits of the one that many of the tests share.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { RealmService } from '../data/RealmService';
import type { RegisterStore } from '../data/store/RegisterStore';
import { AuthService } from '../operators/AuthService';
import { UserService } from '../operators/UserService';
import { TicketFinalizationService } from '../payment/TicketFinalizationService';
import { removeLocalModesSupersededByPull } from '../payment_modes/removeLocalModesSupersededByPull';
import { addMode } from '../testing/addMode';
import { expectConsole } from '../testing/expectConsole';
import { freshRegister, type TestRegister } from '../testing/freshRegister';
import { sellExampleDay } from '../testing/sellExampleDay';
import { sellVente } from '../testing/sellVente';
import { DashboardService } from './DashboardService';
import { requireResult } from './failures';
import { readVentes } from './figures/readVentes';
import { ReportsService } from './ReportsService';

let register: TestRegister;
beforeEach(async () => {
  register = await freshRegister();
});
// Some tests replace the clock or spy on functions, which would otherwise reach into the next
// test.
afterEach(async () => {
  vi.useRealTimers();
  vi.restoreAllMocks();
  await register.close();
});

/**
 * Without a zone these are local times. Both limits belong to the period, so it ends on the last
 * millisecond before 5.00.
 */
const start = new Date('2025-03-05T05:00:00');
const end = new Date('2025-03-06T04:59:59.999');
/**
 * Rounds each amount to two digits, so that the tiny remainders of adding fractions don't count as
 * differences.
 */
const cents = (amounts: object) =>
  Object.fromEntries(Object.entries(amounts).map(([name, amount]) => [name, Number(amount.toFixed(2))]));

test('the total of VAT is the sum of the rates above it, also in the sales report', async () => {
  const sold = (prixTotal: number, tauxTVA: number) => ({ quantite: 1, prixTotal, tauxTVA });
  sellVente({ totalTTC: 15, dateCreation: start, lignes: [sold(5, 8.1), sold(10, 2.6)] });
  const { total, ...taux } = (await DashboardService.getClosingFigures(start, end)).tvaVentilation;
  // The amounts include VAT: 5 × 8.1 / 108.1 is 0.3747 and 10 × 2.6 / 102.6 is 0.2534. Rounding
  // only their sum would give 0.63, but the total has to match the rounded rates above it, 0.37 +
  // 0.25 = 0.62.
  expect(Object.values(taux).map(({ montantTVA }) => montantTVA)).toEqual([0.37, 0.25]);
  expect(total).toEqual({ montantHT: 14.38, montantTTC: 15, montantTVA: 0.62 });
  expect((await ReportsService.getSalesReport(start, end)).summary.totalTVA).toBe(0.62);
});

test('the closing figures of a day agree to the centime', async () => {
  sellExampleDay();
  const figures = await DashboardService.getClosingFigures(start, end);
  // The turnover is the gross less the discounts, 1310.5 - 6. Divided by 3 tickets it gives
  // 434.83, and by 20 articles 65.23.
  expect(figures.stats).toEqual({
    totalCA: 1304.5,
    totalBrut: 1310.5,
    totalRemises: 6,
    totalTickets: 3,
    totalArticles: 20,
    panierMoyen: 434.83,
    prixMoyenParArticle: 65.23,
    date: start,
  });
  // Quantity doesn't decide the order: two pizzas stand before five coffees.
  expect(figures.topArticles.map(({ nom, quantite }) => [nom, quantite])).toEqual([
    ['BANQUET', 12],
    ['PIZZA', 2],
    ['CAFÉ', 5],
    ['JUS', 1],
  ]);
  expect(Object.entries(figures.tvaVentilation).map(([taux, sums]) => [taux, cents(sums)])).toEqual([
    ['total', { montantHT: 1207.51, montantTTC: 1304.5, montantTVA: 96.99 }],
    ['8.1%', { montantHT: 1192.6, montantTTC: 1289.2, montantTVA: 96.6 }],
    ['2.6%', { montantHT: 14.91, montantTTC: 15.3, montantTVA: 0.39 }],
  ]);
  // The amount in francs differs only for a foreign currency, so it defaults to the amount itself.
  const sums = (nombre: number, montant: number, montantCHF = montant) => ({ nombre, montant, montantCHF });
  const cardBrands = [
    { brand: 'MASTERCARD', ...sums(1, 1234.5) },
    { brand: 'VISA', ...sums(1, 45) },
  ];
  // In francs the modes add up to the turnover: 1279.5 + 28.5 - 3.5 = 1304.5.
  expect(figures.paymentModes).toEqual([
    { mode: 'Carte', devise: 'CHF', ...sums(2, 1279.5), cardBrands },
    { mode: 'Espèces', devise: 'EUR', ...sums(1, 30, 28.5), cardBrands: [] },
    { mode: 'Espèces', devise: 'CHF', ...sums(0, -3.5), cardBrands: [] },
  ]);
  // Here the tip of 2 on the terminal is part of Marie's total, so both operators together make
  // 1306.5, which is 2 more than the turnover.
  expect(figures.userVentilation).toEqual([
    {
      id: 'Paul',
      utilisateur: 'Paul',
      totalMontant: 1259.5,
      modesPaiement: [
        { mode: 'Espèces', devise: 'EUR', ...sums(1, 30, 28.5) },
        { mode: 'Espèces', devise: 'CHF', ...sums(1, -3.5) },
        { mode: 'Carte', devise: 'CHF', ...sums(1, 1234.5) },
      ],
    },
    {
      id: 'Marie',
      utilisateur: 'Marie',
      totalMontant: 47,
      modesPaiement: [
        { mode: 'Carte', devise: 'CHF', ...sums(1, 45) },
        { mode: 'Pourboire TPE', devise: 'CHF', ...sums(1, 2) },
      ],
    },
  ]);
  // The families split the same turnover and the same 20 articles: 1268.7 + 35.8 = 1304.5.
  expect(figures.familyVentilation).toEqual([
    { famille: 'Cuisine', nombre: 2, quantite: 14, montant: 1268.7 },
    { famille: 'Boissons', nombre: 2, quantite: 6, montant: 35.8 },
  ]);
  expect(figures.tipsVentilation).toEqual({ especes: 0, tpe: 2, total: 2, nombre: 1 });
  expect(figures.cancelledStats).toEqual({ ticketsAnnules: 1, montantAnnule: 18 });
});

test('each register lists the figures in the same order, whenever it has heard of a sale', async () => {
  addMode('carte', 'carte');
  addMode('especes', 'especes');
  addMode('twint', 'autre');
  // Minute, payment mode, rate and cashier. Two sales share a minute, so the time alone can't
  // settle the order.
  const sales = [
    [1, 'carte', 8.1, 'Paul'],
    [2, 'especes', 2.6, 'Marie'],
    [2, 'carte', 3.8, 'Luc'],
  ] as const;
  // Books the sales in the given order, under the same ids each time.
  const sell = (order: readonly number[]) => {
    for (const at of order) {
      const [minute, modePaiementId, tauxTVA, caissier] = sales[at]!;
      const dateCreation = new Date(start.getTime() + minute * 60_000);
      // One that was booked anew comes last at the registers that hear of it.
      const paiements = [
        { montant: 2, modePaiementId: 'twint', date: start },
        { montant: 3, modePaiementId, date: dateCreation },
      ];
      // Only the second round, which starts with sale 2, lists the payments the other way round.
      sellVente({
        ...{ id: `sale ${at}`, statut: 'finalise', totalTTC: 5, caissier, dateCreation },
        lignes: [{ quantite: 1, prixTotal: 5, tauxTVA }],
        paiements: order[0] === 0 ? paiements : paiements.reverse(),
      });
    }
  };
  const journal = async () => {
    const { tvaVentilation, paymentModes, userVentilation } = await DashboardService.getClosingFigures(
      start,
      end,
    );
    // Compared as text, because `toEqual` would overlook a different order of the rates, which are
    // the keys of an object.
    return JSON.stringify([tvaVentilation, paymentModes, userVentilation]);
  };
  sell([0, 1, 2]);
  const first = await journal();
  const realm = RealmService.getRealm();
  // The same sales have to be booked once more, so the first ones must go.
  realm.write(() => realm.deleteAll('Ticket', 'LigneTicket', 'PaiementTicket'));
  sell([2, 1, 0]);
  expect(await journal()).toBe(first);
});

test('weeks, months and operators add up the same sales', () => {
  sellExampleDay();
  const wednesday = new Date('2025-03-05T12:00:00');
  // Calendar days: a sale after midnight counts there for the next one, and one of 7.00 that morning, too.
  const week = DashboardService.getWeekStats(wednesday);
  // The example day's 1304.5 and another 7 from the next morning; 1311.5 / 4 is 327.875.
  expect(week).toMatchObject({ totalCA: 1311.5, totalTickets: 4, panierMoyen: 327.88 });
  // The week begins on Sunday, so Wednesday is the fourth entry.
  expect(week.jours.map(({ tickets }) => tickets)).toEqual([0, 0, 0, 2, 2, 0, 0]);
  expect(DashboardService.getMonthStats(wednesday)).toMatchObject({ totalCA: 1311.5, totalTickets: 4 });
  // Each day of the month has its entry, even without a sale.
  expect(DashboardService.getMonthStats(new Date('2025-02-28T12:00:00')).jours).toHaveLength(28);
  const rows = [
    { utilisateur: 'Paul', nombre: 2, montant: 1259.5 },
    { utilisateur: 'Marie', nombre: 1, montant: 45 },
  ];
  expect(DashboardService.getUserVentilationForPeriod(start, end)).toEqual(rows);
  // One date stands for the whole business day around it and gives the same rows as the period.
  expect(DashboardService.getUserVentilation(wednesday)).toEqual(rows);
});

test('a sale that was given away brought nothing in', async () => {
  const lignes = [{ quantite: 1, prixTotal: 17 }];
  // The discount explains the total of 0, so the price of the line must not be counted in its
  // place.
  sellVente({ dateCreation: new Date('2025-03-05T12:00:00'), totalTTC: 0, remise: 17, lignes });
  expect((await DashboardService.getClosingFigures(start, end)).stats).toMatchObject({ totalCA: 0 });
});

test('operators of one surname are two people in every report', async () => {
  const realm = RealmService.getRealm();
  const now = new Date();
  for (const [prenom, total] of [
    ['Anna', 20],
    ['Beat', 30],
  ] as const) {
    const values = { id: prenom, nom: 'Martin', prenom, actif: true, dateCreation: now };
    realm.write(() => realm.create('Utilisateur', values));
    // The sale below belongs to whoever is logged in. The totals differ, so that the rows can be
    // told apart.
    await AuthService.login(UserService.getUserById(prenom)!);
    const cart = { items: [], total, tax: 0, subtotal: total, cartId: null };
    await TicketFinalizationService.finalizeTicketWithSinglePayment({
      ...cart,
      modePaiement: { id: 'cash' },
    });
  }
  await AuthService.logout();
  // One day in milliseconds to either side, so that sales made now lie inside at whatever hour the
  // test runs.
  const today = [new Date(now.getTime() - 864e5), new Date(now.getTime() + 864e5)] as const;
  const { userVentilation } = await DashboardService.getClosingFigures(...today);
  expect(userVentilation.map((row) => [row.utilisateur, row.totalMontant])).toEqual([
    ['Beat Martin', 30],
    ['Anna Martin', 20],
  ]);
  const cashiers = await ReportsService.getCashiersPerformance(...today);
  expect(cashiers.map(({ nom, totalCA }) => [nom, totalCA])).toEqual([
    ['Beat Martin', 30],
    ['Anna Martin', 20],
  ]);
});

test('a day counts the sales that carry its date, and only without any those that were made on it', async () => {
  const noon = new Date('2025-03-05T12:00:00');
  const caOf = async (date: Date) => (await DashboardService.getTodayStats(date)).totalCA;
  // As another register with another clock may send it.
  sellVente({ dateCreation: noon, dateComptable: new Date('2025-03-05T01:00:00'), totalTTC: 10 });
  // A `dateComptable` of 1.00 isn't the date of this business day. As no other sale carries that
  // date, the one made at noon counts.
  expect(await caOf(noon)).toBe(10);
  expect(await DashboardService.getTopArticles(5, noon)).toEqual([]);
  sellVente({
    dateCreation: new Date('2025-03-06T04:59:00'),
    totalTTC: 0,
    lignes: [
      { quantite: 1, prixTotal: 30 },
      { quantite: 1, prixTotal: 20 },
    ],
  });
  // The second sale does carry the date, so the first drops out: 50, not 60. Its total is 0
  // without any discount, and the lines are added up instead, 30 + 20.
  expect(await caOf(noon)).toBe(50);

  // Only `Date` is replaced, so real timers go on running. At 2.00 on the 7th the business day is
  // still that of the 6th, which makes the 5th the day before.
  vi.useFakeTimers({ now: new Date('2025-03-07T02:00:00'), toFake: ['Date'] });
  sellVente({ totalTTC: 40 });
  const { today, yesterday, variations } = await DashboardService.getComparativeStats();
  // From 50 to 40 is a change of -20%; with one ticket on each day, the average basket falls by as
  // much.
  expect([today.totalCA, yesterday.totalCA, variations]).toEqual([
    40,
    50,
    { ca: -20, tickets: 0, panier: -20 },
  ]);
});

test('a report shows one moment, whatever is sold, cancelled or deleted while it reads', async () => {
  // One millisecond apart, which gives the sales a known order.
  const ids = Array.from({ length: 40 }, (_, i) =>
    sellVente({ id: `v${i}`, dateCreation: new Date(start.getTime() + i), totalTTC: 1 }),
  );
  // Every look at the clock takes longer than a slice, so that each sale is read in one of its own.
  let time = 0;
  vi.spyOn(Date, 'now').mockImplementation(() => (time += 20));
  const reading = readVentes({ start, end });
  // The reading isn't awaited yet: this pause lets it get under way before the store changes
  // beneath it.
  await new Promise((resolve) => setTimeout(resolve, 5));
  const realm = RealmService.getRealm();
  realm.write(() => {
    realm.delete([ids[0]!, ids[39]!].map((id) => realm.find('Ticket', id)!));
    realm.find('Ticket', ids[1]!)!.annule = true;
    realm.find('Ticket', ids[38]!)!.codecaisse = 0;
  });
  sellVente({ id: 'new', dateCreation: end, totalTTC: 5 });
  sellVente({ id: 'next day', dateCreation: new Date(end.getTime() + 1), totalTTC: 5 });
  const ventes = await reading;
  // The answer is the state after the changes: v0 and v39 are deleted, v38 no longer counts with
  // its `codecaisse` of 0, and the sale at `end` itself is in, while the one a millisecond later
  // isn't.
  expect(ventes.map(({ id }) => id)).toEqual([...ids.slice(1, 38), 'new']);
  // Just v1, which was cancelled during the reading.
  expect(ventes.filter(({ annule }) => annule)).toHaveLength(1);
});

test('a report has one row for a payment mode that gives way to the house’s own while it reads', async () => {
  addMode('own', 'especes');
  for (let i = 0; i < 20; i++)
    sellVente({ dateCreation: start, paiements: [{ montant: 1, modePaiementId: 'own' }] });
  let time = 0;
  vi.spyOn(Date, 'now').mockImplementation(() => (time += 20));
  const reading = DashboardService.getPaymentModesVentilationForPeriod(start, end);
  await new Promise((resolve) => setTimeout(resolve, 5));
  removeLocalModesSupersededByPull([{ id: 'Cash', type: 'especes' }]);
  addMode('Cash', 'especes');
  // All 20 payments of 1 end up under the new mode, without a remaining row for the old one.
  expect((await reading).map(({ mode, montant }) => [mode, montant])).toEqual([['Cash', 20]]);
});

test('a year is read in small parts, and no further once nobody wants it any more', async () => {
  // Months count from 0, so 2 is March.
  const day = (number: number) => new Date(2025, 2, number);
  for (let number = 1; number <= 20; number++) sellVente({ dateCreation: day(number) });
  const rows = vi.spyOn((RealmService.getRealm() as RegisterStore).memory, 'rows');
  const ended = new AbortController();
  // Gives up as soon as half of the period is read.
  const onProgress = vi.fn((share: number) => share >= 0.5 && ended.abort());
  const read = readVentes(
    { start: day(1), end: new Date(day(21).getTime() - 1) },
    { signal: ended.signal, onProgress },
  );
  await expect(read).rejects.toThrow('abort');
  const asked = rows.mock.calls.filter(([sql]) => sql.includes('FROM "Ticket" WHERE'));
  // Twenty days make 240 parts of two hours, and half of them are 120. A count near 240 would mean
  // that the reading went on after the abort.
  expect(asked).toHaveLength(121);
  // Beside the limits of the whole period, those of a part would be of no use.
  for (const [, values] of asked) {
    // Numbers above 1e12 are times in milliseconds, from 2001 on; smaller values of the query are
    // left out.
    const limits = values!.filter((value) => Number(value) > 1e12).map(Number);
    expect(Math.max(...limits) - Math.min(...limits)).toBeLessThan(7_200_000);
  }
});

test('an empty answer after a failure says so', async () => {
  expectConsole('Erreur lors du calcul des statistiques de la période');
  const quiet = await DashboardService.getPeriodStats(start, end);
  // Without any sale the averages are 0, not the NaN of a division by zero.
  expect(requireResult(quiet)).toMatchObject({
    totalCA: 0,
    panierMoyen: 0,
    prixMoyenParArticle: 0,
    date: start,
  });
  RealmService.close();
  const failed = await DashboardService.getPeriodStats(start, end);
  // The two answers look the same, and only `requireResult` can tell the failed one from a quiet
  // day.
  expect(failed).toEqual(quiet);
  expect(() => requireResult(failed)).toThrow("Realm n'est pas initialisé");
  await RealmService.init();
});

// The sign follows the value before it's rounded: -0.04 reads as -0.0% and counts as a loss,
// whereas 0 counts as positive.
test.each([
  [12.345, '+12.3%', true],
  [0.25, '+0.3%', true],
  [0, '+0.0%', true],
  [-0.04, '-0.0%', false],
  [-4.96, '-5.0%', false],
])('a change of %f reads %s', (variation, value, isPositive) => {
  expect(DashboardService.formatVariation(variation)).toEqual({ value, isPositive });
});
