// @vitest-environment jsdom
import { act, cleanup, fireEvent, render, screen, waitFor } from '@testing-library/react';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { RealmService } from '../../data/RealmService';
import { MultiCaisseSyncService } from '../../mesh/MultiCaisseSyncService';
import { TicketLoadingService } from '../../payment/TicketLoadingService';
import { ProductionPrintService } from '../../printing/ProductionPrintService';
import { AroundScreen } from '../../testing/AroundScreen';
import { addPlan } from '../../testing/addPlan';
import { addWaitingOrder } from '../../testing/addWaitingOrder';
import { deleteElsewhere } from '../../testing/changeElsewhere';
import { dragTable } from '../../testing/dragTable';
import { drawnComponents } from '../../testing/drawnComponents';
import { findButton } from '../../testing/findButton';
import { freshRegister, type TestRegister } from '../../testing/freshRegister';
import { layOut } from '../../testing/layOut';
import { writeSettings } from '../../testing/writeSettings';
import { FloorPlanDialog } from './FloorPlanDialog';
import { LeftMoneyDialog } from './LeftMoneyDialog';

let register: TestRegister;
const onSelectTable = vi.fn();
beforeEach(async () => {
  register = await freshRegister();
  vi.spyOn(ProductionPrintService, 'printTableTransferNotice').mockResolvedValue();
  // Scale 20: T1, T2 and so on are 44 wide, 160 apart.
  layOut(632, 432);
  // With tables 160 apart, a drag of 320 carries T1 onto T3, and one of -160 carries T3 onto T2.
  addPlan({ Salle: ['T1', 'T2', 'T3'] });
  writeSettings({ floor_plan_last_view: 'plan' });
});
afterEach(async () => {
  cleanup();
  // The locks live in a service that outlasts the test, so they are emptied here or the next test
  // would start with them.
  lock({});
  onSelectTable.mockReset();
  await register.close();
});

async function show(): Promise<void> {
  render(
    <>
      <FloorPlanDialog
        visible
        onClose={() => {}}
        onSelectTable={onSelectTable}
        leaveOrder={async () => true}
      />
      <LeftMoneyDialog />
    </>,
    { wrapper: AroundScreen },
  );
  // The tables must be drawn before a test can drag or press one.
  await screen.findByLabelText('T1');
}

/** Other registers hold these tables. */
function lock(tables: Readonly<Record<string, string>>): void {
  // Writes straight into the service's map and then sends the event by hand, as nothing else would
  // tell the open plan of the change. Each call replaces the former locks, so an empty record
  // releases every table.
  const { lockedTables, _emit } = MultiCaisseSyncService;
  lockedTables.clear();
  for (const [table, deviceName] of Object.entries(tables))
    lockedTables.set(table, { deviceId: deviceName, deviceName, acquiredAt: 0 });
  act(() => _emit('tableLockChange', { locked: null }));
}

/**
 * Sorted, so that comparisons don't depend on the order in which the register returns them.
 */
const tablesOfOrders = () =>
  TicketLoadingService.loadAllPendingTickets()
    .map(({ table, totalTTC }) => `${table}: ${totalTTC}`)
    .sort();

test('an order moves with its table, or into the order there, however it spells its table', async () => {
  addWaitingOrder(' t1 ', 10);
  await show();
  dragTable('T1', 320);
  expect(screen.getByText('Transférer la table t1 vers la table T3 ?')).toBeTruthy();
  const confirm = findButton('Transférer');
  // Both presses fall into one `act`, before the dialog can be drawn anew. The second must neither
  // move the order again nor raise an error, which the next expectations check.
  act(() => {
    confirm.click();
    confirm.click();
  });
  // The order takes over the spelling of the plan, T3, in place of its own.
  await waitFor(() => expect(tablesOfOrders()).toEqual(['T3: 10']));
  expect(await screen.findByText('Table transférée: t1 > T3')).toBeTruthy();
  expect(screen.queryByRole('alert')).toBeNull();

  const halfBoard = { remiseType: 'pourcentage', remiseValeur: 15, remiseLibelle: 'Demi-pension' };
  const realm = RealmService.getRealm();
  const discount = (id: string) => realm.write(() => realm.createOrUpdate('Ticket', { id, ...halfBoard }));
  act(() => void addWaitingOrder('t2', 5));
  // For now T3 alone has the discount, so the merge has to warn that one discount will hold for
  // the whole order.
  act(() => void discount(TicketLoadingService.findPendingTicketForTable('T3')!.id));
  dragTable('T3', -160);
  screen.getByText(/articles \?\s+Une seule remise .* toute la commande : « Demi-pension \(15%\) »/);
  fireEvent.click(findButton('Annuler'));
  // With the same discount on both orders there is nothing to choose, and the warning must be
  // gone.
  act(() => void discount(TicketLoadingService.findPendingTicketForTable('t2')!.id));
  dragTable('T3', -160);
  expect(screen.queryByText(/Demi-pension/)).toBeNull();
  fireEvent.click(findButton('Fusionner'));
  expect(await screen.findByText('Table T3 fusionnée vers t2')).toBeTruthy();
  expect(tablesOfOrders()).toHaveLength(1);
  // A drag ends with a release over a table and must not count as a tap.
  expect(onSelectTable).not.toHaveBeenCalled();
});

