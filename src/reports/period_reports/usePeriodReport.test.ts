// @vitest-environment jsdom
import { act, renderHook, waitFor } from '@testing-library/react';
import { expect, test } from 'vitest';
import type { ReportPeriod } from '../period/ReportPeriod';
import { usePeriodReport } from './usePeriodReport';

test('the figures of a day don’t stand under a year for as long as that is read', async () => {
  // Each read leaves its resolver here under the label of its period, so the test decides when an
  // answer arrives.
  const answers: Record<string, () => void> = {};
  // Made once, outside the hook's callback: a new function on each render would count as a new
  // question and start another read.
  const read = ({ label }: ReportPeriod) =>
    new Promise<object>((resolve) => {
      answers[label] = () => resolve({});
    });
  const { result } = renderHook(() => usePeriodReport(read));
  const choose = (label: string) => act(() => result.current.setPeriod({ label } as ReportPeriod));
  const shown = () => result.current.data?.label;

  choose('today');
  await act(async () => answers.today!());
  choose('2026');
  // The day's figures still stand under their own label until the wait is overdue.
  expect(shown()).toBe('today');
  await waitFor(() => expect(shown()).toBeUndefined());
  await act(async () => answers['2026']!());
  expect(shown()).toBe('2026');
});
