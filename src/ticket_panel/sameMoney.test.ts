/*
 * Rings up random carts and checks that the cart, the stored ticket, the printed rows, the VAT
 * table and the closing figures agree on the money. The expected amounts are worked out apart from
 * the program, in whole centimes as BigInt, so binary fractions can't blur them. The first test
 * sells whole carts in two currencies; the second splits a waiting bill among guests while more is
 * ordered. Both share one register, whose sales pile up from run to run.
 */
import fc from 'fast-check';
import { afterAll, beforeAll, expect, test, vi } from 'vitest';
import { ticketActions } from '../cart/ticketActions';
import { ticketStore } from '../cart/ticketStore';
import { tvaApresRemise } from '../cart/vat/tvaApresRemise';
import { exactAmount } from '../data/money/roundToStep';
import { SeparationNoteService } from '../payment/SeparationNoteService';
import type { PartItem } from '../payment/separation/PartItem';
import { TicketFinalizationService } from '../payment/TicketFinalizationService';
import { TicketLoadingService } from '../payment/TicketLoadingService';
import { ProductionPrintService } from '../printing/ProductionPrintService';
import { createTvaCodeMap } from '../printing/receipts/createTvaCodeMap';
import { formatLigneTicket } from '../printing/receipts/formatLigneTicket';
import { tvaRows } from '../printing/receipts/tvaRows';
import { tvaLines } from '../printing/receipts/tvaTable';
import { TicketPrintService } from '../printing/TicketPrintService';
import { DashboardService } from '../reports/DashboardService';
import { addArticle } from '../testing/addArticle';
import { expectConsole } from '../testing/expectConsole';
import { forgetSale } from '../testing/forgetSale';
import { freshRegister, type TestRegister } from '../testing/freshRegister';
import { saveOrder } from '../testing/saveOrder';
import { writeSettings } from '../testing/writeSettings';
import { readTicket } from '../tickets/readTicket';
import { computeDiscount } from './discount/discountArithmetic';
import { prixSansRemise } from './discount/prixSansRemise';

expectConsole('[Imprimante] getImprimanteCaisse');

/** Random carts against whole centimes: `RUNS=5000 npx vitest run sameMoney --testTimeout 0`. */
const { RUNS = 40, SEED } = process.env;
/**
 * Environment values are strings, hence Number. The seed is passed only when given, to repeat a
 * run; otherwise fast-check picks its own.
 */
const options = { numRuns: Number(RUNS), ...(SEED && { seed: Number(SEED) }) };

let register: TestRegister;
beforeAll(async () => {
  // One register for the whole file. Nothing is printed: the receipts are checked through the
  // functions that format them.
  register = await freshRegister();
  vi.spyOn(ProductionPrintService, 'printProductionTickets').mockResolvedValue();
  vi.spyOn(TicketPrintService, 'printTicket').mockResolvedValue(true);
});
afterAll(async () => {
  vi.restoreAllMocks();
  await register.close();
});

const { getRemainder, preparePart, buildConviveParts, explodeLine } = SeparationNoteService;
const cart = () => ticketStore.getSnapshot();

/** From thousandths of a centime to centimes that can be paid; half a step goes up. */
const inSteps = (thousandths: bigint, step: bigint) =>
  ((2n * thousandths + 1000n * step) / (2000n * step)) * step;
/**
 * Tenths of a percent keep the sum whole. 12.5% off 805 centimes: 805 x 875 = 704375 thousandths,
 * which is 704.375 centimes and becomes 705 in steps of 5.
 */
const lessPercent = (centimes: bigint, percent: number, step: bigint) =>
  inSteps(centimes * BigInt(1000 - Math.round(percent * 10)), step);
const money = (centimes: bigint) => Number(centimes) / 100;

/**
 * Prices of article and option are in centimes, the VAT rate and the discount in percent.
 */
type Sold = {
  readonly prix: number;
  readonly quantite: number;
  readonly option: number;
  readonly taux: number;
  readonly pourcent: number;
};
/**
 * About a third of the draws have no discount at all; 12.5 and 33.3 bring in fractions of a
 * percent.
 */
const percent = fc.oneof(fc.constant(0), fc.integer({ min: 1, max: 100 }), fc.constantFrom(12.5, 33.3));
/**
 * Half the prices are multiples of 5 centimes and half are any amount up to 50.00, so that both
 * payable and unpayable prices occur.
 */
const sold: fc.Arbitrary<Sold> = fc.record({
  prix: fc.oneof(
    fc.integer({ min: 1, max: 1000 }).map((n) => 5 * n),
    fc.integer({ min: 1, max: 5000 }),
  ),
  quantite: fc.integer({ min: 1, max: 4 }),
  option: fc.constantFrom(0, 0, 50, 125, 200),
  taux: fc.constantFrom(8.1, 2.6, 20),
  pourcent: percent,
});

