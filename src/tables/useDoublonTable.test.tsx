// @vitest-environment jsdom
import { act, cleanup, fireEvent, render, screen } from '@testing-library/react';
import { afterEach, beforeEach, expect, test } from 'vitest';
import { RealmService } from '../data/RealmService';
import { MultiCaisseSyncService } from '../mesh/MultiCaisseSyncService';
import { TicketLoadingService } from '../payment/TicketLoadingService';
import { AroundScreen } from '../testing/AroundScreen';
import { addWaitingOrder } from '../testing/addWaitingOrder';
import { findButton } from '../testing/findButton';
import { freshRegister, type TestRegister } from '../testing/freshRegister';
import { DoublonTableDialog } from './dialogs/DoublonTableDialog';
import { useDoublonTable } from './useDoublonTable';

let register: TestRegister;
/**
 * Set at each render of `Opener`, so that the tests can call the hook's function from outside a
 * component.
 */
let choose: ReturnType<typeof useDoublonTable>['choisirTicketSiDoublon'];

function Opener() {
  const { choisirTicketSiDoublon, dialogDoublonProps } = useDoublonTable();
  choose = choisirTicketSiDoublon;
  return <DoublonTableDialog {...dialogDoublonProps} />;
}

beforeEach(async () => {
  register = await freshRegister();
  render(<Opener />, { wrapper: AroundScreen });
});
afterEach(async () => {
  cleanup();
  // The locks belong to the service and not to the register of one test, so they would reach into
  // the next one.
  MultiCaisseSyncService.lockedTables.clear();
  await register.close();
});

/**
 * Months count from 0, so this is a day in May, in local time: the hours shown are the same in
 * every time zone.
 */
const at = (hours: number, minutes: number) => new Date(2026, 4, 4, hours, minutes);
/**
 * The promise is wrapped in an object on purpose. Returned bare, `act` would wait for an answer
 * that comes only with a later click.
 */
const ask = (table: string) => act(async () => ({ answer: choose(table) }));

test('of several orders one is opened, and what is paid meanwhile is no choice any more', async () => {
  addWaitingOrder('12', 24, at(9, 5), { caissier: 'Inês' });
  // A single order needs no question: the answer comes at once, and its null id stands for that
  // order.
  expect(await choose('12')).toEqual({ annule: false, ticketId: null });
  const second = addWaitingOrder('12', 7, at(9, 20), { caissier: '' });
  const third = addWaitingOrder('12', 8, at(9, 30));
  // A part of a shared bottle.
  const realm = RealmService.getRealm();
  realm.write(() => {
    realm.find('Ticket', third)!.lignes[0]!.quantite = 2.00570652;
  });
  const { answer } = await ask('12');
  // Oldest first. An empty cashier's name becomes "Serveur inconnu"; the order added without
  // naming one shows "Vendeur".
  expect(screen.getAllByText(/^\d\d:\d\d · /).map((order) => order.textContent)).toEqual([
    '09:05 · Inês',
    '09:20 · Serveur inconnu',
    '09:30 · Vendeur',
  ]);
  // 2.00570652 is shown rounded to 2.01. The amount stays 8.00, since only the quantity of the
  // line was written.
  expect(screen.getByText('2.01 articles · 8.00 CHF')).toBeTruthy();
  // Paid while the question stands, the second order leaves the list, so the button at index 1 now
  // belongs to the third.
  act(() => {
    realm.write(() => realm.createOrUpdate('Ticket', { id: second, codecaisse: 1, termine: 1 }));
  });
  const buttons = screen.getAllByRole('button', { name: 'Ouvrir' });
  expect(buttons).toHaveLength(2);
  fireEvent.click(buttons[1]!);
  expect(await answer).toEqual({ annule: false, ticketId: third });
  expect(screen.queryByRole('dialog')).toBeNull();
});

test('all become the oldest one, but not while another register has the table', async () => {
  const oldest = addWaitingOrder('12', 24, at(9, 5));
  addWaitingOrder('12', 7, at(9, 20));
  // Held by another device, the table can't be merged: the answer is a cancel, a message names the
  // device, and both orders stay.
  MultiCaisseSyncService.lockedTables.set('12', { deviceId: 'bar', deviceName: 'Bar', acquiredAt: 0 });
  const refused = await ask('12');
  fireEvent.click(findButton('Tout fusionner'));
  expect(await refused.answer).toEqual({ annule: true, ticketId: null });
  expect(await screen.findByText(/La table 12 est en cours de modification sur Bar/)).toBeTruthy();
  expect(TicketLoadingService.findPendingTicketsForTable('12')).toHaveLength(2);

  MultiCaisseSyncService.lockedTables.clear();
  const merged = await ask('12');
  fireEvent.click(findButton('Tout fusionner'));
  // Once the lock is gone the same question succeeds, and the merged order keeps the id of the
  // oldest.
  expect(await merged.answer).toEqual({ annule: false, ticketId: oldest });
  expect(TicketLoadingService.findPendingTicketsForTable('12')).toHaveLength(1);
});
