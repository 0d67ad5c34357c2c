// @vitest-environment jsdom
import { act, renderHook } from '@testing-library/react';
import { afterEach, expect, test, vi } from 'vitest';
import { useDelayedLoading } from './useDelayedLoading';

afterEach(() => {
  vi.useRealTimers();
});

// Each row holds the times at which loading flips, starting with on, and those at which the
// display should. In the second, the display comes at 200 and must last 400, so it goes at 600
// though loading ended at 300.
test.each([
  ['a short load', [0, 150], []],
  ['a load just over the limit', [0, 300], [200, 600]],
  ['a long load', [0, 1000], [200, 1000]],
  ['two loads in a row', [0, 150, 180, 500], [380, 780]],
])('%s', (_, changes, expected) => {
  vi.useFakeTimers();
  const { result, rerender } = renderHook(({ loading }) => useDelayedLoading(loading), {
    initialProps: { loading: false },
  });
  const switches: number[] = [];
  for (let time = 0, shown = false; time <= 1500; time += 10) {
    if (changes.includes(time)) rerender({ loading: changes.indexOf(time) % 2 === 0 });
    // Lets a timer of zero fire at the very time of the change, as at 1000 in the long load.
    act(() => vi.advanceTimersByTime(0));
    if (result.current !== shown) switches.push(time);
    shown = result.current;
    act(() => vi.advanceTimersByTime(10));
  }
  expect(switches).toEqual(expected);
});
