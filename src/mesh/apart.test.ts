/*
 * Plays sales at three registers that lose and regain their links, then checks that they hold the
 * same bills, sales and kitchen slips. The hand-written tests cut and link the registers around a
 * known conflict and compare exact totals. The random ones draw steps, which `follow` runs one at
 * a time; `play` adds the checks at the end. The three registers are started once and shared by
 * the whole run, so a test wraps them in a new `PlayedHouse` and has to end it before the next one
 * begins.
 */
import fc from 'fast-check';
import { afterAll, beforeAll, expect, test, vi } from 'vitest';
import { PlayedHouse } from '../testing/apart/PlayedHouse';
import { PlayedRegister } from '../testing/apart/PlayedRegister';
import { ordered, pick, storeAgain, taps } from '../testing/apart/taps';

/**
 * Random days of three registers: `RUNS=1000 npx vitest run apart.test`. What fails is shrunk to a few steps; `STEPS='[…]'`
 * plays these again.
 */
type Step = readonly [name: string, who: number, x: number, y: number];

/**
 * Steps that nobody taps: what happens to the links and frames between registers. `follow` picks
 * `other` with the step's x and passes the step's y as `x` here, so ['deliver', 0, 1, 8] arrives
 * with 8.
 */
const troubles: Readonly<
  Record<string, (house: PlayedHouse, at: PlayedRegister, other: PlayedRegister, x: number) => void>
> = {
  cut: (house, at, other) => house.cut(at, other),
  link: (house, at, other) => house.link(at, other),
  // The last argument runs from 1 to 9 and is never 0: a step's y of 8 gives 9, and a y of 9 gives
  // 1 again.
  deliver: (house, at, other, x) => house.deliver(at, other, 1 + (x % 9)),
  deliverAgain: (house, _at, _other, x) => house.deliverAgain(x),
  answer: (_house, at) => at.own.tellWaiting(),
};

/**
 * A step's `who` is an index into this list, 0 to 2, while the codes that the registers are
 * started with are 1 to 3.
 */
const registers: PlayedRegister[] = [];
beforeAll(async () => {
  for (const code of [1, 2, 3]) registers.push(await PlayedRegister.start(code));
  // Faked after the registers have started, so starting still runs on real timers. Just these two
  // are replaced: promises and `Date` go on as usual, and the awaits in the steps need no clock to
  // be moved.
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'] });
});
afterAll(async () => {
  // Real timers come back first, so that a close that waits for a timeout can't hang on a clock
  // that nobody moves.
  vi.useRealTimers();
  for (const each of registers) await each.close();
});

/** Of each dish that is on bills how much there is, and how much of it was announced. */
const served = () =>
  [...registers[0]!.billed()].map(([name, bills]) => ({
    name,
    bills,
    slips: registers.reduce((sum, { cooked }) => sum + (cooked.get(name) ?? 0), 0),
  }));

/**
 * Runs the steps strictly in turn, as each builds on what the one before has left at the
 * registers. `afterEach` sees the house after every step, whether it was a tap or a trouble.
 */
async function follow(
  house: PlayedHouse,
  steps: readonly Step[],
  afterEach = (_house: PlayedHouse): void => {},
): Promise<void> {
  for (const [name, who, x, y] of steps) {
    const at = registers[who]!;
    // The taps are looked up first and are awaited; the troubles run synchronously. A name that is
    // in neither table throws, which shows a typing error in STEPS at once.
    if (name in taps) await house.tap(at, () => taps[name]!(at, x, y));
    else troubles[name]!(house, at, pick(registers, x)!, y);
    afterEach(house);
  }
}

/**
 * The order matters: `served` reads the bills of the first register alone, and these speak for the
 * others only once the agreement is checked. The orders are stored again before the slips are
 * counted, so that a dish not yet announced gets its slip.
 */
