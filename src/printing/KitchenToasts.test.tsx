// @vitest-environment jsdom
import { act, cleanup, render, screen } from '@testing-library/react';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { AroundScreen } from '../testing/AroundScreen';
import { freshRegister, type TestRegister } from '../testing/freshRegister';
import { KitchenToasts } from './KitchenToasts';
import { askToTellKitchen, type KitchenNotice } from './kitchenNotices';

let register: TestRegister;
beforeEach(async () => {
  register = await freshRegister();
  // Only these two are faked, and only after the register is up, so that its start runs on real
  // time.
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'] });
  render(<KitchenToasts />, { wrapper: AroundScreen });
});
afterEach(async () => {
  cleanup();
  // Real timers return before the register closes, so that closing can't wait for a clock that
  // stands still.
  vi.useRealTimers();
  await register.close();
});

// The last value tells whether the notice is still there after eleven seconds; only a routine one
// goes by itself.
test.each<[KitchenNotice, string, boolean]>([
  [
    { why: 'takenOff', what: ['1x SOUPE', '2x STEAK'], order: 'Table 5' },
    'Table 5 · Ne plus préparer : 1x SOUPE, 2x STEAK',
    true,
  ],
  [
    { why: 'neverCalled', what: ['1x GLACE'], order: 'Conti, 21:30' },
    'Conti, 21:30 · À demander en cuisine : 1x GLACE',
    true,
  ],
  [
    { why: 'neverCalled', what: ['Dessert'], order: 'Table 5', isRoutine: true },
    'Table 5 · À demander en cuisine : Dessert',
    false,
  ],
])(
  'of %j somebody reads alone what to say, until it is closed or was routine',
  async (notice, text, stays) => {
    // Has to come after rendering, since the component starts to listen in an effect.
    act(() => askToTellKitchen(notice));
    const after = (seconds: number) => act(() => vi.advanceTimersByTimeAsync(seconds * 1000));
    // Nine seconds, then two more, lie on either side of the ten that a routine notice lasts.
    await after(9);
    expect(screen.getByRole('status').textContent).toContain(`Attention${text}`);
    await after(2);
    expect(screen.queryAllByRole('status')).toHaveLength(stays ? 1 : 0);
  },
);
