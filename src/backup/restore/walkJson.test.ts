/*
 * Cuts generated JSON texts into small pieces, walks them, and compares the values handed over
 * with those from parsing the whole text at once. Both sides become flat records keyed by path.
 * The other tests expect a SyntaxError from broken input.
 */
import fc from 'fast-check';
import { expect, test } from 'vitest';
import { toEnd } from '../../data/store/toEnd';
import { walkJson } from './walkJson';

/** Puts a document together again from its values, two levels deep. */
function rebuilt(text: string, sizeOfPiece: number): unknown {
  let at = 0;
  const next = () => {
    const piece = text.slice(at, at + sizeOfPiece);
    at += sizeOfPiece;
    return piece || null;
  };
  const found: Record<string, unknown> = {};
  toEnd(
    walkJson(next, {
      opens: (path) => path.length < 2,
      wants: () => true,
      visit: (path, value) => {
        found[JSON.stringify(path)] = value;
      },
    }),
  );
  return found;
}

function expected(value: unknown, path: readonly unknown[] = []): Record<string, unknown> {
  // Stops at depth two, as `opens` does above: {"a":{"b":[1]}} gives [1] whole under ["a","b"],
  // while an empty object higher up gives no entry.
  if (typeof value !== 'object' || value === null || path.length === 2)
    return { [JSON.stringify(path)]: value };
  const members = Array.isArray(value) ? value.map((one, i) => [i, one] as const) : Object.entries(value);
  return Object.assign({}, ...members.map(([name, one]) => expected(one, [...path, name])));
}

test('finds every value of any document, however it is cut and indented', () => {
  fc.assert(
    fc.property(
      fc.jsonValue({ maxDepth: 5 }),
      fc.integer({ min: 1, max: 40 }),
      fc.nat(2),
      (value, size, indent) => {
        const text = JSON.stringify(value, null, indent);
        expect(rebuilt(text, size)).toEqual(expected(JSON.parse(text)));
      },
    ),
    { numRuns: 500 },
  );
});

test.each(['', '{', '{"a": 1', '{"a": [{"b": "c', '{"a" 1}', '{"a": 1} x', '[1 2]', '{"a": tru}'])(
  'refuses %j',
  (text) => expect(() => rebuilt(text, 3)).toThrow(SyntaxError),
);

test('refuses what is no document at once, however long it is', () => {
  const visitor = { opens: () => true, wants: () => true, visit: () => {} };
  // This source never ends, so the walk stops only because 2000 zeros exceed the 1000 signs
  // allowed for a plain value.
  expect(() => toEnd(walkJson(() => '0'.repeat(2000), visitor))).toThrow(SyntaxError);
});