async function play(steps: readonly Step[], afterEach?: (house: PlayedHouse) => void): Promise<void> {
  const house = new PlayedHouse(registers);
  try {
    await follow(house, steps, afterEach);
    house.expectAgreement();
    // Whoever stores an order next tells the kitchen what it doesn't know.
    for (const order of registers[0]!.open) await storeAgain(registers[0]!, order);
    // Fails for a dish on a bill that has no slip anywhere. Too few or too many slips pass here,
    // since registers that were apart may each have announced the same dish; the last test is
    // stricter.
    expect(served().filter(({ slips }) => slips === 0)).toEqual([]);
  } finally {
    // Runs after a failure too: while fast-check shrinks, it calls `play` again and again on the
    // same registers, and a house left open would spoil the next attempt.
    house.end();
  }
}

const { RUNS = 10, SEED, STEPS } = process.env;
/**
 * Without SEED the key is left out altogether and fast-check chooses a seed of its own. SEED=0
 * still counts, because '0' is a string that isn't empty.
 */
const options = { numRuns: Number(RUNS), ...(SEED && { seed: Number(SEED) }) };
/**
 * A name that is passed several times is drawn that much more often. Without the size 'max',
 * fast-check would keep the lists far shorter than `maxLength` allows.
 */
const stepsOf = (maxLength: number, ...names: readonly string[]) =>
  fc.array(fc.tuple(fc.constantFrom(...names), fc.nat(2), fc.nat(99), fc.nat(99)), {
    maxLength,
    size: 'max',
  });
const often = ['order', 'order', 'order', 'order', 'add', 'sell', 'pay', 'reopen', 'change'];

// Each expected row is table, `termine` and total, open orders before sales. Unpaid, the table
// owes 2 × 6.5 + 7 + 9 = 29. When b sells what it knows, 13 + 7 = 20 is paid, and the 9 that a
// added meanwhile stays open.
test.each([
  ['both order more', false, [['8', 0, 29]]],
  [
    'one is paid there, the other orders more',
    true,
    [
      ['8', 0, 9],
      ['8', 1, 20],
    ],
  ],
])('a table that two registers serve apart from each other: %s', async (_, isPaid, expected) => {
  const house = new PlayedHouse(registers);
  const [a, b, c] = registers as [PlayedRegister, PlayedRegister, PlayedRegister];
  // The article is added at all three registers, though just one serves it. What the table already
  // has is loaded first, so the new item joins that order.
  const serve = async (at: PlayedRegister, id: string, prix: number, quantity = 1) => {
    for (const { own } of registers) own.addArticle(id, prix);
    at.own.TicketLoadingService.loadPendingTicketForTable('8');
    at.own.ticketActions.setTable('8');
    at.own.ticketActions.addItem({ id, nom: id, prix }, quantity, null, { tauxTva: 8.1 });
    await taps.store!(at, 0, 0);
  };
  await serve(a, 'biere', 6.5, 2);
  house.calm();
  // Cuts b from both others while a and c stay linked. This comes after `calm`, so b knows the
  // first order and adds to it.
  for (const other of [a, c]) house.cut(b, other);
  await serve(b, 'gateau', 7);
  if (isPaid) {
    b.own.TicketLoadingService.loadPendingTicketForTable('8');
    await taps.sell!(b, 0, 0);
  }
  await serve(a, 'potage', 9);
  house.linkAll();
  house.calm();
  house.end();
  for (const each of registers)
    expect(
      [...each.open, ...each.sales].map(({ table, termine, totalTTC }) => [table, termine, totalTTC]),
    ).toEqual(expected);
});

/** What is due, by its table, and what was paid. */
const bills = ({ open, sales }: PlayedRegister) => [
  ...open.map(({ table, totalTTC }) => `${table}: ${totalTTC}`),
  ...sales.map(({ totalTTC }) => `paid: ${totalTTC}`),
];
/**
 * Table 1 owes 3 × 4 = 12 and table 2 owes 4; the expected bills of the tests below are made from
 * these two sums.
 */
