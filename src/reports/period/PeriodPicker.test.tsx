// @vitest-environment jsdom
import { act, cleanup, fireEvent, render, screen } from '@testing-library/react';
import { afterAll, afterEach, beforeAll, expect, test, vi } from 'vitest';
import { AroundScreen } from '../../testing/AroundScreen';
import { findButton } from '../../testing/findButton';
import { freshRegister, type TestRegister } from '../../testing/freshRegister';
import { PeriodPicker } from './PeriodPicker';
import type { ReportPeriod } from './ReportPeriod';
import { ReportPeriodProvider } from './ReportPeriodProvider';

let register: TestRegister;
beforeAll(async () => {
  register = await freshRegister();
  // Only `Date` is faked, so real timers go on running. The day is a Monday, which the weeks below
  // depend on.
  vi.useFakeTimers({ now: new Date('2025-03-10T14:00'), toFake: ['Date'] });
});
afterEach(cleanup);
afterAll(async () => {
  vi.useRealTimers();
  await register.close();
});

const press = (name: string) => fireEvent.click(findButton(name));
const dialog = () => screen.queryByRole('dialog');

/**
 * Draws a shared picker that is listened to and, after it, one of its own on months. The function
 * returned reads the latest label each time it is called.
 */
function open() {
  const heard = vi.fn<(period: ReportPeriod) => void>();
  render(
    <ReportPeriodProvider>
      <PeriodPicker onPeriodChange={heard} />
      <PeriodPicker shared={false} initialPeriodType="month" />
    </ReportPeriodProvider>,
    { wrapper: AroundScreen },
  );
  return () => heard.mock.lastCall![0].label;
}

test('types, arrows and dates choose the period, and leave one that is not shared alone', () => {
  const label = open();
  expect(label()).toBe("Aujourd'hui (10/03/2025)");
  // Both pickers have the same controls; the first match belongs to the shared one.
  fireEvent.click(screen.getAllByLabelText('Période précédente')[0]!);
  expect(label()).toBe('Hier (09/03/2025)');
  fireEvent.click(screen.getAllByText('Semaine')[0]!);
  // Choosing a type goes back to today: the week of Sunday 9 March would have ended that day.
  expect(label()).toBe('10/03/2025 - 16/03/2025');
  fireEvent.click(screen.getAllByLabelText('Ouvrir le calendrier')[0]!);
  press('février 2025');
  press('jeudi 13 février 2025');
  expect(dialog()).toBeNull();
  // The Thursday chosen stands for its whole week, Monday to Sunday.
  expect(label()).toBe('10/02/2025 - 16/02/2025');
  // The other picker still shows its own month.
  expect(screen.getByText('mars 2025')).toBeTruthy();
});

test('a report that is left open overnight calls its day yesterday', () => {
  // Intervals are faked too, so that advancing the time also runs what the picker repeats.
  vi.useFakeTimers({ now: new Date('2025-03-10T23:00'), toFake: ['Date', 'setInterval', 'clearInterval'] });
  const label = open();
  // Nine hours after 23:00 it is 08:00 on 11 March.
  act(() => vi.advanceTimersByTime(9 * 3_600_000));
  expect(label()).toBe('Hier (10/03/2025)');
  // Puts back the afternoon clock that the next test counts on.
  vi.useFakeTimers({ now: new Date('2025-03-10T14:00'), toFake: ['Date'] });
});

test('a custom period is heard of while its ends are chosen', () => {
  const label = open();
  fireEvent.click(screen.getAllByText('Personnalisé')[0]!);
  // A custom period begins with today at both ends, and its calendar is already open.
  expect(label()).toBe('10/03/2025 - 10/03/2025');
  press('mercredi 12 mars 2025');
  expect(label()).toBe('12/03/2025 - 12/03/2025');
  // The 5th lies before the 12th, so it becomes a new start, and the 14th then closes the range.
  press('mercredi 05 mars 2025');
  press('vendredi 14 mars 2025');
  expect(label()).toBe('05/03/2025 - 14/03/2025');
  press('Confirmer');
  expect(dialog()).toBeNull();
  // A custom period has no next one: the arrow opens the calendar again and leaves the range as it
  // is.
  fireEvent.click(screen.getAllByLabelText('Période suivante')[0]!);
  expect(dialog()).not.toBeNull();
  expect(label()).toBe('05/03/2025 - 14/03/2025');
});
