// @vitest-environment jsdom
import { cleanup, fireEvent, render, screen } from '@testing-library/react';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { freshRegister, type TestRegister } from '../../testing/freshRegister';
import { Button } from '../Button';
import { ThemeProvider } from '../theme/ThemeProvider';
import { ReorderableList } from './ReorderableList';

let register: TestRegister;
beforeEach(async () => {
  register = await freshRegister();
  // Faked only once the register is ready, so that its set-up runs on real timers; the hold of a
  // long press is then moved on by hand.
  vi.useFakeTimers();
});
afterEach(async () => {
  cleanup();
  // Real again before the closing is awaited.
  vi.useRealTimers();
  await register.close();
});

test('a row without a handle is tapped, and dragged after a long press', () => {
  const tap = vi.fn();
  const reorder = vi.fn();
  render(
    <ReorderableList
      items={['Bar', 'Vins']}
      keyOf={(item) => item}
      renderItem={(item) => <Button title={item} onPress={() => tap(item)} />}
      onReorder={reorder}
    />,
    { wrapper: ThemeProvider },
  );
  const button = screen.getByRole('button', { name: 'Bar' });
  /** The finger rests for so long, then moves down over the other row. */
  function press(heldFor: number): void {
    // The press starts on the button and bubbles up to the list; the move and the release go to
    // the body, as `dragRows` listens for them on the document.
    fireEvent.pointerDown(button, { pointerId: 1, button: 0, clientY: 10 });
    vi.advanceTimersByTime(heldFor);
    fireEvent.pointerMove(document.body, { pointerId: 1, clientY: 60 });
    fireEvent.pointerUp(document.body, { pointerId: 1, clientY: 60 });
    fireEvent.click(button);
  }
  // Released before the 200 ms of a row are over: nothing was lifted, and the click gets through.
  press(150);
  expect([tap.mock.calls, reorder.mock.calls]).toEqual([[['Bar']], []]);
  // Now the row is lifted and moves by 50 pixels, more than the 8 that still pass for a tap, so
  // the click is swallowed and the count of taps stays at one.
  press(250);
  expect([tap.mock.calls, reorder.mock.calls]).toEqual([[['Bar']], [[['Vins', 'Bar']]]]);
});
