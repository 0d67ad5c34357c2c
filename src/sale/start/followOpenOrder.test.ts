import { afterEach, beforeEach, expect, test } from 'vitest';
import { cartOperation } from '../../cart/operation/cartOperation';
import { paiementStore } from '../../cart/paiements/paiementStore';
import { ticketActions } from '../../cart/ticketActions';
import { ticketStore } from '../../cart/ticketStore';
import { RealmService } from '../../data/RealmService';
import { MultiCaisseSyncService } from '../../mesh/MultiCaisseSyncService';
import { TicketLoadingService } from '../../payment/TicketLoadingService';
import { addArticle } from '../../testing/addArticle';
import { changeElsewhere } from '../../testing/changeElsewhere';
import { forgetSale } from '../../testing/forgetSale';
import { freshRegister, type TestRegister } from '../../testing/freshRegister';
import { saveOrder } from '../../testing/saveOrder';
import { sellElsewhere } from '../../testing/sellElsewhere';
import { hasUnsavedTableChanges } from '../../ticket_panel/table/hasUnsavedTableChanges';
import type { OrderCopy } from '../../tickets/copies/joinCopies';
import { followOpenOrder } from './followOpenOrder';

let register: TestRegister;
let end: () => void;
beforeEach(async () => {
  register = await freshRegister();
  forgetSale();
  end = followOpenOrder();
  await RealmService.whenReady();
});
afterEach(async () => {
  end();
  await register.close();
});

const cart = ticketStore.getSnapshot;
const lines = () => cart().items.map(({ article, quantity, total }) => [article.id, quantity, total]);

test('the open cart shows what another register does to its order, and keeps its own changes', async () => {
  const [cafe, the] = [addArticle('cafe', 4), addArticle('the', 5)];
  ticketActions.addItem(cafe, 2);
  ticketActions.addItem(the);
  const id = await saveOrder('8');
  TicketLoadingService.loadPendingTicketForTable('8');
  const more = (order: OrderCopy) => ({
    portions: [...order.portions, { ...order.portions[1]!, id: 'theirs' }],
  });
  changeElsewhere(id, more);
  expect(lines()).toEqual([
    ['cafe', 2, 8],
    ['the', 2, 10],
  ]);
  expect(hasUnsavedTableChanges(cart(), { paiements: [], paiementsBaseline: null })).toBe(false);

  ticketActions.addItem(addArticle('tarte', 6));
  ticketActions.setNumericInput('3');
  // While something happens to the cart it stays as it is.
  await cartOperation.run(async () => {
    changeElsewhere(id, ({ portions }) => ({
      portions: portions.map((portion) => ({ ...portion, gone: portion.id === 'theirs' ? 1 : portion.gone })),
      settings: {},
    }));
    expect(lines()).toHaveLength(3);
    expect(cart().total).toBe(24);
  });
  expect(lines()).toEqual([
    ['cafe', 2, 8],
    ['the', 1, 5],
    ['tarte', 1, 6],
  ]);
  expect(cart()).toMatchObject({ tableNumber: '8', numericInput: '3', currentPendingTicketId: id });
});

test('of an order that was sold elsewhere only what is new stays in the cart', async () => {
  ticketActions.addItem(addArticle('cafe', 4), 2);
  const id = await saveOrder('8', [{ montant: 5 }]);
  TicketLoadingService.loadPendingTicketForTable('8');
  ticketActions.addItem(addArticle('tarte', 6));
  const told: unknown[] = [];
  const stop = MultiCaisseSyncService.on('soldElsewhere', (sale) => told.push(sale));
  sellElsewhere(id);
  expect(lines()).toEqual([['tarte', 1, 6]]);
  expect(told).toEqual([{ table: '8', numero: '02-0001' }]);
  // What was paid in advance belongs to the sale.
  expect(paiementStore.getSnapshot()).toMatchObject({ paiements: [], montantRestant: 6 });
  stop();

  // It is due on the table, beside the sale.
  const next = await saveOrder(cart().tableNumber);
  expect(next).not.toBe(id);
  expect(TicketLoadingService.findPendingTicketForTable('8')).toMatchObject({ id: next, totalTTC: 6 });
});
