/*
 * Plays a second register against the open cart and checks what the cart makes of it. The usual
 * path is to fill the cart, store it with saveOrder, load it again, and then let changeElsewhere,
 * sellElsewhere or deleteElsewhere alter the stored order. The tests seldom ask the cart to catch
 * up: followOpenOrder, started before each test, listens to the stored orders and does it. What is
 * new in the cart and what the order already holds must be told apart throughout, for dishes and
 * for money.
 */
import { afterEach, beforeEach, expect, test } from 'vitest';
import { cartOperation } from '../../cart/operation/cartOperation';
import { paiementActions, paiementStore } from '../../cart/paiements/paiementStore';
import { saveCart } from '../../cart/start/saveCart';
import { ticketActions } from '../../cart/ticketActions';
import { ticketStore } from '../../cart/ticketStore';
import { RealmService } from '../../data/RealmService';
import { MultiCaisseSyncService } from '../../mesh/MultiCaisseSyncService';
import { SeparationNoteService } from '../../payment/SeparationNoteService';
import { TicketLoadingService } from '../../payment/TicketLoadingService';
import { addArticle } from '../../testing/addArticle';
import { changeElsewhere, deleteElsewhere } from '../../testing/changeElsewhere';
import { forgetSale } from '../../testing/forgetSale';
import { freshRegister, type TestRegister } from '../../testing/freshRegister';
import { saveOrder } from '../../testing/saveOrder';
import { sellElsewhere } from '../../testing/sellElsewhere';
import { hasUnsavedTableChanges } from '../../ticket_panel/table/hasUnsavedTableChanges';
import type { OrderCopy } from '../../tickets/copies/joinCopies';
import { serializeTicket } from '../../tickets/serializeTicket';
import { followOpenOrder } from './followOpenOrder';
import { loadSavedCart } from './loadSavedCart';

let register: TestRegister;
let end: () => void;
beforeEach(async () => {
  register = await freshRegister();
  forgetSale();
  end = followOpenOrder();
  // followOpenOrder adds its listener on the orders only after whenReady has resolved. Without
  // this wait a test could change an order before anyone listens.
  await RealmService.whenReady();
});
afterEach(async () => {
  // The listeners go before the register whose data they read is closed.
  end();
  await register.close();
});

/**
 * The function itself is kept, not its result, so each cart() reads the state of that moment.
 */
const cart = ticketStore.getSnapshot;
/**
 * One row per line of the cart: two coffees at 4 give ['cafe', 2, 8].
 */
const lines = () => cart().items.map(({ article, quantity, total }) => [article.id, quantity, total]);

/** The money of an order that is over is written down first. */
const cartOperationEnded = () => new Promise<void>((resolve) => cartOperation.whenFree(resolve));

test('the open cart shows what another register does to its order, and keeps its own changes', async () => {
  const [cafe, the] = [addArticle('cafe', 4), addArticle('the', 5)];
  ticketActions.addItem(cafe, 2);
  ticketActions.addItem(the);
  const id = await saveOrder('8');
  TicketLoadingService.loadPendingTicketForTable('8');
  // Another unit is another portion with an id of its own. Copying the second portion as 'theirs'
  // makes one tea at 5 into two, so 10.
  const more = (order: OrderCopy) => ({
    portions: [...order.portions, { ...order.portions[1]!, id: 'theirs' }],
  });
  changeElsewhere(id, more);
  expect(lines()).toEqual([
    ['cafe', 2, 8],
    ['the', 2, 10],
  ]);
  // What came from elsewhere is stored already. If it counted as a change of this cart, the
  // operator would seem to have something to save.
  expect(hasUnsavedTableChanges(cart(), { paiements: [], paiementsBaseline: null })).toBe(false);

  ticketActions.addItem(addArticle('tarte', 6));
  ticketActions.setNumericInput('3');
  // While something happens to the cart it stays as it is.
  await cartOperation.run(async () => {
    // The added tea is taken off again by marking its portion as gone; the portion stays in the
    // list.
    changeElsewhere(id, ({ portions }) => ({
      portions: portions.map((portion) => ({ ...portion, gone: portion.id === 'theirs' ? 1 : portion.gone })),
      settings: {},
    }));
    // The listener returns early while an operation runs, so the cart still has the second tea: 8
    // + 10 + 6 = 24.
    expect(lines()).toHaveLength(3);
    expect(cart().total).toBe(24);
  });
  // The end of the operation calls the listener again, and the cart catches up without a further
  // change of the order. The tart, which no order holds yet, stays.
  expect(lines()).toEqual([
    ['cafe', 2, 8],
    ['the', 1, 5],
    ['tarte', 1, 6],
  ]);
  expect(cart()).toMatchObject({ tableNumber: '8', numericInput: '3', currentPendingTicketId: id });
});

