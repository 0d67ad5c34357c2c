// @vitest-environment jsdom
import { act, renderHook, waitFor } from '@testing-library/react';
import { afterEach, beforeEach, expect, test } from 'vitest';
import { freshRegister, type TestRegister } from '../../testing/freshRegister';
import { sellVente } from '../../testing/sellVente';
import { searchJournal, toRow } from './readJournal';
import { useTicketPages } from './useTicketPages';

let register: TestRegister;
beforeEach(async () => {
  register = await freshRegister();
});
afterEach(() => register.close());

/**
 * Shared by all renders, since the hook loads again whenever it is given another read function.
 */
const SALES = { read: searchJournal, toRow };
const DAY = 86_400_000;
const [startDate, endDate] = [new Date(2024, 0, 1), new Date(2025, 11, 31)];

test('a search through years finds each sale once, and gives way to the next search', async () => {
  // Sixty sales a week apart reach back 413 days, well within the two years. The newest falls
  // exactly on endDate and must still be found.
  for (let i = 0; i < 60; i++)
    sellVente({ caissier: 'Zoé', dateCreation: new Date(endDate.getTime() - i * 7 * DAY + (i % 2)) });
  sellVente({ caissier: 'Luc', dateCreation: startDate });

  const { result, rerender } = renderHook(({ search }) => useTicketPages(search, SALES), {
    initialProps: { search: { startDate, endDate, text: 'luc' } },
  });
  // The search runs in steps, so there are no rows yet right after the first render.
  expect(result.current.rows).toBeNull();
  await waitFor(() => expect(result.current.rows).toHaveLength(1));

  // No wait between these two: the search for nobody is overtaken while it runs, and must not put
  // its empty result over the next one.
  rerender({ search: { startDate, endDate, text: 'nobody' } });
  rerender({ search: { startDate, endDate, text: 'zoé' } });
  await waitFor(() => expect(result.current.rows).toHaveLength(50));
  act(() => result.current.loadMore());
  await waitFor(() => expect(result.current.rows).toHaveLength(60));
  const dates = result.current.rows!.map(({ dateCreation }) => dateCreation.getTime());
  // All dates differ, so 60 distinct ones prove that no sale came twice.
  expect(new Set(dates).size).toBe(60);
  expect(dates).toEqual(dates.toSorted((a, b) => b - a));

  // This finds the same sales by a shorter text and leaves a full page listed, so that loadMore
  // would have more to read when the search changes next.
  rerender({ search: { startDate, endDate, text: 'zo' } });
  await waitFor(() => expect(result.current.rows).toHaveLength(50));
  rerender({ search: { startDate, endDate, text: 'luc' } });
  // Somebody still scrolls through what the former search has found.
  act(() => result.current.loadMore());
  await waitFor(() => expect(result.current.rows).toHaveLength(1));
});
