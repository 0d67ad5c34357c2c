/*
 * Plays evenings at two registers whose dishes are served in courses, and checks that the kitchen
 * makes what is on the tables, and nothing twice. The slips never reach a printer: a mocked outbox
 * puts them into `waiting`, `renewSlips` drops from there what was taken off, and `print` hands
 * the rest to the kitchen. `play` runs an evening, calls the courses that are left, prints, and
 * compares what was made with the bills and with `ordered`. Registers, `waiting` and `ordered`
 * outlive a test, so each has to leave them as the next one needs them.
 */
import fc from 'fast-check';
import { afterAll, beforeAll, expect, test, vi } from 'vitest';
import type { Slip } from '../printing/slips/makeSlips';
import { PlayedHouse } from '../testing/apart/PlayedHouse';
import { PlayedKitchen } from '../testing/apart/PlayedKitchen';
import { PlayedRegister } from '../testing/apart/PlayedRegister';
import { ordered, pick, storeAgain, taps } from '../testing/apart/taps';
import { waitingDishes } from '../tickets/copies/knownCourses';

/** Random evenings with courses: `RUNS=500 npx vitest run courses.test`; `STEPS='[…]'` plays some steps again. */
type Step = readonly [name: string, who: number, x: number, y: number];

const registers: PlayedRegister[] = [];
/**
 * Made anew by `play`. A test that prints without `play` has to make one itself first, or `print`
 * reads the kitchen of an earlier test.
 */
let kitchen: PlayedKitchen;
/** What each register's printers haven't printed yet. */
const waiting = new Map<PlayedRegister, readonly (Slip & { readonly creeLe: number })[]>();
/**
 * A register without an entry has nothing waiting; that is the case at the start and after each
 * `waiting.clear()`.
 */
const waitingAt = (register: PlayedRegister) => waiting.get(register) ?? [];
beforeAll(async () => {
  for (const code of [1, 2]) {
    const register = await PlayedRegister.start(code);
    // Gives the `reroute` step a second station to send dishes to.
    register.own.addPrepStation('bar', { host: '127.0.0.1', port: 1 });
    // `vi.mocked` only changes the type, so `add` has to be a mock already. The slips join those
    // that wait, stamped with the time, and true is returned as if the outbox had taken them.
    vi.mocked(register.own.slipOutbox.add).mockImplementation(async (slips) => {
      const creeLe = Date.now();
      waiting.set(register, [...waitingAt(register), ...slips.map((slip) => ({ ...slip, creeLe }))]);
      return true;
    });
    registers.push(register);
  }
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'] });
});
afterAll(async () => {
  vi.useRealTimers();
  for (const each of registers) await each.close();
});

/** What was taken off meanwhile leaves the slips that wait. */
function renewSlips(): void {
  // Has to run after `calm`: a dish taken off at the other register can leave the slips here only
  // once this register has heard of it.
  for (const each of registers) waiting.set(each, each.own.withoutTakenOff(waitingAt(each)));
}

function print(): void {
  // Both registers print into the same kitchen, and the slips are cleared afterwards so that none
  // is read twice.
  for (const each of registers) kitchen.read(waitingAt(each));
  waiting.clear();
}

/** Calls the next course of an order, as its button does. False when there is none. */
async function call(at: PlayedRegister, order: PlayedRegister['open'][number]): Promise<boolean> {
  // Orders without a table have no course to call here. The order is stored again first, then
  // loaded by its id as well, because a table can hold more than one order.
  const { own } = at;
  const { id, table } = order;
  if (!table) return false;
  await storeAgain(at, order);
  own.TicketLoadingService.loadPendingTicketForTable(table, { ticketId: id });
  // Reads the cart, so it must come before `forgetSale` empties the sale.
  const niveau = own.nextCourse(at.cart, own.SuiteService.getSuitesAppelees(id));
  own.forgetSale();
  // Null alone means that no course is left, and it ends the loop in `play`. A plain truth test
  // would also stop at a course 0.
  if (niveau === null) return false;
  await own.ProductionPrintService.printSuiteCall(id, niveau);
  return true;
}

/**
 * The taps come first, so a step below with the same name would replace one of them. 'print'
 * ignores who is named and prints at both registers.
 */
