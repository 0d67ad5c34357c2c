// @vitest-environment jsdom
import { act, cleanup, fireEvent, render, screen } from '@testing-library/react';
import { afterAll, afterEach, beforeAll, beforeEach, expect, test, vi } from 'vitest';
import { freshRegister, type TestRegister } from '../../testing/freshRegister';
import { ThemeProvider } from '../theme/ThemeProvider';
import type { Toasts } from './ToastContext';
import { ToastProvider } from './ToastProvider';
import { useToast } from './useToast';

let register: TestRegister;
/**
 * Set anew whenever Screen renders, so that the tests can call the functions from outside React.
 */
let toasts: Toasts;

beforeAll(async () => {
  register = await freshRegister();
});
afterAll(() => register.close());

function Screen() {
  toasts = useToast();
  return null;
}

// The clock is replaced before anything renders, so that each timeout set below the provider runs
// on the fake one.
beforeEach(() => {
  vi.useFakeTimers();
  render(
    <ThemeProvider>
      <ToastProvider>
        <Screen />
      </ToastProvider>
    </ThemeProvider>,
  );
});
afterEach(() => {
  cleanup();
  vi.useRealTimers();
});

/**
 * The asynchronous form lets promises and state changes settle between timers, so that a toast
 * that moves up is drawn before the next check.
 */
const after = (milliseconds: number) => act(() => vi.advanceTimersByTimeAsync(milliseconds));
const raise = (show: () => void) => act(async () => show());
/**
 * Statuses come before alerts here, whatever their order on the screen.
 */
const onScreen = () =>
  [...screen.queryAllByRole('status'), ...screen.queryAllByRole('alert')].map((card) => card.textContent);

test('an error has the kind’s title unless it brings its own, and goes after six seconds', async () => {
  await raise(() => toasts.showError('Plus de papier'));
  expect(screen.getByRole('alert').textContent).toContain('ErreurPlus de papier');
  await after(5999);
  expect(onScreen()).toHaveLength(1);
  await after(1);
  expect(onScreen()).toEqual([]);
});

// Café, Bar and Cuisine fill the three places. Caisse takes the place of Café, the only good news,
// and Terrasse finds three errors and has to wait.
test('three are visible at once: good news makes room, errors wait and then have their full time', async () => {
  await raise(() => {
    toasts.showSuccess('Café');
    for (const printer of ['Bar', 'Cuisine', 'Caisse', 'Terrasse']) toasts.showError(printer);
  });
  expect(onScreen().map((text) => text?.includes('Café'))).toEqual([false, false, false]);
  expect(screen.queryByText('Terrasse')).toBeNull();
  // The first three go together and Terrasse moves up. Its own 6000 ms begin only now, so it is
  // still there at 11,999 ms and gone at 12,000.
  await after(6000);
  expect(onScreen()).toHaveLength(1);
  await after(5999);
  expect(screen.getByText('Terrasse')).toBeTruthy();
  await after(1);
  expect(onScreen()).toEqual([]);
});

test('a success goes with the next press, and an error keeps its time', async () => {
  await raise(() => {
    toasts.showSuccess('Commande envoyée');
    toasts.showError('Plus de papier');
  });
  // The provider listens on the window, so a press anywhere counts, not only one on the card.
  fireEvent.click(document.body);
  expect(onScreen()).toEqual([expect.stringContaining('Plus de papier')]);
});

test('a persistent toast stays until it is closed', async () => {
  await raise(() => toasts.showWarning('Bon non imprimé', 'Cuisine', { duration: 'persistent' }));
  await after(3_600_000);
  expect(onScreen()).toHaveLength(1);
  fireEvent.click(screen.getByRole('button', { name: 'Fermer' }));
  expect(onScreen()).toEqual([]);
});

// Texts are compared only when no place is free: the first three taps fill the places, and the
// fourth and fifth are dropped. Nothing waits, so the screen is empty after one duration.
test('a text that is there already doesn’t queue, and those that stay give way to newer ones', async () => {
  await raise(() => {
    for (let tap = 0; tap < 5; tap++) toasts.showError('Aucun ticket');
  });
  await after(6000);
  expect(onScreen()).toEqual([]);

  await raise(() => {
    for (const relay of ['Bar', 'Cuisine', 'Terrasse'])
      toasts.showWarning(relay, '', { duration: 'persistent' });
    // No place is free and there is no good news, so the oldest that stays, Bar, steps back to the
    // front of those waiting. It returns when the error goes, which makes three again.
    toasts.showError('Plus de papier');
  });
  expect(screen.getByText('Plus de papier')).toBeTruthy();
  await after(6000);
  expect(screen.queryByText('Plus de papier')).toBeNull();
  expect(onScreen()).toHaveLength(3);
});

test('the next operator finds only what concerns everybody', async () => {
  await raise(() => {
    toasts.showError('PIN incorrect');
    toasts.showInfo('Données effacées', '', { survivesLogout: true });
    toasts.showWarning('Bon non imprimé', '', { duration: 'persistent' });
    // The error has neither reason to stay. The info stays by its flag, and the warning because it
    // is persistent, even without the flag.
    toasts.clearForNextOperator();
  });
  expect(onScreen()).toHaveLength(2);
  expect(screen.queryByText('PIN incorrect')).toBeNull();
});
