/*
 * Checks where a dragged row lands and how far the others shift, over rows of unequal height.
 */
import { expect, test } from 'vitest';
import { placeWhileDragged } from './placeWhileDragged';

/** Three rows with gaps of 10, the last one twice as high. */
const rows = [
  { top: 0, height: 40 },
  { top: 50, height: 40 },
  { top: 100, height: 80 },
];

// The second row's middle is at 70: moved by 29, the first row's bottom edge reaches 69 and passes
// nothing; moved by 31, it reaches 71.
test.each([
  ['stays while it covers less than half', 0, 29, 0, [0, 0, 0]],
  ['passes a neighbour', 0, 31, 1, [0, -50, 0]],
  ['passes all, further than the end', 0, 500, 2, [0, -50, -50]],
  ['goes back up, leaving its own height', 2, -90, 0, [90, 90, 0]],
])('a dragged row %s', (_, from, by, to, shifts) => {
  const place = placeWhileDragged(rows, from, by);
  expect({ ...place, shifts: place.shifts.map((shift) => shift + 0) }).toEqual({ to, shifts });
});