test('a dish that changed in the cart is another line than one of its kind that is ordered elsewhere', async () => {
  ticketActions.addItem(addArticle('cafe', 4));
  const id = await saveOrder('8');
  TicketLoadingService.loadPendingTicketForTable('8');
  // The note is only in the cart. The portion copied below comes from the stored order and has
  // none, so the two coffees may not be joined.
  ticketActions.setItemNote({ itemId: cart().items[0]!.itemId, note: 'noir' });
  changeElsewhere(id, ({ portions }) => ({ portions: [...portions, { ...portions[0]!, id: 'theirs' }] }));
  const { items } = cart();
  expect(items.map(({ commentaire }) => commentaire)).toEqual(['noir', null]);
  // Lines are addressed by itemId. With a shared one, an action on the first coffee would also hit
  // the second.
  expect(items[0]!.itemId).not.toBe(items[1]!.itemId);
});

test('of an order that was sold elsewhere only what is new stays in the cart', async () => {
  ticketActions.addItem(addArticle('cafe', 4), 2);
  const id = await saveOrder('8', [{ montant: 5 }]);
  TicketLoadingService.loadPendingTicketForTable('8');
  ticketActions.addItem(addArticle('tarte', 6));
  const told: unknown[] = [];
  const stop = MultiCaisseSyncService.on('orderEnded', (sale) => told.push(sale));
  // The sale covers the two coffees that were stored. The tart was added after loading and is no
  // part of it.
  sellElsewhere(id);
  expect(lines()).toEqual([['tarte', 1, 6]]);
  // Listeners get the table and the number of the sale, although the cart no longer points to that
  // order.
  expect(told).toEqual([{ id, table: '8', numero: '02-0001' }]);
  // What was paid in advance belongs to the sale.
  expect(paiementStore.getSnapshot()).toMatchObject({ paiements: [], montantRestant: 6 });
  stop();

  // It is due on the table, beside the sale.
  const next = await saveOrder(cart().tableNumber);
  // The sold order is closed, so the tart needs a new one. Reusing the old id would mix it with
  // the sale.
  expect(next).not.toBe(id);
  expect(TicketLoadingService.findPendingTicketForTable('8')).toMatchObject({ id: next, totalTTC: 6 });
});

test('money that another register takes for the open order is paid here, too; what was given back here stays so', async () => {
  ticketActions.addItem(addArticle('menu', 36));
  const id = await saveOrder('8', [{ montant: 5 }]);
  TicketLoadingService.loadPendingTicketForTable('8');
  // The 5 is taken out of the cart only; the stored order holds it until the next save.
  paiementActions.removePaiement(0);
  paiementActions.addPaiement({ montant: 6 });
  // The order's content stays as it is; just the 20 is new.
  changeElsewhere(id, () => ({}), 20);
  const { paiements, montantRestant } = paiementStore.getSnapshot();
  // The 5 that was removed here must not return with the 20: 36 - 20 - 6 leaves 10.
  expect([paiements.map(({ montant }) => montant), montantRestant]).toEqual([[20, 6], 10]);

  // It was given back there, too.
  await saveOrder('8', paiements);
  expect(TicketLoadingService.findPendingTicketById(id)!.paiements.map(({ montant }) => montant)).toEqual([
    20, 6,
  ]);
});