/**
 * Adds one line to the cart through the actions of the program and returns what it should cost in
 * centimes, found without them.
 */
function ringUp({ prix, quantite, option, taux, pourcent }: Sold, at: number, step: bigint): bigint {
  const article = addArticle(`plat${at}`, prix / 100);
  // The option has its own VAT rate, so a single line can carry two.
  const sousArticles = option ? [{ libelle: 'SAUCE', prixUnitaire: option / 100, tauxTva: 2.6 }] : [];
  ticketActions.addItem({ ...article, sousArticles }, quantite, null, { tauxTva: taux });
  // The line is rounded once as a whole, not per unit: (253 + 125) x 2 = 756 centimes becomes 755
  // in steps of 5.
  const full = inSteps(BigInt((prix + option) * quantite * 1000), step);
  if (pourcent === 0) return full;
  const line = cart().items.find((item) => item.article.id === article.id)!;
  // The program's own arithmetic turns the percentage into an amount, while the expected value
  // below comes from lessPercent; the two must meet.
  const { adjustedDiscount } = computeDiscount(String(pourcent), 'percent', prixSansRemise(line));
  ticketActions.remiserUnites({ itemId: line.itemId, quantity: quantite, remise: adjustedDiscount });
  return lessPercent(full, pourcent, step);
}

/** What the rows of a receipt's lines add up to. */
function printed(id: string): number {
  const rows = readTicket(id)!.lignes.flatMap((ligne) => formatLigneTicket(ligne, 60).split('\n'));
  // Rows about the discount or the original price are skipped, as the line's own amount already
  // has the discount taken off. Other rows count when they end in an amount with its currency.
  const amounts = rows.flatMap((row) =>
    /Remise|Prix original/.test(row)
      ? []
      : [...row.matchAll(/(-?\d+\.\d\d) (CHF|€|EUR)$/g)].map(([, amount]) =>
          Math.round(Number(amount) * 100),
        ),
  );
  return amounts.reduce((sum, amount) => sum + amount, 0) / 100;
}

const inCentimes = (amount: string | number) => Math.round(Number(amount) * 100);

/** In all sales so far. */
let taken = 0n;

test.each([
  ['CHF', 5n],
  ['EUR', 1n],
] as const)('in %s each sale costs the same on all pages', async (devise, step) => {
  writeSettings({ devise_defaut: devise });
  await fc.assert(
    fc.asyncProperty(fc.array(sold, { minLength: 1, maxLength: 5 }), percent, async (lines, pourcent) => {
      // Empties the cart for this run, but the earlier sales stay in the register.
      forgetSale();
      // The sum also fills the cart, so it must run before the discount and the checks.
      const subtotal = lines.reduce((sum, line, at) => sum + ringUp(line, at, step), 0n);
      if (pourcent)
        ticketActions.setRemiseGlobale({ type: 'pourcentage', valeur: pourcent, libelle: 'Club' });
      // The discount on the whole cart is taken off the subtotal that is already rounded, and the
      // result is rounded again.
      const total = money(pourcent ? lessPercent(subtotal, pourcent, step) : subtotal);
      expect(cart()).toMatchObject({ subtotal: money(subtotal), total });
      const { id } = await TicketFinalizationService.finalizeTicket({
        ...cart(),
        paiements: [{ montant: total, modePaiement: { id: 'cash' } }],
      });
      const sale = readTicket(id)!;
      expect(sale.totalTTC).toBe(total);
      // Carries on from CHF into EUR, because the closing figures below cover both.
      taken += BigInt(Math.round(total * 100));
      // The lines print the subtotal; the discount on the whole cart isn't in them.
      expect(printed(id)).toBe(money(subtotal));
      const onPaper = tvaRows(sale).reduce((sum, { tva }) => sum + tva, 0);
      expect(tvaApresRemise(cart())).toBeCloseTo(onPaper, 8);
      // Skips the heading. The last three columns are gross, net and VAT, and the rounded net and
      // VAT must add up to the gross. The row is compared along with it so that a failure shows
      // its text.
      for (const row of tvaLines(sale, new Map(), 60).slice(1)) {
        const [ttc, ht, tva] = row.split(/ +/).slice(-3).map(inCentimes);
        expect([row, ht! + tva!]).toEqual([row, ttc]);
      }
      // The receipt puts its letters in brackets and the cart doesn't. With a single rate, the
      // cart has no letters at all.
      const codes = [...createTvaCodeMap(sale.lignes)];
      expect([...cart().tauxTvaMapping].map(([taux, letter]) => [taux, `(${letter})`])).toEqual(
        codes.length > 1 ? codes : [],
      );
    }),
    options,
  );
  // Nearly 28 hours to either side of now, enough to hold all sales of the run.
  const [start, end] = [new Date(Date.now() - 1e8), new Date(Date.now() + 1e8)];
  const { stats, familyVentilation, tvaVentilation } = await DashboardService.getClosingFigures(start, end);
  expect(stats.totalCA).toBe(money(taken));
  expect(exactAmount(stats.totalBrut - stats.totalRemises)).toBe(stats.totalCA);
  expect(familyVentilation[0]!.montant).toBe(stats.totalCA);
  expect(tvaVentilation.total.montantTTC).toBeCloseTo(stats.totalCA, 6);
  // Covers the total as well as each rate: net and VAT, rounded separately, must still add up to
  // the gross.
  for (const { montantHT, montantTVA, montantTTC } of Object.values(tvaVentilation))
    expect(inCentimes(montantHT.toFixed(2)) + inCentimes(montantTVA.toFixed(2))).toBe(
      inCentimes(montantTTC.toFixed(2)),
    );
});