const steps: Readonly<Record<string, (at: PlayedRegister, x: number, y: number) => unknown>> = {
  ...taps,
  print,
  /** Another prep station makes the dishes from now on. */
  reroute(_, x) {
    // Written into the data of each register directly, so both know the new station at once
    // without a frame. An odd x sends the dishes to 'bar', an even one back to 'cuisine'.
    for (const { realm } of registers)
      realm.write(() => {
        realm.find('Famille', 'cuisine')!.centresProduction = [x % 2 ? 'bar' : 'cuisine'];
      });
  },
  /** One more dish for a table, in one of its courses. */
  async serve(at, x, y) {
    const table = pick(['1', '2'], x)!;
    at.own.forgetSale();
    // Adds to the order that the table has; if there is none, loading gives a falsy result and the
    // table is set for a new one.
    if (!at.own.TicketLoadingService.loadPendingTicketForTable(table)) at.own.ticketActions.setTable(table);
    // Courses run from 0 to 2: a step with y 22 serves in course 1, as 22 % 3 = 1.
    at.own.ticketActions.setNiveauCourant(y % 3);
    taps.add!(at, 2 * x + 1, y);
    await taps.store!(at, 0, 0);
  },
  async moveCourse(at, x, y) {
    const order = pick(at.open, x);
    if (!order?.table) return;
    at.own.TicketLoadingService.loadPendingTicketForTable(order.table, { ticketId: order.id });
    taps.course!(at, x + y, y);
    await taps.store!(at, 0, 0);
  },
  async callCourse(at, x) {
    const order = pick(at.open, x);
    if (order) await call(at, order);
  },
};
/**
 * The random test spreads this list twice beside `others`, which makes 14 names of 26; six of
 * these are 'serve'.
 */
const often = ['serve', 'serve', 'serve', 'moveCourse', 'moveCourse', 'callCourse', 'callCourse'];
const others = [
  'splitBill',
  'payPart',
  'pay',
  'reopen',
  'moveDish',
  'mergeTable',
  'changeTable',
  'change',
  'order',
  'deleteOrder',
  'print',
  'reroute',
];

async function play(evening: readonly Step[]): Promise<void> {
  const house = new PlayedHouse(registers);
  kitchen = new PlayedKitchen();
  try {
    for (const [name, who, x, y] of evening) {
      await steps[name]!(registers[who]!, x, y);
      // Frames arrive after each step, so these evenings test the order of actions and not cut
      // links. The tests that need a cut make it themselves.
      house.calm();
      renewSlips();
    }
    const [one] = registers as [PlayedRegister];
    for (const { id } of one.open) {
      // Looked up again on every turn, because `call` stores the order and the entry in `open` may
      // be another one afterwards, or be gone. The loop ends when no course is left to call.
      const find = () => one.open.find((order) => order.id === id);
      for (let order = find(); order && (await call(one, order)); order = find());
    }
    house.calm();
    renewSlips();
    print();
    const { orderIdOf, readOrder } = one.own;
    // A bill that was split off has an id of its own but shares the order id. That is how the
    // sales of guests who have paid from a still open order are found.
    const orderIds = one.open.map(({ id }) => orderIdOf(one.realm, id));
    const parts = one.sales.filter(({ id }) => orderIds.includes(orderIdOf(one.realm, id)));
    // Also what some of the guests have paid.
    const onTables = new Map<string, number>();
    for (const { quantite, sousArticles } of [...one.open, ...parts].flatMap(({ lignes }) => lignes)) {
      const name = sousArticles[0]?.libelle ?? '';
      onTables.set(name, (onTables.get(name) ?? 0) + quantite);
    }
    // Shared dishes leave fractions, whose sums are slightly off: 0.1 + 0.2 gives
    // 0.30000000000000004, which becomes 0.3 here.
    const made = (name: string) => Math.round((kitchen.made.get(name) ?? 0) * 1000) / 1000;
    // What was made must lie between what is on the tables and what was ordered. With 4 ordered
    // and 3 left on bills, 3 or 4 pass, while 2 or 5 fail. If two registers sold the same dish and
    // the bills show 5, the lower limit stays at 4.
    const wrong = [...ordered].flatMap(([name, most]) => {
      // Two registers may have sold the same dish.
      const least = Math.min(most, Math.round((onTables.get(name) ?? 0) * 1000) / 1000);
      return made(name) > most || made(name) < least ? [{ name, least, made: made(name), most }] : [];
    });
    expect(wrong).toEqual([]);
    // The small margin lets rounding of shared dishes pass; a real dish below zero still fails.
    expect([...kitchen.waiting].filter(([, quantity]) => quantity < -0.001)).toEqual([]);
    // Also of what was paid nothing waits that nobody can call any more.
    expect(orderIds.flatMap((id) => waitingDishes(readOrder(one.realm, id)))).toEqual([]);
  } finally {
    house.end();
    // Entries left here would raise `most` for the next evening and let a dish that is made twice
    // pass.
    ordered.clear();
    waiting.clear();
  }
}