// Each row has the title, the table, what the other register does, and the number that listeners
// are told. A deleted order has no sale, so its number is null.
test.each([
  ['is sold', '8', sellElsewhere, '02-0002'],
  ['is deleted', '8', deleteElsewhere, null],
  ['has no table, and is deleted', null, deleteElsewhere, null],
])(
  'what was taken for an order that %s elsewhere waits on it to be given back, and pays for no other guest',
  async (_, table, endElsewhere, numero) => {
    ticketActions.addItem(addArticle('menu', 36));
    const id = await saveOrder(table);
    // An order without a table can only be loaded by its id.
    if (table) TicketLoadingService.loadPendingTicketForTable(table);
    else TicketLoadingService.loadPendingTicketWithoutTable(id);
    // These 3 exist in the cart alone; no order has them when the other register ends this one.
    paiementActions.addPaiement({ montant: 3 });
    const told: unknown[] = [];
    const stop = MultiCaisseSyncService.on('orderEnded', (order) => told.push(order));
    endElsewhere(id);
    // Storing the 3 is a cart operation that may still be running when endElsewhere returns.
    await cartOperationEnded();
    stop();

    expect(cart()).toMatchObject({ items: [], tableNumber: null, currentPendingTicketId: null });
    expect(paiementStore.getSnapshot().paiements).toEqual([]);
    expect(told).toEqual([{ id, table, numero }]);
    const orders = TicketLoadingService.loadAllPendingTickets();
    // An order with nothing due carries the money, on the same table or on none. Left in the cart,
    // the 3 would pay for the next guest.
    expect(orders).toMatchObject([{ table, totalTTC: 0 }]);
    expect(TicketLoadingService.convertTicketPayments(orders[0]!)).toMatchObject([{ montant: 3 }]);
  },
);

test('the cart goes on with what is left of a sold order, also when it has heard of that before the sale', async () => {
  ticketActions.addItem(addArticle('cafe', 4), 2);
  const id = await saveOrder('8');
  // This copy knows the two coffees but not the tart, which is saved into the same order later.
  const before = serializeTicket(id)!;
  TicketLoadingService.loadPendingTicketForTable('8');
  ticketActions.addItem(addArticle('tarte', 6));
  await saveOrder('8');
  TicketLoadingService.loadPendingTicketForTable('8');
  // The other register sells from the older copy, so its sale leaves out the tart although that is
  // stored by now.
  sellElsewhere(id, 1, before, true);
  expect(lines()).toEqual([['tarte', 1, 6]]);
  const rest = TicketLoadingService.findPendingTicketForTable('8')!;
  expect(rest.id).not.toBe(id);
  // The tart was saved before the sale, so it is due in an order of its own. The cart must point
  // to that one, or its next save would go to the sold order.
  expect(cart().currentPendingTicketId).toBe(rest.id);
});

test('a cart that has taken over another order follows both', async () => {
  ticketActions.addItem(addArticle('cafe', 4), 2);
  const waiting = await saveOrder(null);
  ticketActions.addItem(addArticle('soupe', 9), 2);
  const id = await saveOrder('1');
  TicketLoadingService.loadPendingTicketForTable('1');
  // The cart now stands for two orders: the one of table 1 is its own, the waiting one is listed
  // in absorbedTicketIds.
  TicketLoadingService.mergeCartWithPendingTicket(waiting);
  // Half of the order is sold, one soup of two. It stays open with the other, and the coffees of
  // the absorbed order are untouched.
  sellElsewhere(id, 1 / 2);
  expect(lines()).toEqual([
    ['soupe', 1, 9],
    ['cafe', 2, 8],
  ]);
  sellElsewhere(waiting);
  expect(lines()).toEqual([['soupe', 1, 9]]);
  // The absorbed order is over and leaves the list, while the cart keeps its table and its own
  // order.
  expect(cart()).toMatchObject({ tableNumber: '1', currentPendingTicketId: id, absorbedTicketIds: [] });
});

