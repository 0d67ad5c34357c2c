// @vitest-environment jsdom

import { act, cleanup, fireEvent, render, screen } from '@testing-library/react';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { cartOperation } from '../../cart/operation/cartOperation';
import { paiementActions, paiementStore } from '../../cart/paiements/paiementStore';
import { ticketActions } from '../../cart/ticketActions';
import { ticketStore } from '../../cart/ticketStore';
import { RealmService } from '../../data/RealmService';
import { MultiCaisseSyncService } from '../../mesh/MultiCaisseSyncService';
import { TicketLoadingService } from '../../payment/TicketLoadingService';
import { ModePaiementService } from '../../payment_modes/ModePaiementService';
import { ProductionPrintService } from '../../printing/ProductionPrintService';
import { AroundScreen } from '../../testing/AroundScreen';
import { addArticle } from '../../testing/addArticle';
import { changeElsewhere, deleteElsewhere } from '../../testing/changeElsewhere';
import { findButton } from '../../testing/findButton';
import { forgetSale } from '../../testing/forgetSale';
import { freshRegister, type TestRegister } from '../../testing/freshRegister';
import { loseNextAnswer } from '../../testing/loseNextAnswer';
import { payCart } from '../../testing/payCart';
import { saveOrder } from '../../testing/saveOrder';
import { sellElsewhere } from '../../testing/sellElsewhere';
import { TicketService } from '../../tickets/TicketService';
import { TableKeeper } from './TableKeeper';

const cart = ticketStore.getSnapshot;
const lines = () => cart().items.map(({ article, quantity }) => [article.id, quantity]);
const orders = () => TicketLoadingService.findPendingTicketsForTable('12');
/**
 * Reports that another register, called Bar, holds the table. The event is raised directly, so no
 * second device is needed.
 */
const lose = (tableNumber: string) =>
  MultiCaisseSyncService._emit('tableLockDenied', { tableNumber, deviceId: 'B', deviceName: 'Bar' });

let register: TestRegister;
beforeEach(async () => {
  register = await freshRegister();
  // Nothing is printed, and the calls can be counted.
  vi.spyOn(ProductionPrintService, 'printProductionTickets').mockResolvedValue();
  render(<TableKeeper />, { wrapper: AroundScreen });
});
afterEach(async () => {
  // The component goes first, so that it doesn't react when forgetSale empties the cart.
  cleanup();
  vi.restoreAllMocks();
  forgetSale();
  await register.close();
});

test('a new order whose table is lost waits there for the other register, once', async () => {
  const toKitchen = vi.mocked(ProductionPrintService.printProductionTickets);
  ticketActions.addItem(addArticle('cafe', 2), 3);
  ticketActions.setRemiseGlobale({ type: 'pourcentage', valeur: 10, libelle: 'Habitués' });
  ticketActions.setTable('12');

  // It comes while something else happens to the cart, and again at once.
  await act(async () => {
    // The first report comes inside a running operation, the second right behind it, and the third
    // is about a table that the cart doesn't have. Together they may store one order only, and not
    // before the operation has ended.
    const other = cartOperation.run(async () => lose('12'));
    lose('12');
    lose('7');
    expect(orders()).toEqual([]);
    await other;
  });

  expect(orders()).toHaveLength(1);
  // Three coffees at 2 make 6, less 10 % is 5.4. The discount of the whole cart has to go along,
  // or the guest would owe more.
  expect(orders()[0]).toMatchObject({ totalTTC: 5.4, remiseType: 'pourcentage', remiseValeur: 10 });
  // The order is only put aside for the other register to join; storing it here must not send it
  // to the kitchen.
  expect(toKitchen).not.toHaveBeenCalled();
  expect(cart()).toMatchObject({ items: [], tableNumber: null });
  expect(screen.getByRole('dialog').textContent).toContain(
    'La table 12 est tenue par Bar. Votre commande y a été mise en attente : ouvrez la table pour fusionner les commandes.',
  );
  fireEvent.click(screen.getByText('OK'));
  expect(screen.queryByRole('dialog')).toBeNull();
});

