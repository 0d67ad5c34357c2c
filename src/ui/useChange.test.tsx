// @vitest-environment jsdom
import { act, cleanup, fireEvent, render, screen } from '@testing-library/react';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { type CommitOutcome, CommitUnknownError } from '../data/store/CommitUnknownError';
import { AroundScreen } from '../testing/AroundScreen';
import { expectConsole } from '../testing/expectConsole';
import { freshRegister, type TestRegister } from '../testing/freshRegister';
import { Button } from './Button';
import { ChangeRightContext } from './ChangeRightContext';
import { useChange } from './useChange';

let register: TestRegister;
beforeEach(async () => {
  register = await freshRegister();
});
afterEach(async () => {
  // The screen is taken away first, so that nothing drawn still uses the register when it closes.
  cleanup();
  await register.close();
});

/**
 * Shared by all tests, so its calls are cleared before each one.
 */
const done = vi.fn();
beforeEach(() => done.mockClear());

/**
 * The title of the button tells whether a change is running, so the tests can read that from the
 * screen.
 */
function Changing({ work }: { work: () => unknown }) {
  const { change, isRunning } = useChange();
  const press = () => change(work, { onDone: done, failure: 'Pas enregistré', log: 'Failed:' });
  return <Button title={isRunning ? 'busy' : 'store'} onPress={press} />;
}

test('a change happens once for two presses, and again for a later one', async () => {
  let finish = () => {};
  // Stays open until the test calls finish, which keeps the change running for as long as needed.
  const work = vi.fn(() => new Promise<void>((resolve) => (finish = resolve)));
  render(<Changing work={work} />, { wrapper: AroundScreen });
  const button = screen.getByRole('button');
  // Both presses fall into one act, so the second comes before the button can be drawn as busy.
  act(() => {
    button.click();
    button.click();
  });
  expect([work.mock.calls.length, done.mock.calls.length]).toEqual([1, 0]);
  await act(async () => finish());
  expect(done).toHaveBeenCalledOnce();
  // Finding this title also shows that the change no longer counts as running.
  fireEvent.click(screen.getByText('store'));
  expect(work).toHaveBeenCalledTimes(2);
});

// This work returns no promise, so done has been called by the time act returns, with nothing
// awaited. The second press is still refused, although the first change has already ended.
test('what is stored at once is also stored once, and done when the press ends', () => {
  const work = vi.fn();
  render(<Changing work={work} />, { wrapper: AroundScreen });
  const button = screen.getByRole('button');
  act(() => {
    button.click();
    button.click();
  });
  expect([work.mock.calls.length, done.mock.calls.length]).toEqual([1, 1]);
});

test.each<[CommitOutcome, boolean]>([
  ['stored', true],
  ['refused', false],
])('a change whose answer was lost goes on until it is known: %s', async (outcome, isDone) => {
  const error = expectConsole('CommitUnknownError');
  let know: (outcome: CommitOutcome) => void = () => {};
  // The promise runs its function at once, so know is the real one before anything is pressed.
  const known = new Promise<CommitOutcome>((resolve) => (know = resolve));
  const work = () => {
    // Thrown at once, while the outcome it carries is still open: at this point nobody can say
    // whether the change was stored.
    throw new CommitUnknownError(null, known);
  };
  render(<Changing work={work} />, { wrapper: AroundScreen });
  fireEvent.click(screen.getByRole('button'));
  expect(screen.getByText('busy')).toBeTruthy();
  // Until the outcome is known, neither success nor failure is told.
  expect([done.mock.calls.length, screen.queryByText('Pas enregistré')]).toEqual([0, null]);
  await act(async () => know(outcome));
  expect(done).toHaveBeenCalledTimes(isDone ? 1 : 0);
  expect(screen.queryAllByText('Pas enregistré')).toHaveLength(isDone ? 0 : 1);
  // Only the refused change is logged; one that turns out to be stored ends like any other
  // success.
  expect(error).toHaveLength(isDone ? 0 : 1);
});

test('who has lost the right to the page changes nothing', () => {
  const work = vi.fn();
  // The inner provider lies closer to the button than the wrapper, so its answer is the one that
  // counts.
  render(
    <ChangeRightContext value={() => false}>
      <Changing work={work} />
    </ChangeRightContext>,
    { wrapper: AroundScreen },
  );
  fireEvent.click(screen.getByRole('button'));
  // The right is asked before the work starts, so a refusal leaves nothing to undo.
  expect(work).not.toHaveBeenCalled();
  expect(screen.getByText(/^Vous n'avez pas les permissions/)).toBeTruthy();
});