test('a dish that is taken off at another register leaves the slip that waits here', async () => {
  const [here, there] = registers as [PlayedRegister, PlayedRegister];
  const house = new PlayedHouse(registers);
  const slips = () => {
    renewSlips();
    return waitingAt(here).map(({ contexte }) => contexte.plats);
  };
  // The two serves go to tables 1 and 2, so that deleting the first order has to remove one slip
  // and leave the other.
  await steps.serve!(here, 0, 1);
  await steps.serve!(here, 1, 1);
  house.calm();
  expect(slips()).toEqual([['2x the'], ['1x the']]);
  // An older register takes no member that it doesn't know, and would ask for it without end.
  const { suivi } = here.own.TicketService._serializeTicketForSync(here.open[0]!.id)!;
  expect(JSON.stringify((suivi as { order: unknown }).order)).not.toMatch(/"(course|off|paidDishes)":/);
  await there.own.TicketService.deleteTicket(there.open[0]!.id);
  house.calm();
  expect(slips()).toEqual([['1x the']]);
  waiting.clear();
  house.end();
});

test('a dish that was told to wait while its course was called elsewhere is made once both know', async () => {
  const [here, there] = registers as [PlayedRegister, PlayedRegister];
  const house = new PlayedHouse(registers);
  const slips = () =>
    registers.map((each) =>
      waitingAt(each).map(({ contexte: { plats, source } }) => [source!.head.banner, ...plats].join(' ')),
    );
  await steps.serve!(here, 0, 1);
  house.calm();
  house.cut(here, there);
  // Drops the slip from the first serving, so that what follows shows only the call and the new
  // dishes.
  waiting.clear();
  await call(here, here.open[0]!);
  await steps.serve!(there, 0, 1);
  // The banner is joined to the dishes with a space, so a slip without one starts with a space: '
  // 2x the'.
  expect(slips()).toEqual([['DEMANDE SUITE 1 - À SUIVRE 1 2x the'], [' 2x the']]);
  waiting.clear();
  house.link(here, there);
  house.calm();
  // The slip is made asynchronously after the frames have arrived. `waitFor` moves the faked
  // timers itself while it retries. The register that called the course tells the kitchen of the
  // two late dishes, and the other stays silent.
  await vi.waitFor(() => expect(slips()).toEqual([['MODIFICATION 2x the'], []]));
  house.calm();
  // Storing the order again at both registers must add no second slip.
  for (const each of registers) await storeAgain(each, each.open[0]!);
  expect(slips()).toEqual([['MODIFICATION 2x the'], []]);
  waiting.clear();
  house.end();
});

test('a dish that was paid while another register called its course is made once', async () => {
  const [here, there] = registers as [PlayedRegister, PlayedRegister];
  const house = new PlayedHouse(registers);
  kitchen = new PlayedKitchen();
  await steps.serve!(here, 0, 1);
  house.calm();
  house.cut(here, there);
  await call(here, here.open[0]!);
  // One of the two that were announced, and one of two that nobody else has heard of.
  await steps.splitBill!(there, 1, 0);
  await steps.serve!(there, 0, 1);
  await steps.splitBill!(there, 1, 1);
  house.link(here, there);
  house.calm();
  // Two rounds, so each register stores the order after hearing what the other did. Moving the
  // clock by 0 runs the timers that are due; a dish announced again would raise a count above 2.
  for (const each of [...registers, ...registers]) {
    await vi.advanceTimersByTimeAsync(0);
    await storeAgain(each, each.open[0]!);
    house.calm();
  }
  print();
  expect([...kitchen.made.values()]).toEqual([2, 2]);
  house.end();
});

