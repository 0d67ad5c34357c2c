// @vitest-environment jsdom
import { act, cleanup, render, screen } from '@testing-library/react';
import { afterAll, beforeAll, expect, it, vi } from 'vitest';
import { shallowEqual } from '../../cart/shallowEqual';
import { ticketActions } from '../../cart/ticketActions';
import { useTicketSelector } from '../../cart/useTicketSelector';
import { freshRegister, type TestRegister } from '../../testing/freshRegister';
import { TicketProvider } from './TicketProvider';

let register: TestRegister;
beforeAll(async () => {
  register = await freshRegister();
});
// Unmounts first, so that no component still follows the cart while the register closes.
afterAll(async () => {
  cleanup();
  await register.close();
});

const drawn = vi.fn();

function Badge() {
  // The selector builds a new object each time; without shallowEqual, equal contents would still
  // look like a change.
  const { itemCount, tableNumber } = useTicketSelector(
    (cart) => ({ itemCount: cart.itemCount, tableNumber: cart.tableNumber }),
    shallowEqual,
  );
  drawn();
  return `${itemCount} articles, table ${tableNumber}`;
}

it('draws a screen again only when what it selected has changed', () => {
  render(
    <TicketProvider>
      <Badge />
    </TicketProvider>,
  );
  // Counted after mounting, so the expectations measure only what the later actions cause.
  const before = drawn.mock.calls.length;

  act(() => {
    ticketActions.setNumericInput('3');
    ticketActions.setNote('Terrasse');
  });
  expect(drawn).toHaveBeenCalledTimes(before);

  act(() => {
    // Both selected values change within one act, and React draws them together: one more drawing,
    // not two.
    ticketActions.addItem({ id: 'cafe', prix: 4.5 }, 3);
    ticketActions.setTable('12A');
  });
  expect(drawn).toHaveBeenCalledTimes(before + 1);
  expect(screen.getByText('3 articles, table 12A')).toBeTruthy();
});

it('tells a developer who has forgotten it', () => {
  expect(() => render(<Badge />)).toThrow('useTicketSelector doit être utilisé dans un TicketProvider');
});
