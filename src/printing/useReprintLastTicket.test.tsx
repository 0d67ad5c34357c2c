// @vitest-environment jsdom
import { act, cleanup, renderHook, screen } from '@testing-library/react';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { RealmService } from '../data/RealmService';
import { freshRegister, type TestRegister } from '../testing/freshRegister';
import { ThemeProvider } from '../ui/theme/ThemeProvider';
import { ToastProvider } from '../ui/toasts/ToastProvider';
import { TicketPrintService } from './TicketPrintService';
import { useReprintLastTicket } from './useReprintLastTicket';

let register: TestRegister;
beforeEach(async () => {
  register = await freshRegister();
});
afterEach(async () => {
  // Unmounts what was rendered while the register is still open.
  cleanup();
  vi.restoreAllMocks();
  await register.close();
});

async function reprint() {
  const { result } = renderHook(useReprintLastTicket, {
    wrapper: ({ children }) => (
      <ThemeProvider>
        <ToastProvider>{children}</ToastProvider>
      </ThemeProvider>
    ),
  });
  // Waiting inside `act` lets the toast be rendered before the test looks for it.
  await act(() => result.current());
}

function store(id: string, codecaisse: number, day: number) {
  const realm = RealmService.getRealm();
  const amounts = { totalHT: 10, totalTVA: 0, totalTTC: 10 };
  // Months count from 0, so `day` is a day of June 2026.
  const dateCreation = new Date(2026, 5, day);
  realm.write(() =>
    realm.create('Ticket', { id, numero: id, codecaisse, dateCreation, statut: 'termine', ...amounts }),
  );
}

// By date the order is pending (4 June), other (3 June), older (2 June), own (1 June). The pending
// one has register code 0 and is passed over, so the ticket of register 2 wins although register 1
// has sold too.
test('the newest ticket that is paid is printed, whichever register sold it', async () => {
  store('own', 1, 1);
  store('other', 2, 3);
  store('older', 1, 2);
  store('pending', 0, 4);
  const print = vi.spyOn(TicketPrintService, 'printTicket').mockResolvedValue(true);
  await reprint();
  expect(print.mock.calls.map(([{ id }]) => id)).toEqual(['other']);
  expect(screen.getByRole('status').textContent).toContain('Dernier ticket réimprimé');
});

// Printing isn't mocked here: the first call finds only a pending ticket, the second finds a paid
// one but no printer.
test('nothing to print and nothing to print on are both said', async () => {
  store('pending', 0, 4);
  await reprint();
  expect(screen.getByRole('alert').textContent).toContain('Aucun ticket à réimprimer');
  // Removes the first alert, since `getByRole` fails when it finds two.
  cleanup();
  store('own', 1, 1);
  await reprint();
  expect(screen.getByRole('alert').textContent).toContain('Aucune imprimante de caisse configurée');
});