test('a dish whose slip is lost is told once more, by the register that splits its bill', async () => {
  const [here, there] = registers as [PlayedRegister, PlayedRegister];
  const house = new PlayedHouse(registers);
  await steps.serve!(here, 0, 1);
  house.calm();
  const [lost] = waitingAt(here);
  waiting.clear();
  // Clearing `waiting` loses the slip, and this tells the register that it never came out. The
  // next register to store the order, here the one that splits the bill, announces the dishes, and
  // the first one must not repeat them.
  await here.own.forgetSlip(lost!.contexte);
  house.calm();
  await steps.splitBill!(there, 0, 0);
  house.calm();
  await storeAgain(here, here.open[0]!);
  expect(registers.map((each) => waitingAt(each).map(({ contexte }) => contexte.plats))).toEqual([
    [],
    [['2x the']],
  ]);
  waiting.clear();
  house.end();
});

const { RUNS = 10, SEED, STEPS } = process.env;
// STEPS is a JSON list of [name, who, x, y]. The other tests in this file still run beside it.
test.runIf(STEPS)('these steps', () => play(JSON.parse(STEPS!)));

test('a dish that has moved and was called is made, though those ordered with it are split and deleted', () =>
  play([
    ['serve', 0, 2, 0],
    ['moveCourse', 0, 0, 4],
    ['moveDish', 0, 0, 83],
    ['callCourse', 0, 9, 0],
    ['change', 0, 0, 39],
    ['deleteOrder', 0, 0, 0],
  ]));

test('a dish that is paid at one register while another one moves it to a later course is made once', () =>
  play([
    ['serve', 0, 0, 9],
    ['splitBill', 1, 0, 0],
    ['moveCourse', 0, 0, 22],
    ['payPart', 1, 0, 0],
    ['splitBill', 1, 0, 0],
    ['serve', 0, 0, 0],
  ]));

// The evenings are kept step by step because the order of split, move and payment makes the case:
// the bill is split before its dish moves and is paid only afterwards.
test.each<[what: string, evening: Step[]]>([
  [
    'some of a dish',
    [
      ['serve', 0, 45, 22],
      ['splitBill', 0, 0, 0],
      ['serve', 0, 7, 1],
      ['moveDish', 0, 0, 0],
      ['moveDish', 0, 0, 0],
      ['payPart', 0, 0, 0],
    ],
  ],
  [
    'all that the other table has',
    [
      ['serve', 0, 4, 1],
      ['splitBill', 0, 0, 0],
      ['serve', 0, 0, 0],
      ['moveDish', 1, 0, 1],
      ['payPart', 0, 0, 0],
    ],
  ],
  [
    'what is reopened afterwards',
    [
      ['serve', 0, 45, 21],
      ['splitBill', 0, 0, 0],
      ['serve', 0, 7, 1],
      ['moveDish', 0, 0, 0],
      ['moveDish', 0, 0, 0],
      ['payPart', 0, 0, 0],
      ['reopen', 0, 0, 0],
      ['store', 0, 0, 0],
    ],
  ],
])('%s is made once, though it moves to another table before a guest pays for it', (_, evening) =>
  play(evening),
);

test('whatever is moved, shared, paid and called, each dish on a table is made, and none twice', async () => {
  // `who` is 0 or 1, for two registers. At least 10 steps are drawn, so that there is usually
  // something served to move, split or call.
  const evening = fc.array(
    fc.tuple(fc.constantFrom(...often, ...often, ...others), fc.nat(1), fc.nat(99), fc.nat(99)),
    { minLength: 10, maxLength: 40, size: 'max' },
  );
  await fc.assert(
    fc.asyncProperty(evening, (each) => play(each)),
    { numRuns: Number(RUNS), ...(SEED && { seed: Number(SEED) }) },
  );
}, 3_600_000);