async function serveTables(at: PlayedRegister): Promise<void> {
  for (const [table, quantity] of [
    ['1', 3],
    ['2', 1],
  ] as const) {
    at.own.ticketActions.setTable(table);
    at.own.ticketActions.addItem({ id: 'cafe', nom: 'x', prix: 4 }, quantity, null, { tauxTva: 8.1 });
    await taps.store!(at, 0, 0);
  }
}
/**
 * The taps take an order by its place in `open`, which shifts when orders are sold or merged, so
 * it is looked up right before use. It is -1 if the table has no order.
 */
const placeOf = ({ open }: PlayedRegister, table: string) => open.findIndex((order) => order.table === table);
const payTable = (at: PlayedRegister, table: string) => taps.pay!(at, placeOf(at, table), 0);
async function payShare(at: PlayedRegister): Promise<void> {
  await taps.splitBill!(at, placeOf(at, '1'), 0);
  await taps.payPart!(at, 0, 0);
}
const moveTable = (at: PlayedRegister) => taps.changeTable!(at, 0, 1);

// The expected lines are in the order of a plain text sort, so 'paid: 12' stands before 'paid: 4'.
// The last number is how many double sales each register has to report.
test.each<[string, (at: PlayedRegister) => unknown, (at: PlayedRegister) => unknown, string[], number]>([
  [
    'each sell a share of one bill',
    payShare,
    async (at) => {
      await payShare(at);
      await payShare(at);
    },
    ['2: 4', 'paid: 4', 'paid: 4', 'paid: 4'],
    0,
  ],
  [
    'sell a share and the whole bill',
    payShare,
    (at) => payTable(at, '1'),
    ['2: 4', 'paid: 12', 'paid: 4'],
    1,
  ],
  [
    'sell a table, and merge it into another one',
    (at) => payTable(at, '1'),
    moveTable,
    ['2: 4', 'paid: 12'],
    0,
  ],
  ['sell a share, and merge the table into another one', payShare, moveTable, ['2: 12', 'paid: 4'], 0],
  [
    'sell a table, and the one that it was merged into',
    (at) => payTable(at, '1'),
    async (at) => {
      // Here b sells 12 + 4 = 16 as table 2, while a has sold the 12 of table 1. Both sales stand,
      // and the 12 that were paid twice are reported once.
      await moveTable(at);
      await payTable(at, '2');
    },
    ['paid: 12', 'paid: 16'],
    1,
  ],
  [
    'merge a table into two others, of which one is sold',
    async (at) => {
      await moveTable(at);
      await payTable(at, '2');
    },
    (at) => taps.changeTable!(at, 0, 2),
    ['paid: 16'],
    0,
  ],
])(
  'two registers that are apart %s: nobody pays again unless it is told',
  async (_, here, there, expected, told) => {
    const [a, b, c] = registers as [PlayedRegister, PlayedRegister, PlayedRegister];
    // Played twice, so that the outcome can't depend on whose news reaches c first.
    for (const heardFirst of [a, b]) {
      const house = new PlayedHouse(registers);
      await serveTables(a);
      house.calm();
      for (const one of registers) for (const other of registers) house.cut(one, other);
      await here(a);
      await there(b);
      house.link(c, heardFirst);
      house.calm();
      house.linkAll();
      house.calm();
      house.end();
      for (const each of registers) {
        expect(bills(each).sort()).toEqual(expected);
        // Asked of all three registers: c, which sold nothing itself, has to report the double
        // sale as well.
        expect(each.own.soldTwice()).toHaveLength(told);
      }
    }
  },
);

