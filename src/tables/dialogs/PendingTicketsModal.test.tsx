// @vitest-environment jsdom
import { act, cleanup, fireEvent, render, screen, waitFor } from '@testing-library/react';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { RealmService } from '../../data/RealmService';
import { MultiCaisseSyncService } from '../../mesh/MultiCaisseSyncService';
import { platform } from '../../platform/platform';
import { AroundScreen } from '../../testing/AroundScreen';
import { addWaitingOrder } from '../../testing/addWaitingOrder';
import { findButton } from '../../testing/findButton';
import { freshRegister, type TestRegister } from '../../testing/freshRegister';
import { writeSettings } from '../../testing/writeSettings';
import { PendingTicketsModal } from './PendingTicketsModal';

let register: TestRegister;
beforeEach(async () => {
  register = await freshRegister();
});
afterEach(async () => {
  cleanup();
  // The locks belong to the service and not to the register, so closing the register wouldn't
  // remove them.
  MultiCaisseSyncService.lockedTables.clear();
  await register.close();
});

/**
 * Relative to the real clock, since the test sets no time of its own.
 */
const minutesAgo = (minutes: number) => new Date(Date.now() - minutes * 60_000);
/**
 * Reads the headings from top to bottom: orders with a table by its name, the others by their
 * number.
 */
const titles = () => screen.getAllByText(/^(Table .+|#\d+)$/).map((title) => title.textContent);

test('every waiting order is in the list for as long as it waits, and opens unless another register has it', async () => {
  const onRestorePendingTicket = vi.fn();
  const onOpenTableSelection = vi.fn();
  writeSettings({ table_management_enabled: 'true' });
  // Stored before the first drawing, so that the list opens with this sorting. It is read
  // asynchronously, which is why the first expectation waits.
  await platform.keyValue.set('@pending_tickets_sort', 'table');
  addWaitingOrder('10', 48.5, minutesAgo(90), { dateModification: minutesAgo(12) });
  const direct = addWaitingOrder(null, 7, minutesAgo(30), { commentaire: 'Gâteau de Mme Favre' });
  const two = addWaitingOrder('2', 20, minutesAgo(60));
  MultiCaisseSyncService.lockedTables.set('10', { deviceId: 'bar', deviceName: 'Bar', acquiredAt: 0 });
  MultiCaisseSyncService._emit('tableLockChange', { locked: null });
  const actions = { onClose: vi.fn(), onRestorePendingTicket, onOpenTableSelection };
  render(<PendingTicketsModal visible {...actions} />, { wrapper: AroundScreen });

  // Tables sort as numbers, 2 before 10, where plain text would turn them round. The order without
  // a table comes last.
  await waitFor(() => expect(titles()).toEqual(['Table 2', 'Table 10', '#0002']));
  fireEvent.click(screen.getByRole('tab', { name: 'Ancienneté' }));
  // What counts is the last change, not the creation: 60 minutes for table 2, 30 for the direct
  // order and 12 for table 10, although that one was opened 90 minutes ago.
  expect(titles()).toEqual(['Table 2', '#0002', 'Table 10']);
  expect(await platform.keyValue.get('@pending_tickets_sort')).toBe('oldest');

  fireEvent.click(screen.getByText('Table 10'));
  // Pressing a held table explains why it doesn't open. The later check of the calls shows that it
  // was never handed on.
  expect(screen.getByText('La table 10 est actuellement utilisée par Bar.')).toBeTruthy();
  fireEvent.click(findButton('OK'));
  fireEvent.click(screen.getByText('Gâteau de Mme Favre'));
  expect(onRestorePendingTicket.mock.calls).toEqual([[{ id: direct, table: null }]]);

  // Takes all neighbours of one card, including an empty place, which the headings alone wouldn't
  // reveal.
  const cards = () => {
    const card = screen.getByText('Table 10').closest('[role=button]')!;
    return [...card.parentElement!.children].map(({ textContent }) => textContent);
  };
  const before = cards();
  act(() => {
    const realm = RealmService.getRealm();
    realm.write(() => {
      realm.createOrUpdate('Ticket', { id: two, codecaisse: 1, termine: 1 });
      // Changed just now, this order would fall behind table 10 if the list were sorted again
      // while it is open.
      realm.createOrUpdate('Ticket', { id: direct, dateModification: new Date() });
    });
    addWaitingOrder('A', 3);
  });
  // Table 2 is paid and gone, the other two keep their sequence, and the new order joins at the
  // end.
  expect(titles()).toEqual(['#0002', 'Table 10', 'Table A']);
  // A finger on its way to one of them finds it where it was.
  expect(cards().slice(0, 3)).toEqual(['', expect.stringContaining('#0002'), before[2]]);

  fireEvent.click(findButton('Sélectionner une table'));
  // The list has to close before the table selection opens, not after it.
  expect(actions.onClose).toHaveBeenCalledBefore(onOpenTableSelection);
});
