/*
 * Checks toastPlace with plain numbers: a window of 1024 by 600, and boxes for an open dialog. The
 * first test sets a page that prefers the bottom, and the table leads through each branch, from no
 * dialog to one that leaves no room.
 */
import { expect, test } from 'vitest';
import { toastPlace } from './toastPlace';

const dialog = (left: number, top: number, right: number, bottom: number) => ({ left, top, right, bottom });

test('a page whose controls are at the top has toasts at the bottom, beside a dialog as ever', () => {
  const clear = { top: 68, right: 0, prefersBottom: true };
  // The 60 kept for the page's buttons and the gap of 10.
  expect(toastPlace({ width: 1024, height: 600 }, { ...clear, bottom: 60 }).place.bottom).toBe(70);
  const place = (open?: ReturnType<typeof dialog>) =>
    toastPlace({ width: 1024, height: 600 }, clear, open).place;
  // Beside the dialog 1024 - 724 = 300 are free, more than the 220 needed, so the page's wish for
  // the bottom no longer counts.
  expect([place(), place(dialog(300, 40, 724, 560))]).toEqual([
    { bottom: 10, left: 10, right: 10 },
    { top: 30, left: 734, right: 10 },
  ]);
});

// The last column is the free height divided by 120, between 1 and 3: 600 gives 5, cut to 3; 240
// above the sheet gives 2; 200 below the search gives 1. In the last row, right is 1024 - 974 + 60
// = 110.
test.each([
  ['nothing open', undefined, { top: 78, left: 10, right: 106 }, 3],
  ['a dialog in the middle', dialog(300, 40, 724, 560), { top: 30, left: 734, right: 10 }, 3],
  ['a sheet at the lower edge', dialog(0, 240, 1024, 600), { top: 10, left: 10, right: 10 }, 2],
  ['a search at the upper edge', dialog(100, 16, 924, 400), { bottom: 10, left: 10, right: 10 }, 1],
  ['a dialog all over', dialog(50, 20, 974, 580), { top: 10, left: 50, right: 110 }, 1],
])('with %s, toasts keep off the controls', (_, open, place, most) => {
  const found = toastPlace({ width: 1024, height: 600 }, { top: 68, right: 96 }, open);
  expect(found).toEqual({ place, most });
});
