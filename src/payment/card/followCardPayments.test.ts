/*
 * Checks that a card payment with an unknown outcome can still be found from whichever ticket now
 * holds the dishes it may have paid for. Each test starts a terminal payment under a sale id, then
 * moves, merges or partly sells the order, and looks the payment up again by the id of what
 * remains. The last test instead has the cashier settle the doubt. All tests share one register
 * and its stores, so they use separate table numbers and clear the current sale where a leftover
 * cart would get in the way.
 */
import { afterAll, beforeAll, expect, test, vi } from 'vitest';
import type { PaymentEntry } from '../../cart/paiements/PaymentEntry';
import { paiementActions, paiementStore } from '../../cart/paiements/paiementStore';
import { ticketActions } from '../../cart/ticketActions';
import { ticketStore } from '../../cart/ticketStore';
import { RealmService } from '../../data/RealmService';
import { ModePaiementService } from '../../payment_modes/ModePaiementService';
import { ProductionPrintService } from '../../printing/ProductionPrintService';
import { nexiPayments } from '../../terminals/opi/nexiPayments';
import { yavinPayments } from '../../terminals/yavin/yavinPayments';
import { addArticle } from '../../testing/addArticle';
import { forgetSale } from '../../testing/forgetSale';
import { freshRegister, type TestRegister } from '../../testing/freshRegister';
import { saveOrder } from '../../testing/saveOrder';
import { sellElsewhere } from '../../testing/sellElsewhere';
import { serializeTicket } from '../../tickets/serializeTicket';
import { joinOpenCart } from '../moves/joinOpenCart';
import { TicketLoadingService } from '../TicketLoadingService';
import { CardProgress } from './CardProgress';
import { openCardPayment } from './openCardPayment';
import { recallCardPayment } from './recallCardPayment';
import { settleDoubt } from './settleDoubt';

const { findPendingTicketForTable, fusionnerTicketsDeTable, loadPendingTicketForTable } =
  TicketLoadingService;
const { transferPendingTicketItemToTable, transferPendingTicketToTable } = TicketLoadingService;

let register: TestRegister;
beforeAll(async () => {
  register = await freshRegister();
  forgetSale();
  // Table transfers would otherwise call the real print service; both notices resolve at once
  // until afterAll restores them.
  vi.spyOn(ProductionPrintService, 'printTableTransferNotice').mockResolvedValue();
  vi.spyOn(ProductionPrintService, 'printItemTransferNotice').mockResolvedValue();
});
afterAll(async () => {
  vi.restoreAllMocks();
  await register.close();
});

/**
 * The dish goes into whatever cart is current, so loading a table's ticket first extends that
 * order instead of starting another.
 */
const order = (dish: string, table: string) => {
  ticketActions.addItem(addArticle(dish, 10));
  return saveOrder(table);
};
const between = (sourceTableNumber: string, destinationTableNumber: string) => ({
  ...{ sourceTableNumber, destinationTableNumber },
  mergeIfDestinationOccupied: true,
});

/**
 * The sale is left out because each payment supplies its own; 1000 cents matches one dish at 10.
 */
const asked = {
  ...{ requestId: '1', requestType: 'CardPayment', workstationId: '1', currency: 'CHF' },
  amountCents: 1000,
} as const;

test('a card that may have paid is looked for wherever its dishes went', async () => {
  const first = await order('cafe', '4');
  ticketActions.addItem(addArticle('plat', 10));
  // Read before saving, since both payments start while the order is still an open cart.
  const sale = ticketStore.getSnapshot().cartId!;
  await nexiPayments.begin({ ...asked, sale });
  await yavinPayments.keyOf([sale, 'PAYMENT', 1000]);
  await saveOrder('1');
  // The ticket is looked up by table on each call because a move or merge can leave the dishes
  // under another id.
  const expectAt = async (table: string) => {
    const { id } = findPendingTicketForTable(table)!;
    expect(await openCardPayment(id)).toMatchObject({ nexi: { amountCents: 1000 } });
    expect(await yavinPayments.find(id)).toMatchObject({ amount: 1000 });
  };

  loadPendingTicketForTable('1');
  await order('dessert', '1');
  await expectAt('1');

  await order('menu', '2');
  await transferPendingTicketToTable(between('1', '2'));
  await expectAt('2');

  await order('the', '3');
  // Moves one line per pass until table 2 has no ticket left to load. The line must be read from
  // the snapshot before the sale is cleared.
  while (loadPendingTicketForTable('2')) {
    const [selectedItem] = ticketStore.getSnapshot().items;
    forgetSale();
    await transferPendingTicketItemToTable({ ...between('2', '3'), selectedItem });
  }
  await expectAt('3');

  // Another register had taken the same table before.
  RealmService.getRealm().write(() => {
    // Puts two pending tickets on table 3. The merge keeps the id of the first order, which never
    // had a card payment, so the lookup must follow the merged ticket to the surviving one.
    findPendingTicketForTable('4')!.table = '3';
  });
  expect(await fusionnerTicketsDeTable('3')).toMatchObject({ success: true, ticketId: first });
  await expectAt('3');
});

