// @vitest-environment jsdom
import { act, cleanup, fireEvent, render, screen, within } from '@testing-library/react';
import { View } from 'react-native';
import { afterAll, afterEach, beforeAll, expect, test, vi } from 'vitest';
import { AroundScreen } from '../../testing/AroundScreen';
import { freshRegister, type TestRegister } from '../../testing/freshRegister';
import { layOut } from '../../testing/layOut';
import { resizeWindow } from '../../testing/resizeWindow';
import { Modal } from '../Modal';
import type { Toasts } from './ToastContext';
import { ToastRoom } from './ToastRoom';
import { useToast } from './useToast';

let register: TestRegister;
beforeAll(async () => {
  register = await freshRegister();
});
afterAll(() => register.close());
afterEach(() => {
  cleanup();
  // Only one test replaces the clock, but it is put back here so that this also happens when that
  // test fails.
  vi.useRealTimers();
});

let toasts: Toasts;
function Screen({ asks = false }) {
  toasts = useToast();
  return (
    <View testID="panel">
      <ToastRoom />
      <Modal visible={asks}>{null}</Modal>
    </View>
  );
}

test('what stays long or until it is closed covers nothing: it stands where the screen makes room, also while a dialog is open', async () => {
  // ToastRoom lends its element only after a layout wider than zero, which jsdom doesn't work out
  // by itself, so sizes are set before rendering.
  layOut(300, 100);
  resizeWindow(1024, 600);
  const { rerender } = render(<Screen />, { wrapper: AroundScreen });
  await act(async () => {
    toasts.showWarning('1x Soupe', 'Cuisine ne répond pas', { duration: 'persistent' });
    // Exactly the least duration that counts as long, so this toast goes to the room like the
    // persistent one. The error, with its 6000 ms, stays in the stack outside the panel.
    toasts.showWarning('1x Glace', 'À demander en cuisine', { duration: 10_000 });
    toasts.showError('Plus de papier');
  });
  const panel = () => screen.getByTestId('panel').textContent;
  // The newer title comes first. With two in the room the messages are folded away until a card is
  // pressed.
  expect(panel()).toMatch(/À demander en cuisine.*Cuisine ne répond pas/);
  expect(panel()).not.toMatch(/Soupe|papier/);
  fireEvent.click(screen.getByText('Cuisine ne répond pas'));
  expect(panel()).toContain('1x Soupe');

  rerender(<Screen asks />);
  expect(panel()).toContain('1x Soupe');
  rerender(<Screen />);
  // The close buttons follow the same order, newest first, so index 1 belongs to the older toast.
  fireEvent.click(within(screen.getByTestId('panel')).getAllByLabelText('Fermer')[1]!);
  expect(screen.queryByText('Cuisine ne répond pas')).toBeNull();
});

test('what goes by itself can be read first: its time begins once no dialog lies over it', async () => {
  layOut(300, 100);
  resizeWindow(1024, 600);
  const { rerender } = render(<Screen asks />, { wrapper: AroundScreen });
  // Lets pending work settle while the clock is still the real one.
  await act(async () => {});
  // Only the timeouts are replaced; dates and other timers go on as usual.
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'] });
  act(() => void toasts.showWarning('1x Glace', 'À demander en cuisine', { duration: 10_000 }));
  const after = (seconds: number) => act(() => vi.advanceTimersByTimeAsync(seconds * 1000));
  // Longer than the toast's ten seconds, but none of it counts while the dialog is open. After
  // that, 9 seconds are too few, and 9 + 2 = 11 are enough.
  await after(11);
  rerender(<Screen />);
  await after(9);
  expect(screen.getByTestId('panel').textContent).toContain('À demander en cuisine');
  await after(2);
  expect(screen.getByTestId('panel').textContent).toBe('');
});

test('of several that stay each is named, the newest first, and a press tells the rest', async () => {
  layOut(300, 100);
  resizeWindow(1280, 800);
  render(<Screen />, { wrapper: AroundScreen });
  const stay = { duration: 'persistent' } as const;
  // Alone in the room, a toast shows its message without being pressed.
  await act(async () => toasts.showWarning('1x Soupe', 'Cuisine ne répond pas', stay));
  const panel = () => screen.getByTestId('panel').textContent;
  expect(panel()).toContain('1x Soupe');
  await act(async () => {
    toasts.showWarning('1x Café', 'Bar ne répond pas', stay);
    toasts.showWarning('À dire en cuisine : 1x Steak', undefined, stay);
  });
  // Between the names only signs and spaces may stand, so a message such as "1x Soupe" showing
  // through would fail the match. The toast without a title is named by its message.
  const all = /^\W*À dire en cuisine : 1x Steak\W*Bar ne répond pas\W*Cuisine ne répond pas\W*$/;
  expect(panel()).toMatch(all);
  // None gives way to what lies over the window, and comes back where another one was.
  const error = await act(async () => toasts.showError('Plus de papier'));
  // The error has pushed the oldest one from the shown to the waiting, but the room draws both
  // lists together, so nothing changes there.
  expect(panel()).toMatch(all);
  await act(async () => toasts.removeToast(error));
  // The line now holds the second, the third and then the first toast. Sorting by the number in
  // the id keeps the old order on the screen.
  expect(panel()).toMatch(all);
  fireEvent.click(screen.getByText('Bar ne répond pas'));
  expect(panel()).toContain('1x Café');
});