test('of a reopened order, only what it does not hold stays in the cart', async () => {
  const cafe = addArticle('cafe', 4);
  ticketActions.addItem(cafe, 2);
  ticketActions.addItem(addArticle('the', 3));
  await saveOrder('12', [{ montant: 5 }]);
  const [stored] = TicketService.getAllTickets();

  TicketLoadingService.loadPendingTicketForTable('12');
  // The order holds two coffees and the cart now three, on a single line. Only the difference may
  // stay.
  ticketActions.addItem(cafe);
  paiementActions.addPaiement({ montant: 2 });
  await act(async () => lose('12'));
  expect(lines()).toEqual([['cafe', 1]]);
  expect(paiementStore.getSnapshot().paiements).toEqual([]);
  expect(cart()).toMatchObject({ tableNumber: null, currentPendingTicketId: null });
  expect(screen.getByRole('dialog').textContent).toContain('Vos modifications non enregistrées restent');
  // The stored order is still 2 x 4 + 3 = 11. The third coffee was not written into it.
  expect(orders()).toMatchObject([{ id: stored!.id, totalTTC: 11 }]);

  // Empties the cart, so that the next loss finds an order with no changes and nothing has to
  // stay.
  ticketStore.dispatch({ type: 'LOAD_TICKET', payload: {} });
  TicketLoadingService.loadPendingTicketForTable('12');
  await act(async () => lose('12'));
  expect(cart().hasItems).toBe(false);

  // Nothing of it can be sold any more: the next sale must not take its place, nor its money.
  const realm = RealmService.getRealm();
  // Without its articles the order leaves nothing to sell, but the cart has still taken over its
  // table, its id and its 5. All three must go even so.
  realm.write(() => realm.delete(realm.all('Article').toArray()));
  TicketLoadingService.loadPendingTicketForTable('12');
  await act(async () => lose('12'));
  expect(cart()).toMatchObject({ tableNumber: null, currentPendingTicketId: null });
  expect(paiementStore.getSnapshot().paiements).toEqual([]);
});

test('units that were offered alone are due where their table is now, and nowhere else', async () => {
  // A discount of 9 on a soup of 9 leaves that unit with nothing to pay.
  const offer = (place: number) =>
    ticketActions.remiserUnites({ itemId: cart().items[place]!.itemId, quantity: 1, remise: 9 });
  ticketActions.addItem(addArticle('soupe', 9), 4);
  offer(0);
  await saveOrder('12');
  TicketLoadingService.loadPendingTicketForTable('12');
  ticketActions.setItemNote({ itemId: cart().items[0]!.itemId, note: 'sans sel' });
  // One stands alone, the other joins the one that was offered before.
  offer(0);
  ticketActions.setItemNote({ itemId: cart().items[0]!.itemId, note: null });
  offer(0);
  // The four stored soups now stand on three lines, 1 + 1 + 2. Compared line by line some would
  // look new; counted as units, none is.
  expect(lines()).toEqual([
    ['soupe', 1],
    ['soupe', 1],
    ['soupe', 2],
  ]);
  ticketActions.addItem(addArticle('the', 3));
  await act(async () => lose('12'));
  // Only the tea was never stored. A soup left here would be due on both registers.
  expect(lines()).toEqual([['the', 1]]);
});

test('money that was taken for an order stays on it when its table is lost, once a payment in doubt is settled', async () => {
  ticketActions.addItem(addArticle('menu', 49));
  await saveOrder('12');
  TicketLoadingService.loadPendingTicketForTable('12');
  const told = vi.spyOn(MultiCaisseSyncService, 'sendEvent');
  paiementActions.addPaiement({ montant: 20 });
  // A payment in doubt is one of which nobody knows yet whether the card was charged.
  paiementActions.setAVerifier([{ montant: 5 }]);
  await act(async () => lose('12'));
  // The table is not let go until the operator has answered, as the answer decides how much money
  // belongs to the order.
  expect(cart().tableNumber).toBe('12');
  screen.getByText(/La carte a-t-elle été débitée de 5.00 CHF/);
  // The device takes the money, and its answer is lost.
  loseNextAnswer({ stored: true });
  await act(async () => findButton('Oui').click());
  // The data is started again after the lost answer. The money must then be on the order once: 20
  // and 5, not one of them twice or missing.
  await act(async () => void (await RealmService.init()));

  expect(orders()[0]!.paiements.map(({ montant }) => montant)).toEqual([20, 5]);
  screen.getByText(/utilisée par Bar. Les 25.00 CHF encaissés sont notés sur la table/);
  // The other register has the table open, so it has to hear of the money that its order has
  // gained.
  expect(told).toHaveBeenCalledWith('TICKET_UPDATED', expect.objectContaining({ id: orders()[0]!.id }));
  expect(cart()).toMatchObject({ hasItems: false, tableNumber: null });
  expect(paiementStore.getSnapshot()).toMatchObject({ paiements: [], aVerifier: [] });
});