// Nothing is cut here. The conflict comes from the split that a has begun and still holds while b
// acts. In the first case 12 + 4 is paid for a bill of 12 and told once; in the second, 12 + 4 - 4
// leaves 12 on table 2.
test.each<[string, (at: PlayedRegister) => unknown, string[], number]>([
  ['sells the whole bill', (at) => payTable(at, '1'), ['2: 4', 'paid: 12', 'paid: 4'], 1],
  ['merges the table into another one', moveTable, ['2: 12', 'paid: 4'], 0],
])('a guest pays a share while another register %s', async (_, there, expected, told) => {
  const [a, b] = registers as [PlayedRegister, PlayedRegister];
  const house = new PlayedHouse(registers);
  await serveTables(a);
  house.calm();
  await taps.splitBill!(a, placeOf(a, '1'), 0);
  await there(b);
  house.calm();
  await taps.payPart!(a, 0, 0);
  house.calm();
  house.end();
  for (const each of registers) {
    expect(bills(each).sort()).toEqual(expected);
    expect(each.own.soldTwice()).toHaveLength(told);
  }
});

// Four at 4 less 4 make 12, so each dish costs 3. With one moved to table 2 and one to table 3,
// the totals are 6, 3 and 3.
test('dishes of a discounted line have each the same off, also where two registers have moved one, apart from each other', async () => {
  const house = new PlayedHouse(registers);
  const [a, b] = registers as [PlayedRegister, PlayedRegister];
  a.own.ticketActions.setTable('1');
  a.own.ticketActions.addItem({ id: 'cafe', nom: 'x', prix: 4 }, 4, null, { tauxTva: 8.1, remiseDirecte: 4 });
  await taps.store!(a, 0, 0);
  house.calm();
  house.cut(a, b);
  await taps.moveDish!(a, 0, 1);
  await taps.moveDish!(b, 0, 2);
  house.linkAll();
  house.calm();
  house.end();
  for (const { own } of registers) {
    const owed = ['1', '2', '3'].map((table) => {
      own.TicketLoadingService.loadPendingTicketForTable(table);
      const { items, total } = own.ticketStore.getSnapshot();
      const [{ itemId, quantity }] = items as [(typeof items)[0]];
      // One more dish shows which share of the discount the line carries: two for 6 have to become
      // three for 9. The raised quantity is never stored.
      own.ticketActions.updateQuantity('cafe', quantity + 1, null, null, 0, itemId);
      return [total, own.ticketStore.getSnapshot().total];
    });
    own.forgetSale();
    expect(owed).toEqual([
      [6, 9],
      [3, 6],
      [3, 6],
    ]);
  }
});

test('money that was given back after its table had gone into another one stays so, though a register was away', async () => {
  const house = new PlayedHouse(registers);
  const [a, b, c] = registers as [PlayedRegister, PlayedRegister, PlayedRegister];
  await taps.order!(a, 0, 1);
  await taps.order!(a, 0, 2);
  await taps.payAhead!(a, 1, 0);
  house.calm();
  // The money was taken at a, which is now away and still holds the payment when the others have
  // given it back. Linking it again must not bring the payment back, hence 8 due with 0 payments.
  for (const other of [b, c]) house.cut(a, other);
  await taps.changeTable!(c, 1, 0);
  await taps.giveBack!(c, 0, 0);
  house.linkAll();
  house.calm();
  house.end();
  for (const each of registers)
    expect(each.open.map(({ table, totalTTC, paiements }) => [table, totalTTC, paiements.length])).toEqual([
      ['1', 8, 0],
    ]);
});

test('what has paid a sale stays there, though its table and money went to another one at a register that was away', async () => {
  const house = new PlayedHouse(registers);
  const [a, b, c] = registers as [PlayedRegister, PlayedRegister, PlayedRegister];
  await taps.order!(a, 0, 1);
  await taps.order!(a, 0, 2);
  await taps.payAhead!(a, placeOf(a, '1'), 0);
  house.calm();
  // b hears nothing of the sale at a and moves the same table with its prepaid money. In the end
  // the sale of 4 keeps both payments, and the open order of 4 has none.
  for (const other of [a, c]) house.cut(b, other);
  await payTable(a, '1');
  await moveTable(b);
  house.linkAll();
  house.calm();
  house.end();
  for (const { open, sales } of registers)
    expect([...open, ...sales].map(({ totalTTC, paiements }) => [totalTTC, paiements.length])).toEqual([
      [4, 0],
      [4, 2],
    ]);
});

