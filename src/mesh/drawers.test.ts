/*
 * Plays days of sales, refunds and cut links on three registers and checks how much cash the
 * drawers of bar and counter should hold in the end. Each row gives the two sums and a function
 * that plays the day; the test at the bottom runs it in a new PlayedHouse over the same registers.
 * The standard order is 12.00, of which one payment ahead takes 1.00, so the sums tell which
 * payment was counted where. The phone has no session, so the cash it gives back has to be taken
 * off another register's drawer.
 */
import { afterAll, beforeAll, expect, test, vi } from 'vitest';
import { expectedCash } from '../testing/apart/moneyOf';
import { PlayedHouse } from '../testing/apart/PlayedHouse';
import { PlayedRegister } from '../testing/apart/PlayedRegister';
import { taps } from '../testing/apart/taps';

/** Two registers with a drawer each, and the waiter's phone, which has none. */
const registers: PlayedRegister[] = [];
beforeAll(async () => {
  // Started one after the other, so that the places in the list follow the codes: bar 1, counter
  // 2, phone 3.
  for (const code of [1, 2, 3]) registers.push(await PlayedRegister.start(code));
  // Just the timeouts are faked, and only once the registers have started; new Date() in the
  // sessions below still gives the real time.
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'] });
});
afterAll(async () => {
  vi.useRealTimers();
  for (const each of registers) await each.close();
});

/**
 * Fixes the name and the two numbers now and takes the register later, so one tap can be made at
 * whichever register a day needs. A name that isn't in taps throws only when the tap is made.
 */
const tap =
  (name: string, x = 0, y = 0) =>
  (at: PlayedRegister) =>
    taps[name]!(at, x, y);
/** For 12.00. */
const order = tap('order', 2, 1);
const payOneAhead = tap('payAhead');
const giveBack = tap('giveBack');
const payRest = tap('pay');
/**
 * One tap for both ways: it cancels a sale that stands and brings back a cancelled one. Which of
 * the two happens depends on what the tapped register has heard so far, so the calm() between two
 * taps matters.
 */
const cancelOrReactivate = tap('cancelOrReactivate');
const bookByCard = tap('correctPayment');

type Day = (
  house: PlayedHouse,
  ...at: [bar: PlayedRegister, counter: PlayedRegister, phone: PlayedRegister]
) => unknown;

async function sellAtBar(house: PlayedHouse, bar: PlayedRegister): Promise<void> {
  await order(bar);
  await payRest(bar);
  house.calm();
}

async function payAheadAtBar(house: PlayedHouse, bar: PlayedRegister): Promise<void> {
  await order(bar);
  await payOneAhead(bar);
  house.calm();
}

/**
 * Leaves this register with a single session under the id that other rows use for the bar's own.
 * Two registers then hold a session of the same id, and their cash must still be kept apart.
 */
function beginWithBackupOfBar({ realm, own }: PlayedRegister): void {
  realm.write(() => {
    realm.deleteAll('SessionCaisse');
    realm.create('SessionCaisse', { id: 'session 1', statut: 'ouverte', dateOuverture: new Date() });
    own.noterRestauration(realm, 1);
  });
}

function beginNextSession({ realm }: PlayedRegister): void {
  realm.write(() => {
    // Closes what is open first, so that 'evening' is the only open session.
    for (const session of realm.all('SessionCaisse').toArray()) session.statut = 'fermee';
    realm.create('SessionCaisse', { id: 'evening', statut: 'ouverte', dateOuverture: new Date() });
  });
}

/** A phone cancels a sale of the bar while the counter does something else with it, of which the bar hears first. */
async function atOnce(
  house: PlayedHouse,
  [bar, counter, phone]: readonly [PlayedRegister, PlayedRegister, PlayedRegister],
  atCounter: (counter: PlayedRegister) => unknown,
): Promise<void> {
  // All three are apart before anybody acts, so neither the counter nor the phone knows what the
  // other does with the sale.
  for (const other of [counter, phone]) house.cut(bar, other);
  house.cut(counter, phone);
  await atCounter(counter);
  await cancelOrReactivate(phone);
  // Only this link comes back at first, so the bar hears of the counter's act here and of the
  // phone's not before linkAll.
  house.link(bar, counter);
  house.calm();
  house.linkAll();
}

