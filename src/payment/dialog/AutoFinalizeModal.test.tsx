// @vitest-environment jsdom
import { act, cleanup, fireEvent, render, screen } from '@testing-library/react';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { wait } from '../../platform/time/wait';
import { AroundScreen } from '../../testing/AroundScreen';
import { findButton } from '../../testing/findButton';
import { freshRegister, type TestRegister } from '../../testing/freshRegister';
import { writeSettings } from '../../testing/writeSettings';
import { useToast } from '../../ui/toasts/useToast';
import { AutoFinalizeModal } from './AutoFinalizeModal';
import { showSuccess } from './successCard';

/**
 * Mounts the success card once per test and drives it with sales, presses and time, checking when
 * it goes and whether the change stays behind as a notice. A small helper component beside it
 * exposes the clearing of notices at logout. Sales come in through showSuccess, so the card has to
 * be mounted before and share the toasts with that helper.
 */
let register: TestRegister;
let logOut: () => void;

function LogOut() {
  logOut = useToast().clearForNextOperator;
  return null;
}

beforeEach(async () => {
  register = await freshRegister();
  render(
    <AroundScreen>
      <AutoFinalizeModal />
      <LogOut />
    </AroundScreen>,
  );
  // Faked only once the register is ready, so that its setup runs on real time; closing it gets
  // real time back too.
  vi.useFakeTimers();
});
afterEach(async () => {
  vi.useRealTimers();
  cleanup();
  await register.close();
});

const pass = (ms: number) => act(() => vi.advanceTimersByTime(ms));
const isShown = () => screen.queryByText('Paiement finalisé !') !== null;
const notices = () => screen.queryAllByText(/^Rendu de monnaie CHF/).map(({ textContent }) => textContent);
/** The operator goes on while the card is in view. */
function sellAndGoOn(change: number): void {
  act(() => showSuccess(10, change));
  expect(isShown()).toBe(true);
  // A press beside the card closes it and, if there is change, leaves a notice.
  fireEvent.click(document.body);
  expect(isShown()).toBe(false);
}

test('a card goes after its time; whoever goes on sooner keeps the change in view for ten seconds', () => {
  act(() => showSuccess(10, 3));
  pass(2900);
  // The next sale has a time of its own.
  act(() => showSuccess(20, 3));
  pass(2900);
  expect(isShown()).toBe(true);
  // Now 3000 ms have passed since the second sale, though 5900 since the first. A card that closes
  // by its own timer leaves no notice.
  pass(100);
  expect([isShown(), notices()]).toEqual([false, []]);

  sellAndGoOn(0);
  expect(notices()).toEqual([]);
  sellAndGoOn(3);
  act(() => logOut());
  // The notice outlives the logout and lasts 10,000 ms: still there at 9900, gone 100 later.
  pass(9900);
  expect(notices()).toEqual(['Rendu de monnaie CHF 3.00']);
  pass(100);
  expect(notices()).toEqual([]);
});

test('where a change has to be read, it stays until somebody takes it away, or the next sale is paid', () => {
  writeSettings({ auto_finalize_keep_open_on_change: 'true' });
  act(() => showSuccess(10, 3));
  pass(60_000);
  expect(isShown()).toBe(true);
  fireEvent.click(document.body);
  act(() => logOut());
  pass(60_000);
  expect(notices()).toEqual(['Rendu de monnaie CHF 3.00']);
  // A new sale removes the notice of the one before, even when it has no change itself.
  act(() => showSuccess(10));
  expect(notices()).toEqual([]);
  sellAndGoOn(7);
  expect(notices()).toEqual(['Rendu de monnaie CHF 7.00']);
  fireEvent.click(findButton('Fermer'));
  expect(notices()).toEqual([]);
});

test('a tap on the card itself says that it was read, unless it has only just come there', async () => {
  // The guard against too early a tap is waited out on the real clock.
  vi.useRealTimers();
  act(() => showSuccess(10, 3));
  const tapCard = () => fireEvent.click(screen.getByText('Paiement finalisé !'));
  tapCard();
  expect(isShown()).toBe(true);
  await act(() => wait(550));
  // Closing by the card itself counts as read, so no notice follows despite the change of 3.
  tapCard();
  expect([isShown(), notices()]).toEqual([false, []]);
});