test('three registers that sell one order, unheard by each other, agree on whose sale has what was paid before', async () => {
  // Register 0 is cut off before the money is paid ahead at 1, so it sells without knowing of it.
  // Then 2, 1 and 0 each sell the same order.
  const steps: readonly Step[] = [
    ['order', 0, 0, 0],
    ['deliver', 0, 1, 8],
    ['deliver', 0, 2, 8],
    ['cut', 0, 1, 0],
    ['cut', 0, 2, 0],
    ['payAhead', 1, 0, 0],
    ['deliver', 1, 2, 8],
    ...([2, 1, 0] as const).map((who): Step => ['pay', who, 0, 0]),
  ];
  // Their ids are made by chance.
  for (let time = 0; time < 8; time++) await play(steps);
});

test.runIf(STEPS)('these steps', () => play(JSON.parse(STEPS!)));

test('registers that were cut off, and whose frames are lost, late or doubled, agree in the end and lose nothing', async () => {
  // Every tap and trouble is in the list once; `often` and the extra 'deliver' raise the odds of
  // ordinary selling and of frames that arrive.
  const everything = stepsOf(60, ...Object.keys(taps), ...Object.keys(troubles), ...often, 'deliver');
  await fc.assert(
    fc.asyncProperty(everything, (steps) => play(steps)),
    options,
  );
}, 3_600_000);

test('one that goes back to a backup, and sells on before it hears of the others, agrees with them and with its drawer', async () => {
  const money = ['order', 'order', 'payAhead', 'payAhead', 'giveBack', 'pay', 'splitBill', 'payPart'];
  const changes = ['cancelOrReactivate', 'correctPayment', 'moveDish', 'changeTable', 'cut', 'link'];
  const steps = stepsOf(15, ...money, ...changes);
  // The seed stays 1 unless SEED is given, because `options` is spread after it.
  await fc.assert(
    fc.asyncProperty(steps, steps, steps, fc.nat(2), async (before, since, after, who) => {
      const house = new PlayedHouse(registers);
      const restored = registers[who]!;
      const hearAll = () => {
        house.linkAll();
        house.calm();
      };
      try {
        await follow(house, before);
        hearAll();
        // The backup is made when all have heard of `before`. What happens in `since` is then
        // known to the others but gone from the restored register.
        restored.backUp();
        await follow(house, since);
        hearAll();
        // Cut before the restore, so that the register can sell on from its old state before any
        // news reaches it.
        for (const other of registers) house.cut(restored, other);
        await restored.restore();
        await follow(house, after);
        house.expectAgreement();
      } finally {
        house.end();
      }
    }),
    { seed: 1, ...options },
  );
}, 3_600_000);

test('as long as they are linked, each dish is on one bill and one slip', async () => {
  // What is sold on another register while a guest pays for it is paid twice.
  const inTurn = Object.keys(taps).filter((name) => name !== 'payPart');
  // Lets all frames arrive after every step, so that no tap works on stale bills.
  const stayLinked = (house: PlayedHouse) => {
    house.calm();
    for (const { own } of registers) own.joinOpenCart();
  };
  await fc.assert(
    fc.asyncProperty(stepsOf(60, ...inTurn, ...often), async (steps) => {
      await play(steps, stayLinked);
      // Takes bills ≤ slips ≤ ordered. With 3 ordered and 1 taken off again, 2 or 3 slips pass,
      // while 1 or 4 fail. A dish that `ordered` doesn't know isn't judged.
      const isOnce = ({ name, bills, slips }: ReturnType<typeof served>[number]) =>
        !ordered.has(name) || (bills <= slips && slips <= ordered.get(name)!);
      expect(served().filter((dish) => !isOnce(dish))).toEqual([]);
    }),
    options,
  );
}, 3_600_000);
