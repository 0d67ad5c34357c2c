/*
 * Runs `usesElsewhere` on one portion of two dishes, each row giving its recorded uses and the
 * amounts expected to be gone at other places.
 */
import { expect, test } from 'vitest';
import { type Uses, usesElsewhere } from './uses';

// With one paid and one off, nothing is left of 2 for `a/1`, so both are gone there; without the
// payment, the deletion alone takes none.
test.each<[string, Uses, Uses]>([
  ['some stayed', { 'a/1': 1, '01-0001 5': 1 }, {}],
  ['it was sold whole', { 'a/1': 2, '01-0001 5': 2 }, { 'a/1': 2 }],
  ['a share of it was sold', { 'a/1': 2, '01-0001 5': 1 }, { 'a/1': 1 }],
  ['it moved to two tables', { 'a/1': 2, 'b/1': 2 }, { 'b/1': 2 }],
  ['one of two tables has paid it', { 'a/1': 2, 'b/1': 2, '=b/1': 2 }, { 'a/1': 2 }],
  ['its order was deleted', { 'a/1': 2, off: 2 }, {}],
  ['its order was deleted, and one was paid', { 'a/1': 2, off: 1, '01-0001 5': 1 }, { 'a/1': 2 }],
  ['it was taken off, and has a new note', { '/1': 1, off: 2 }, { '/1': 1 }],
])('two dishes were moved at one register while at others %s', (_, uses, expected) => {
  const found = usesElsewhere([{ id: 'p', quantity: 2, uses }], 'order').map(({ place, uses: gone }) => [
    `${place.orderId}/${place.id}`,
    Object.values(gone)[0],
  ]);
  expect(Object.fromEntries(found)).toEqual(expected);
});