test('money whose dishes are gone joins no other table before it is given back', async () => {
  // Leaves T1 without its dishes but with 4.00 already paid.
  deleteElsewhere(addWaitingOrder('T1', 10), 4);
  addWaitingOrder('T3', 5);
  await show();
  dragTable('T1', 320);
  fireEvent.click(findButton('Fusionner'));
  expect(await screen.findByText(/à la table T1, mais 4.00 CHF/)).toBeTruthy();
  // Giving the money back removes the order of T1 and its payment. T3 keeps its 5, so nothing was
  // merged into it.
  fireEvent.click(findButton('Argent rendu'));
  await waitFor(() => expect(tablesOfOrders()).toEqual(['T3: 5']));
  expect(RealmService.getRealm().all('PaiementTicket').count()).toBe(0);
});

test('a table lands where it is dropped, also after the window has changed its size', async () => {
  addWaitingOrder('T2', 10);
  await show();
  // Half as large: T1, T2 and T3 are 80 apart.
  const former = findButton('T3').style.left;
  layOut(332, 232);
  // The new size reaches the tables a little later; a drag before that would start from the old
  // positions.
  await waitFor(() => expect(findButton('T3').style.left).not.toBe(former));
  // At half the scale, -80 is the whole way from T2 to T1; measured by the old scale it would end
  // halfway.
  dragTable('T2', -80);
  expect(screen.getByText('Transférer la table T2 vers la table T1 ?')).toBeTruthy();
});

test('a long press tells when the table was opened, in the hours of the whole register', async () => {
  addWaitingOrder('T1', 10, new Date(2025, 2, 5, 15, 34));
  await show();
  // The button is never released, and the search waits until the press has lasted long enough to
  // open the sheet.
  fireEvent.mouseDown(findButton('T1'), { button: 0 });
  expect(await screen.findByText('15:34')).toBeTruthy();
});

test('what another register takes meanwhile stays where it is', async () => {
  addWaitingOrder('T1', 10);
  addWaitingOrder('T2', 5);
  await show();
  dragTable('T1', 320);
  // The lock arrives between the question and its answer, so the transfer has to look again when
  // it is confirmed.
  lock({ T1: 'Bar' });
  fireEvent.click(findButton('Transférer'));
  expect(await screen.findByText(/La table T1 est en cours de modification sur Bar/)).toBeTruthy();
  // Here the lock is known beforehand: dropping on T1 is refused with a message instead of a
  // question.
  dragTable('T2', -160);
  expect(screen.getByText('La table T1 est en cours sur Bar.')).toBeTruthy();
  // Carrying the locked table itself brings up no merge either, and both orders stay as they were.
  dragTable('T1', 160);
  expect(screen.queryByText('Fusionner')).toBeNull();
  expect(tablesOfOrders()).toEqual(['T1: 10', 'T2: 5']);
});

test('a tap opens the order that the plan shows; a table held elsewhere only from the overview', async () => {
  addWaitingOrder('t1', 10);
  addWaitingOrder('7', 10);
  await show();
  lock({ t1: 'Bar' });
  // On the plan a table held elsewhere doesn't react to a tap.
  fireEvent.click(findButton('T1'));
  expect(onSelectTable).not.toHaveBeenCalled();
  fireEvent.click(findButton('T2'));
  fireEvent.click(findButton('Table 7'));
  fireEvent.click(screen.getByRole('tab', { name: "Vue d'ensemble" }));
  fireEvent.click(findButton('T1'));
  // An empty table goes by its name on the plan, T2, an occupied one by the spelling of its order,
  // t1. Table 7 isn't drawn on the plan and is pressed beside it.
  expect(onSelectTable.mock.calls).toEqual([['T2'], ['7'], ['t1']]);
  cleanup();
  await show();
  // The plan opens in the overview now, because the tab chosen last was stored. Table 7 isn't
  // among the three drawn, so one of them is occupied.
  expect(screen.getByText('1 / 3 tables occupées')).toBeTruthy();
});

test('only the table that has changed is drawn again, and none while one is carried', async () => {
  const paid = addWaitingOrder('T1', 10);
  addWaitingOrder('T2', 10);
  await show();
  expect(screen.getByText('T1').parentElement!.textContent).toContain('10.00');
  // Counts how many times a `FloorPlanTable` is drawn during the work.
  const drawnTables = (work: () => void) =>
    drawnComponents(() => act(work)).filter((name) => name === 'FloorPlanTable').length;
  const pay = () => {
    const realm = RealmService.getRealm();
    realm.write(() => realm.createOrUpdate('Ticket', { id: paid, codecaisse: 1, termine: 1 }));
  };
  // Paying T1 leaves T2 and T3 unchanged, so one drawing is enough.
  expect(drawnTables(pay)).toBe(1);
  expect(screen.getByText('T1').parentElement!.textContent).not.toContain('10.00');

  const button = findButton('T2');
  const at = (clientX: number) => ({ clientX, clientY: 0, isPrimary: true, pointerId: 1, button: 0 });
  fireEvent.pointerDown(button, at(0));
  // The move draws no component at all: the shift of 50 pixels is written to the button's style
  // directly, which keeps carrying smooth with many tables.
  expect(drawnComponents(() => fireEvent.pointerMove(button, at(50)))).toEqual([]);
  expect(button.style.translate).toBe('50px 0px');
  // Ends the drag, so that no carried table is left behind for the cleanup.
  fireEvent.pointerUp(button, at(50));
});
