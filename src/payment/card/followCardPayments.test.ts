import { afterAll, beforeAll, expect, test, vi } from 'vitest';
import { ticketActions } from '../../cart/ticketActions';
import { ticketStore } from '../../cart/ticketStore';
import { RealmService } from '../../data/RealmService';
import { ProductionPrintService } from '../../printing/ProductionPrintService';
import { nexiPayments } from '../../terminals/opi/nexiPayments';
import { yavinPayments } from '../../terminals/yavin/yavinPayments';
import { addArticle } from '../../testing/addArticle';
import { forgetSale } from '../../testing/forgetSale';
import { freshRegister, type TestRegister } from '../../testing/freshRegister';
import { saveOrder } from '../../testing/saveOrder';
import { TicketLoadingService } from '../TicketLoadingService';
import { openCardPayment } from './openCardPayment';

const { findPendingTicketForTable, fusionnerTicketsDeTable, loadPendingTicketForTable } =
  TicketLoadingService;
const { transferPendingTicketItemToTable, transferPendingTicketToTable } = TicketLoadingService;

let register: TestRegister;
beforeAll(async () => {
  register = await freshRegister();
  forgetSale();
  vi.spyOn(ProductionPrintService, 'printTableTransferNotice').mockResolvedValue();
  vi.spyOn(ProductionPrintService, 'printItemTransferNotice').mockResolvedValue();
});
afterAll(async () => {
  vi.restoreAllMocks();
  await register.close();
});

const order = (dish: string, table: string) => {
  ticketActions.addItem(addArticle(dish, 10));
  return saveOrder(table);
};
const between = (sourceTableNumber: string, destinationTableNumber: string) => ({
  ...{ sourceTableNumber, destinationTableNumber },
  mergeIfDestinationOccupied: true,
});

test('a card that may have paid is looked for wherever its dishes went', async () => {
  const first = await order('cafe', '4');
  ticketActions.addItem(addArticle('plat', 10));
  const sale = ticketStore.getSnapshot().cartId!;
  const asked = { requestId: '1', requestType: 'CardPayment', workstationId: '1', currency: 'CHF' };
  await nexiPayments.begin({ ...asked, amountCents: 1000, sale });
  await yavinPayments.keyOf([sale, 'PAYMENT', 1000]);
  await saveOrder('1');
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
  while (loadPendingTicketForTable('2')) {
    const [selectedItem] = ticketStore.getSnapshot().items;
    forgetSale();
    await transferPendingTicketItemToTable({ ...between('2', '3'), selectedItem });
  }
  await expectAt('3');

  // Another register had taken the same table before.
  RealmService.getRealm().write(() => {
    findPendingTicketForTable('4')!.table = '3';
  });
  expect(await fusionnerTicketsDeTable('3')).toMatchObject({ success: true, ticketId: first });
  await expectAt('3');
});
