// @vitest-environment jsdom
import { render } from '@testing-library/react';
import { expect, test, vi } from 'vitest';
import { memoTantQueFerme } from './memoTantQueFerme';

test('a closed dialog is spared every drawing of its screen, an open one none', () => {
  // Draws nothing; its calls count how often the memo let a drawing through.
  const draw = vi.fn((_: { visible: boolean; total: number }) => null);
  const Dialog = memoTantQueFerme(draw);
  const { rerender } = render(<Dialog visible={false} total={1} />);
  const drawnAfter = (visible: boolean, total: number) => {
    rerender(<Dialog visible={visible} total={total} />);
    return draw.mock.calls.length;
  };
  // The counts add up. Opening, staying open with equal props and closing each draw once; closed
  // to closed adds nothing, even with a new total.
  expect([
    drawnAfter(false, 2),
    drawnAfter(true, 2),
    drawnAfter(true, 2),
    drawnAfter(false, 2),
    drawnAfter(false, 3),
  ]).toEqual([1, 2, 3, 4, 4]);
});