/**
 * What may happen to a waiting bill: more is ordered, one of several guests pays, or one share of
 * a line is paid. The key that is present tells which.
 */
type Step =
  | { readonly order: readonly Sold[] }
  | { readonly guests: number }
  | { readonly line: number; readonly shares: number };
const step: fc.Arbitrary<Step> = fc.oneof(
  fc.record({ order: fc.array(sold, { minLength: 1, maxLength: 3 }) }),
  fc.record({ guests: fc.integer({ min: 2, max: 6 }) }),
  fc.record({ line: fc.nat(9), shares: fc.integer({ min: 1, max: 6 }) }),
);

/** The dish is ordered in two rounds, and what is left of it after a sixth was paid isn't quite five sixths. */
const SIXTHS: [Sold[], number, Step[]] = [
  [
    { prix: 253, quantite: 2, option: 125, taux: 8.1, pourcent: 1 },
    { prix: 5, quantite: 1, option: 0, taux: 8.1, pourcent: 0 },
  ],
  1,
  [
    {
      order: [
        { prix: 1, quantite: 1, option: 0, taux: 8.1, pourcent: 12.5 },
        { prix: 5, quantite: 1, option: 0, taux: 8.1, pourcent: 0 },
      ],
    },
    { guests: 6 },
    { guests: 2 },
  ],
];

test('a bill costs less by just what each guest pays, also when more is ordered in between', async () => {
  writeSettings({ devise_defaut: 'CHF' });
  // A bill that is paid in full is no longer there, which counts as nothing due.
  const due = (id: string) => readTicket(id)?.totalTTC ?? 0;
  // Pays the given items as a sale of their own and checks that its total and what is still due
  // make up the former amount.
  async function pay(id: string, items: readonly PartItem[]): Promise<void> {
    const before = due(id);
    const part = preparePart(id, items);
    const sale = await part.encaisser({ paiements: [{ montant: part.total, modePaiement: { id: 'cash' } }] });
    expect(printed(sale.id)).toBeCloseTo(part.subtotal, 8);
    expect(part.total + due(id)).toBeCloseTo(before, 8);
  }
  await fc.assert(
    fc.asyncProperty(
      fc.array(sold, { minLength: 1, maxLength: 3 }),
      percent,
      fc.array(step),
      async (first, pourcent, steps) => {
        forgetSale();
        if (pourcent)
          ticketActions.setRemiseGlobale({ type: 'pourcentage', valeur: pourcent, libelle: 'Club' });
        for (const [at, line] of first.entries()) ringUp(line, at, 5n);
        const id = await saveOrder('7');
        for (const next of steps) {
          // Read anew for each step, since the step before may have changed lines and quantities.
          const { items } = getRemainder(id);
          if (items.length === 0) break;
          // Only the first guest pays; the shares of the others stay on the bill for later steps.
          if ('guests' in next) await pay(id, buildConviveParts(items, next.guests)[0]!.items);
          else if ('line' in next)
            await pay(id, [explodeLine(items[next.line % items.length]!, next.shares)[0]!]);
          else {
            // Brings the bill back into the cart, which must cost what is due before anything is
            // added. Saving it again keeps its id.
            TicketLoadingService.loadPendingTicketForTable('7');
            expect(cart().total).toBe(due(id));
            // Numbering starts again at 0, so a later round orders the same article ids as the
            // first, perhaps at another price.
            for (const [at, line] of next.order.entries()) ringUp(line, at, 5n);
            const { total } = cart();
            await saveOrder('7');
            expect(due(id)).toBe(total);
          }
        }
        // Whatever the steps have left is paid at once, after which the bill must be gone.
        if (readTicket(id)) await pay(id, getRemainder(id).items);
        expect(readTicket(id)).toBeNull();
      },
    ),
    { ...options, examples: [SIXTHS] },
  );
});
