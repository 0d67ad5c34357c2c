/*
 * Covers the pure rules for courses: which one a new line joins, which one is called next and what
 * each is named. Plain objects are enough, without a register.
 */
import { expect, it } from 'vitest';
import {
  getNextSuiteToCall,
  getNextUncalledLevel,
  resolveNiveauLibelle,
  resolveNiveauSuite,
} from './courses';

// Course 0 is a real choice and not a gap, so it wins over 2 and 3; only null or undefined passes
// the decision on.
it.each([
  [0, 2, 3, 0],
  [null, 2, 3, 2],
  [null, null, 3, 3],
  [null, null, undefined, 0],
])(
  'a line of default course %s, wanted in %s while %s is current, joins %d',
  (own, wanted, current, niveau) => {
    expect(resolveNiveauSuite(own, wanted, current)).toBe(niveau);
  },
);

// Course 0 never waits for a call. Any truthy value marks a course as called, be it a time or
// true.
it.each([
  [[0, 3, 2], {}, 2],
  [[0, 3, 2], { 2: '12:30' }, 3],
  [[0, 3, 2], { 2: true, 3: true }, null],
  [[0], null, null],
])('lines in the courses %j of which %j are called wait for %s', (courses, called, next) => {
  const lignes = courses.map((niveauSuite) => ({ niveauSuite }));
  expect(getNextSuiteToCall(lignes, called)).toBe(next);
});

// A gap counts: with only course 2 called, the answer is 1.
it('finds the first course that was not called', () => {
  expect([{}, { 1: true, 2: true }, { 2: true }, null].map(getNextUncalledLevel)).toEqual([1, 3, 1, 1]);
});

it('names a course as the restaurant does', () => {
  const names = { 1: ' Entrées ', 2: '  ', 3: 3 };
  expect([0, 1, 2, 3].map((niveau) => resolveNiveauLibelle(niveau, names))).toEqual([
    'En direct',
    'Entrées',
    'À suivre 2',
    '3',
  ]);
});