test('a dish that was told apart in the cart isn’t due beside the sale of another register', async () => {
  ticketActions.addItem(addArticle('cafe', 4), 3);
  const id = await saveOrder('8');
  TicketLoadingService.loadPendingTicketForTable('8');
  // One of the three coffees gets a line of its own through the discount. It is still a unit that
  // the order holds, so it has to leave with the sale and not pass for a new dish.
  ticketActions.remiserUnites({ itemId: cart().items[0]!.itemId, quantity: 1, remise: 1 });
  expect(lines()).toHaveLength(2);
  sellElsewhere(id);
  expect(cart()).toMatchObject({ items: [], tableNumber: null });
});

test('a cart that comes back after a power cut follows what it had no time for', async () => {
  ticketActions.addItem(addArticle('menu', 36));
  const id = await saveOrder('8');
  TicketLoadingService.loadPendingTicketForTable('8');
  paiementActions.addPaiement({ montant: 3 });
  // From here on nothing follows the orders, as if the register were off, so the sale goes
  // unheard.
  end();
  sellElsewhere(id);
  await saveCart();
  forgetSale();
  // The saved cart still has the menu and the 3. Loading it must also apply the sale that came in
  // between, or the menu could be sold twice.
  await loadSavedCart();
  expect(cart()).toMatchObject({ items: [], tableNumber: null });
  expect(TicketLoadingService.findPendingTicketForTable('8')?.paiements).toMatchObject([{ montant: 3 }]);
});

test.each([
  ['paid', sellElsewhere, /^02-/],
  ['deleted', deleteElsewhere, /^null$/],
])(
  'of the rest of a split bill that was %s elsewhere nobody reads that it was paid here',
  async (_, end, numero) => {
    // One coffee of the two is paid here as a part of the bill, which leaves one for the other
    // register to end.
    ticketActions.addItem(addArticle('cafe', 4), 2);
    const id = await saveOrder('8');
    TicketLoadingService.loadPendingTicketForTable('8');
    const [item] = SeparationNoteService.getRemainder(id).items;
    const part = SeparationNoteService.preparePart(id, [{ ...item!, quantity: 1, total: 4 }]);
    await part.encaisser({ paiements: [{ montant: 4 }], renduMonnaie: 0 });
    // A deleted order has the number null. As text it can be matched by a pattern, like the
    // numbers of sales.
    const told: string[] = [];
    const stop = MultiCaisseSyncService.on('orderEnded', (order) => told.push(String(order.numero)));
    // Here end is the helper from the table of cases and hides the function that stops the
    // following.
    end(id);
    stop();
    expect(told).toEqual([expect.stringMatching(numero)]);
  },
);

test('a dish that was paid elsewhere before it moved to the open table is told as paid', async () => {
  ticketActions.addItem(addArticle('cafe', 4));
  const id = await saveOrder('8');
  // The copy is made before the move, so in it the coffee still belongs to table 8.
  const before = serializeTicket(id)!;
  TicketLoadingService.loadPendingTicketForTable('8');
  await TicketLoadingService.transferPendingTicketItemToTable({
    sourceTableNumber: '8',
    destinationTableNumber: '9',
    selectedItem: cart().items[0],
  });
  // The cart of table 8 is dropped first, so that table 9 is loaded into an empty one.
  forgetSale();
  TicketLoadingService.loadPendingTicketForTable('9');
  expect(lines()).toEqual([['cafe', 1, 4]]);
  const told: unknown[] = [];
  const stop = MultiCaisseSyncService.on('orderEnded', (order) => told.push(order));
  sellElsewhere(id, 1, before);
  stop();
  expect(lines()).toEqual([]);
  // The sale was made from the order of table 8, but the guest's coffee was on 9 by then. That is
  // the table the operator has open, so that is the one to be told.
  expect(told).toMatchObject([{ table: '9', numero: expect.stringMatching(/^02-/) }]);
});