test('money that was taken for an order which another register has sold meanwhile waits on its table for the guest', async () => {
  ticketActions.addItem(addArticle('menu', 49));
  const id = await saveOrder('12');
  TicketLoadingService.loadPendingTicketForTable('12');
  paiementActions.addPaiement({ montant: 20 });
  // Nothing in these tests starts followOpenOrder, so the sale has to be dealt with when the table
  // is lost.
  sellElsewhere(id);
  await act(async () => lose('12'));
  expect(paiementStore.getSnapshot().paiements).toEqual([]);
  expect(cart()).toMatchObject({ hasItems: false, tableNumber: null });
  // The sold order can't take the 20 any more. An order with a total of 0 holds it on the table
  // until it is given back.
  expect(orders().map(({ totalTTC, paiements }) => [totalTTC, paiements[0]?.montant])).toEqual([[0, 20]]);
});

test('what was deleted at the register that has won its table doesn’t stay in the cart', async () => {
  ticketActions.addItem(addArticle('menu', 49));
  const id = await saveOrder('12');
  TicketLoadingService.loadPendingTicketForTable('12');
  deleteElsewhere(id);
  await act(async () => lose('12'));
  // The menu is missing from the stored order because it was deleted, not because it is new here.
  // Kept in the cart, it would be sold after all.
  expect(cart()).toMatchObject({ items: [], tableNumber: null });
});

test('money that another register has given back with the order meanwhile doesn’t come back', async () => {
  ticketActions.addItem(addArticle('menu', 49));
  const id = await saveOrder('12', [{ montant: 20 }]);
  TicketLoadingService.loadPendingTicketForTable('12');
  const paiement = orders()[0]!.paiements[0]!.id;
  // The other register takes off every unit and lists the payment as refunded by its id.
  changeElsewhere(id, ({ portions }) => ({
    portions: portions.map((portion) => ({ ...portion, gone: portion.quantity })),
    refunded: [paiement],
  }));
  await act(async () => lose('12'));
  expect(paiementStore.getSnapshot().paiements).toEqual([]);
  expect(cart()).toMatchObject({ tableNumber: null, currentPendingTicketId: null });
  // Unlike money that is still to be given back, these 20 need no order to wait on: another one
  // would refund them twice.
  expect(orders()).toEqual([]);
});

test('a table that is lost while its order is paid changes nothing about the sale', async () => {
  await ModePaiementService.ensureOfflineDefaultPaymentModes();
  await payCart(8);
  act(() => ticketActions.setTable('12'));
  fireEvent.click(findButton('Encaissement'));
  // The click and the report share one act, so the table is lost while the payment is under way.
  // The second report comes after it.
  await act(async () => {
    findButton('Payer').click();
    lose('12');
  });
  await act(async () => lose('12'));
  screen.getByText('Paiement finalisé !');
  const tickets = TicketService.getAllTickets().map(({ table, totalTTC, termine }) => [
    table,
    totalTTC,
    termine,
  ]);
  // A single finished ticket of 8 on table 12: the loss has neither stored a waiting order beside
  // the sale nor taken the table from it.
  expect(tickets).toEqual([['12', 8, 1]]);
  expect(screen.queryByText(/tenue par Bar/)).toBeNull();
});

test('the open table is claimed among the registers as of its order, and given back', async () => {
  ticketActions.addItem(addArticle('cafe', 4));
  await saveOrder('12');
  const { dateCreation } = orders()[0]!;
  const claimed = vi.spyOn(MultiCaisseSyncService, 'lockTable');
  const left = vi.spyOn(MultiCaisseSyncService, 'unlockTable');
  TicketLoadingService.loadPendingTicketForTable('12');
  MultiCaisseSyncService._emit('connectionChange', { connected: true, authenticated: true });
  // One claim comes from loading the order and one from the new connection, as a register that was
  // cut off has to claim again. Both give the time the order was created, in milliseconds, not
  // that of the claim.
  expect(claimed.mock.calls).toEqual(Array(2).fill(['12', dateCreation.getTime()]));
  ticketActions.setTable('7');
  // Table 7 has no order yet, so there is no time to give.
  expect(claimed).toHaveBeenLastCalledWith('7', undefined);
  cleanup();
  // Changing the table gives back 12, and removing the component gives back 7, so no table stays
  // held by a register that has left it.
  expect(left.mock.calls).toEqual([['12'], ['7']]);
});
