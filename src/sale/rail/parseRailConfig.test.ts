/*
 * Checks that unreadable or foreign rail settings fall away without an error.
 */
import { expect, it } from 'vitest';
import { parseRailConfig } from './parseRailConfig';

it.each([null, '', '{', 'null', '{"type":"system"}'])('finds no tiles in %j', (text) => {
  expect(parseRailConfig(text)).toEqual([]);
});

it('keeps the tiles that it knows as they are', () => {
  const known = [
    { type: 'system', action: 'cash_session', since: 'v2' },
    { type: 'remise', remiseId: 'r1' },
  ];
  // 'toString' would pass a lookup in a plain object, which inherits that name; the parser must
  // refuse it too.
  const unknown = [
    { type: 'system', action: 'toString' },
    { type: 'system' },
    { type: 'remise', remiseId: '' },
    { type: 'lien', action: 'search' },
    null,
    'search',
  ];
  expect(parseRailConfig(JSON.stringify([...unknown, ...known]))).toEqual(known);
});