// A sum below zero means that more cash was given back from the drawer than was taken in.
test.each<[string, readonly [bar: number, counter: number], Day]>([
  [
    'each share lies where it was taken',
    [1, 11],
    async (house, bar, counter) => {
      // The bar takes 1.00 of the 12.00 and the counter the other 11.00.
      await payAheadAtBar(house, bar);
      await payRest(counter);
    },
  ],
  [
    'what was paid in advance pays for one sale, also where the rest of an order is heard of by way of a third register',
    [9, 11],
    async (house, bar, counter, phone) => {
      await payAheadAtBar(house, bar);
      // The counter takes the rest while cut off from both. Its link to the bar stays cut to the
      // end of the day, so the news can reach the bar only through the phone.
      for (const other of [bar, phone]) house.cut(counter, other);
      await payRest(counter);
      await tap('order', 1, 1)(bar);
      house.calm();
      house.link(counter, phone);
      house.calm();
      // The bar's 9.00 are the 1.00 from before and 8.00 for this second order; an advance taken
      // off here as well would leave less.
      await payRest(bar);
    },
  ],
  [
    'a sale that another register books by card brought no cash',
    [0, 0],
    async (house, bar, counter) => {
      await sellAtBar(house, bar);
      await bookByCard(counter);
    },
  ],
  [
    'another register gives the money of a cancelled sale out of its own drawer',
    [12, -12],
    async (house, bar, counter) => {
      await sellAtBar(house, bar);
      await cancelOrReactivate(counter);
    },
  ],
  [
    'also where cash had become another kind of mode before it heard of the sale',
    [12, -12],
    async (house, bar, counter) => {
      house.cut(bar, counter);
      await sellAtBar(house, bar);
      const become = (type: string) =>
        counter.realm.write(() => counter.realm.createOrUpdate('ModePaiement', { id: 'cash', type }));
      // The counter hears of the sale and cancels it while its mode 'cash' isn't of type
      // 'especes'. The 12.00 must leave its drawer as cash all the same.
      become('autre');
      house.linkAll();
      house.calm();
      await cancelOrReactivate(counter);
      become('especes');
    },
  ],
  [
    'what a phone cancels leaves the drawer that had it',
    [0, 0],
    async (house, bar, _counter, phone) => {
      await sellAtBar(house, bar);
      await cancelOrReactivate(phone);
    },
  ],
  [
    'and is there again once the phone reactivates it',
    [12, 0],
    async (house, bar, _counter, phone) => {
      await sellAtBar(house, bar);
      await cancelOrReactivate(phone);
      house.calm();
      await cancelOrReactivate(phone);
    },
  ],
  [
    'or in the drawer of whoever reactivates it, before the first one hears of either',
    [0, 12],
    async (house, bar, counter, phone) => {
      await sellAtBar(house, bar);
      // Counter and phone stay linked, so the counter knows of the cancellation when it
      // reactivates the sale. The bar hears of both at linkAll and ends at 12 - 12 = 0.
      for (const other of [counter, phone]) house.cut(bar, other);
      await cancelOrReactivate(phone);
      house.calm();
      await cancelOrReactivate(counter);
      house.linkAll();
    },
  ],
  [
    'which no longer has it once that was a card',
    [0, 0],
    async (house, bar, counter) => {
      await sellAtBar(house, bar);
      await cancelOrReactivate(bar);
      house.calm();
      // The counter takes 12.00 by reactivating and loses them again to the card, while the bar
      // has already given its own back: both end at 0.
      await cancelOrReactivate(counter);
      await bookByCard(counter);
    },
  ],
  [
    'of two that reactivate it at the same moment, one has it',
    [0, 12],
    async (house, bar, counter, phone) => {
      await sellAtBar(house, bar);
      await cancelOrReactivate(bar);
      house.calm();
      // The bar reactivates in a later session than the one that sold. Once the links are back the
      // counter keeps the 12.00, and 'evening' has to end at 0.
      beginNextSession(bar);
      for (const other of [counter, phone]) house.cut(bar, other);
      for (const at of [bar, counter]) await cancelOrReactivate(at);
      house.linkAll();
    },
  ],
  [
    'what is deleted with all sales, and comes back from another register, isn’t counted again',
    [12, 0],
    async (house, bar, counter) => {
      await sellAtBar(house, bar);
      await bar.own.deleteAllSales();
      // The counter still has the sale and tells the bar of it again; the 12.00 that the bar
      // counted at first must not become 24.
      for (const { id } of counter.sales) counter.own.tellOrder(id);
    },
  ],
  [
    'also if this machine has taken the place of a lost one since',
    [12, 0],
    async (house, bar, counter) => {
      await sellAtBar(house, bar);
      bar.realm.write(() => bar.own.noterRestauration(bar.realm, 1));
      await bar.own.deleteAllSales();
      for (const { id } of counter.sales) counter.own.tellOrder(id);
    },
  ],
  [
    'or if the sale is of an earlier version, which noted the session on it alone',
    [12, 0],
    async (house, bar, counter) => {
      await sellAtBar(house, bar);
      for (const { realm } of [bar, counter])
        realm.write(() => {
          // Cleared on both registers, so that the copy that comes back from the counter doesn't
          // carry the session on its payments either.
          for (const paiement of realm.all('PaiementTicket').toArray()) paiement.sessionCaisseId = null;
        });
      await bar.own.deleteAllSales();
      for (const { id } of counter.sales) counter.own.tellOrder(id);
    },
  ],
  [
    'what a phone gives back of an order leaves the drawer that had it, too',
    [0, 0],
    async (house, bar, _counter, phone) => {
      await payAheadAtBar(house, bar);
      await giveBack(phone);
    },
  ],
  [
    'what a phone and another register give back at the same moment both counts, whichever is heard of first',
    [0, -12],
    async (house, bar, counter, phone) => {
      await sellAtBar(house, bar);
      // Both have handed out money without knowing of each other. The counter's refund leaves its
      // own drawer at -12, the phone's is taken off the bar: 12 - 12 = 0.
      await atOnce(house, [bar, counter, phone], cancelOrReactivate);
    },
  ],
  [
    'the cash of a sale that a phone cancels is gone, though another register books it by card at the same moment',
    [-12, 0],
    async (house, bar, counter, phone) => {
      await sellAtBar(house, bar);
      // The bar hears of the card first, which brings its 12 down to 0, and then of the phone's
      // refund, which was made in cash: 0 - 12 = -12.
      await atOnce(house, [bar, counter, phone], bookByCard);
    },
  ],
  [
    'what a phone cancels leaves each drawer that had a share, though one share is booked by card at the same moment',
    [-1, 0],
    async (house, bar, counter, phone) => {
      await payAheadAtBar(house, bar);
      await payRest(counter);
      house.calm();
      // The share booked by card is the bar's 1.00: it goes to 0 and, with the phone's refund, to
      // -1. The counter's 11.00 come and go.
      await atOnce(house, [bar, counter, phone], bookByCard);
    },
  ],
  [
    'what a phone cancels leaves the later session in which the sale had come back',
    [0, 0],
    async (house, bar, _counter, phone) => {
      await sellAtBar(house, bar);
      await cancelOrReactivate(bar);
      // The sale comes back in 'evening', so the phone's refund belongs there: 12 - 12 = 0. Taken
      // off the closed session instead, it would leave 12 in this one.
      beginNextSession(bar);
      await cancelOrReactivate(bar);
      house.calm();
      await cancelOrReactivate(phone);
    },
  ],
  [
    'a payment that was given back, and comes again with a sale of elsewhere, isn’t counted again',
    [0, 11],
    async (house, bar, counter, phone) => {
      await payAheadAtBar(house, bar);
      for (const other of [counter, phone]) house.cut(bar, other);
      await giveBack(bar);
      // The counter doesn't know that the 1.00 went back and takes only 11.00. Its sale brings
      // that payment to the bar again, where 1 - 1 = 0 has to stand.
      await payRest(counter);
      house.linkAll();
    },
  ],
  [
    'a restored session counts the sales that were made in it, and come back',
    [12, 0],
    async (house, bar, counter) => {
      await sellAtBar(house, bar);
      await cancelOrReactivate(bar);
      await sellAtBar(house, bar);
      // After this the counter tells its sales again, and the bar has to arrive at the same sum:
      // 12 - 12 for the cancelled sale and 12 for the other.
      bar.forget();
      for (const { id } of counter.sales) counter.own.tellOrder(id);
    },
  ],
  [
    'a restored session counts the money of a cancelled sale as it was booked when that went back',
    [-12, 12],
    async (house, bar, counter) => {
      await order(counter);
      await payRest(counter);
      house.calm();
      await cancelOrReactivate(bar);
      house.calm();
      await cancelOrReactivate(counter);
      // The counter took 12.00 at the sale and 12.00 at the reactivation, and the card takes one
      // of them away. The bar gave back cash before that, so its -12 stands though the sale it is
      // told of is now one by card.
      await bookByCard(counter);
      house.calm();
      bar.forget();
      for (const { id } of counter.sales) counter.own.tellOrder(id);
    },
  ],
  [
    'a restored session counts what it gave back of a sale, also if another register did so, too',
    [-12, 0],
    async (house, bar, counter, phone) => {
      await order(counter);
      await payRest(counter);
      house.calm();
      for (const other of [counter, phone]) house.cut(bar, other);
      // Each cancels without knowing of the other: the counter ends at 12 - 12 = 0, while the bar,
      // which never took anything, is at -12.
      for (const at of [bar, counter]) await cancelOrReactivate(at);
      house.linkAll();
      house.calm();
      bar.forget();
      for (const { id } of counter.sales) counter.own.tellOrder(id);
    },
  ],
  [
    'a restored session counts what it gave back of an order, also if another register did so, too',
    [-1, 0],
    async (house, bar, counter, phone) => {
      await order(counter);
      await payOneAhead(counter);
      house.calm();
      for (const other of [counter, phone]) house.cut(bar, other);
      for (const at of [bar, counter]) await giveBack(at);
      house.linkAll();
      house.calm();
      bar.forget();
      for (const { id } of counter.open) counter.own.tellOrder(id);
    },
  ],
  [
    'a restored session counts the money of an order as it was booked when that went back, though the order was sold and booked by card',
    [-1, 11],
    async (house, bar, counter, phone) => {
      await order(counter);
      await payOneAhead(counter);
      house.calm();
      for (const other of [counter, phone]) house.cut(bar, other);
      await payRest(counter);
      await giveBack(bar);
      house.linkAll();
      house.calm();
      // It is the 1.00 that becomes a card payment here: 1 + 11 - 1 = 11 at the counter. The bar
      // had given that 1.00 back in cash, so it stays at -1.
      await bookByCard(counter);
      house.calm();
      bar.forget();
      for (const { id } of counter.sales) counter.own.tellOrder(id);
    },
  ],
  ...(
    [
      ['the counter has taken and it gave back', [-1, 1], 1, 0],
      ['it has taken and the counter gave back', [1, -1], 0, 1],
      ['it has taken and given back itself', [0, 0], 0, 0],
    ] as const
  ).map(([what, expected, taker, giver]): [string, readonly [number, number], Day] => [
    `a restored session counts an order’s money that ${what} since the backup`,
    expected,
    async (house, ...at) => {
      // Here at is bar, counter, phone, and taker and giver are places in it: 1 and 0 let the
      // counter take and the bar give back, hence [-1, 1]. The bar makes the order and is the one
      // that forgets.
      await order(at[0]);
      house.calm();
      await payOneAhead(at[taker]);
      house.calm();
      await giveBack(at[giver]);
      house.calm();
      at[0].forget();
      for (const { id } of at[1].open) at[1].own.tellOrder(id);
    },
  ]),
  [
    'a restored session counts what it gives back once more, as it doesn’t know of the first time',
    [-24, 24],
    async (house, bar, counter) => {
      await order(counter);
      await payRest(counter);
      house.calm();
      // Has to be taken before the first cancellation: applied further down, it gives the bar the
      // sale as it stood when nothing had been given back.
      const asInBackup = counter.own.TicketService._serializeTicketForSync(counter.sales[0]!.id);
      await cancelOrReactivate(bar);
      house.calm();
      await cancelOrReactivate(counter);
      house.calm();
      bar.forget();
      bar.realm.write(() => {
        bar.own.noterRestauration(bar.realm, 1, new Map([['session 1', {}]]));
        bar.own.MultiCaisseEventApplier.applyEvent(bar.realm, 'TICKET_UPDATED', asInBackup);
      });
      // To the bar the sale stands again, so this tap gives 12.00 back once more, and the first
      // refund returns with what the counter tells: -24. The counter took 12.00 at the sale and
      // again at the reactivation: 24.
      await cancelOrReactivate(bar);
      for (const { id } of counter.sales) counter.own.tellOrder(id);
    },
  ],
  [
    'who takes the place of a lost register has its drawer, with what came in since the backup',
    [24, 0],
    async (house, bar, counter) => {
      await sellAtBar(house, bar);
      bar.forget();
      bar.realm.write(() => bar.own.noterRestauration(bar.realm, 1));
      // Brings back the 12.00 of the first sale; the one made afterwards adds its own, which gives
      // 24.
      for (const { id } of counter.sales) counter.own.tellOrder(id);
      house.calm();
      await sellAtBar(house, bar);
    },
  ],
  [
    'also if that one had been restored itself, and for what it had sold before',
    [0, 0],
    async (house, bar) => {
      await sellAtBar(house, bar);
      // Notes two restorations in a row, the first with 'session 1' in its map and the second with
      // an empty one. The card booking must still find the 12.00 in this drawer: 12 - 12 = 0.
      for (const before of [[['session 1', {}]], []] as const)
        bar.realm.write(() => bar.own.noterRestauration(bar.realm, 1, new Map(before)));
      await bookByCard(bar);
    },
  ],
  [
    'who began with the backup of another register counts its own money only, and so does the other one',
    [12, 12],
    async (house, bar, counter) => {
      beginWithBackupOfBar(counter);
      await sellAtBar(house, bar);
      await order(counter);
      await payRest(counter);
    },
  ],
  [
    'also where both have sold under one number until somebody gave it another one',
    [12, 12],
    async (house, bar, counter, phone) => {
      beginWithBackupOfBar(counter);
      for (const other of [bar, phone]) house.cut(counter, other);
      // Gives the counter the bar's code while the two are apart, so both sell under one number.
      // It gets its own code back before the links return.
      counter.own.writeSettings({ code_caisse: '1' });
      await sellAtBar(house, bar);
      await order(counter);
      await payRest(counter);
      counter.own.writeSettings({ code_caisse: '2' });
      house.linkAll();
      // Each register tells the other of its sales once more, and neither may add the other's
      // 12.00 to its own.
      for (const each of [bar, counter]) for (const { id } of each.sales) each.own.tellOrder(id);
    },
  ],
])('%s', async (_, expected, day) => {
  const house = new PlayedHouse(registers);
  const [bar, counter, phone] = registers as [PlayedRegister, PlayedRegister, PlayedRegister];
  // Done before each day, as a session would give the phone a drawer of its own.
  phone.realm.write(() => phone.realm.deleteAll('SessionCaisse'));
  await day(house, bar, counter, phone);
  // What the day has left under way must have arrived before the sums are read.
  house.calm();
  house.end();
  expect([bar, counter].map(({ realm }) => expectedCash(realm))).toEqual(expected);
});
