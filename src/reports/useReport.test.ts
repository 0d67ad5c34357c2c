// @vitest-environment jsdom
import { act, renderHook } from '@testing-library/react';
import { expect, test } from 'vitest';
import type { Reading } from './Reading';
import { useReport } from './useReport';

// Plays four readings through one hook, with the test deciding when and in which order they are
// answered.
test('of several readings the last one asked for is shown, and a failure leaves no old figures', async () => {
  type Asked = { resolve: (report: string) => void; reject: (error: Error) => void; signal: AbortSignal };
  const answers: Record<string, Asked> = {};
  const reader =
    (name: string) =>
    ({ signal }: Reading) =>
      new Promise<string>((resolve, reject) => {
        // Keeps the promise open: the test settles it later by its name and can look at its
        // signal.
        answers[name] = { resolve, reject, signal };
      });
  const { result, rerender, unmount } = renderHook(({ read }) => useReport(read), {
    initialProps: { read: reader('March') },
  });
  // Another `read` function starts a new reading, which ends the one for March.
  rerender({ read: reader('April') });
  expect([answers.March!.signal.aborted, answers.April!.signal.aborted]).toEqual([true, false]);
  await act(async () => answers.April!.resolve('April'));
  // March answers last, but its signal is aborted, so April stays.
  await act(async () => answers.March!.resolve('March'));
  expect(result.current).toMatchObject({ data: 'April', error: null, isLoading: false });

  // While May is being read, April's figures remain; its failure then takes them away.
  rerender({ read: reader('May') });
  expect(result.current).toMatchObject({ data: 'April', isLoading: true });
  await act(async () => answers.May!.reject(new Error('No database')));
  expect(result.current).toMatchObject({ data: null, error: 'No database', isLoading: false });

  // Leaving the screen in the middle of a reading aborts it too.
  rerender({ read: reader('June') });
  unmount();
  expect(answers.June!.signal.aborted).toBe(true);
});
