// @vitest-environment jsdom
import { act, renderHook } from '@testing-library/react';
import { expect, test } from 'vitest';
import { useReport } from './useReport';

test('of several readings the last one asked for is shown, and a failure leaves no old figures', async () => {
  const answers: Record<string, { resolve: (report: string) => void; reject: (error: Error) => void }> = {};
  const reader = (name: string) => () =>
    new Promise<string>((resolve, reject) => {
      answers[name] = { resolve, reject };
    });
  const { result, rerender } = renderHook(({ read }) => useReport(read), {
    initialProps: { read: reader('March') },
  });
  rerender({ read: reader('April') });
  await act(async () => answers.April!.resolve('April'));
  await act(async () => answers.March!.resolve('March'));
  expect(result.current).toMatchObject({ data: 'April', error: null, isLoading: false });

  rerender({ read: reader('May') });
  expect(result.current).toMatchObject({ data: 'April', isLoading: true });
  await act(async () => answers.May!.reject(new Error('No database')));
  expect(result.current).toMatchObject({ data: null, error: 'No database', isLoading: false });
});