test('a card that may have paid an order is looked for on what another register has left of it, and where that went', async () => {
  const id = await order('soupe', '5');
  // Taken before the second dish is added, so the sale elsewhere covers only the first: 20 - 10
  // leaves 10.
  const before = serializeTicket(id)!;
  loadPendingTicketForTable('5');
  await order('glace', '5');
  await nexiPayments.begin({ ...asked, sale: id });
  await yavinPayments.keyOf([id, 'PAYMENT', 1000]);
  sellElsewhere(id, 1, before);
  const expectAt = async (table: string) => {
    const rest = findPendingTicketForTable(table)!;
    expect(rest).toMatchObject({ totalTTC: 10 });
    expect(await openCardPayment(rest.id)).toMatchObject({ nexi: { amountCents: 1000 } });
    expect(await yavinPayments.find(rest.id)).toMatchObject({ amount: 1000 });
  };
  await expectAt('5');
  loadPendingTicketForTable('5');
  const [selectedItem] = ticketStore.getSnapshot().items;
  forgetSale();
  await transferPendingTicketItemToTable({ ...between('5', '6'), selectedItem });
  await expectAt('6');
});

test('a card that may have paid an open cart is looked for on what stays of that once its order is sold elsewhere', async () => {
  const id = await order('riz', '8');
  loadPendingTicketForTable('8');
  ticketActions.addItem(addArticle('biere', 10));
  // 2000 cents covers the saved dish and the unsaved one. Once the order is sold elsewhere the
  // cart totals only 10, yet the payment must still be found with its full amount.
  await yavinPayments.keyOf([id, 'PAYMENT', 2000]);
  sellElsewhere(id);
  joinOpenCart();
  const { cartId, currentPendingTicketId, total } = ticketStore.getSnapshot();
  expect({ currentPendingTicketId, total }).toEqual({ currentPendingTicketId: null, total: 10 });
  expect(await openCardPayment(cartId!)).toMatchObject({ yavin: { amount: 2000 } });
  forgetSale();
});

test.each([true, false])(
  'of two shares whose cards may have paid the cashier says of each whether it did: %s',
  async (wasMade) => {
    const mode = ModePaiementService.createModePaiement({ libelle: 'Carte', type: 'carte' });
    const id = await order('pain', '7');
    loadPendingTicketForTable('7');
    // The shares are keyed by suffixes on the order id, 400 + 600 = 1000 cents, and both are later
    // recalled through the bare id.
    await nexiPayments.begin({ ...asked, sale: `${id}/one`, amountCents: 400 });
    await nexiPayments.begin({ ...asked, sale: `${id}/two`, amountCents: 600 });
    const screen = new CardProgress(() => {});
    const noteDoubt = async (entries: readonly PaymentEntry[]) => paiementActions.setAVerifier(entries);
    // Each recall reports one share, 4 then 6, although 10 is asked for; the second comes up only
    // after the first is answered.
    for (const montant of [4, 6]) {
      const payment = { mode, montant: 10, tip: 0, sale: id };
      expect(await recallCardPayment(payment, screen, noteDoubt)).toBe('unknown');
      expect(paiementStore.getSnapshot().aVerifier).toMatchObject([{ montant }]);
      // Not awaited yet: the promise settles through the answer given on the next line, so
      // awaiting here would block the test.
      const settling = settleDoubt(screen);
      screen.endDoubt(wasMade);
      expect(await settling).toBe(wasMade);
    }
    // Either answer closes a share, so nothing remains open for the order in both runs.
    expect(await openCardPayment(id)).toBeNull();
    forgetSale();
  },
);
