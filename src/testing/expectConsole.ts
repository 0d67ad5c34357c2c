import { format } from 'node:util';
import { afterEach, beforeAll, expect } from 'vitest';

/** What small fixtures lack on purpose, and what a test left under way when it closed its register. */
const USUAL = [
  'sans famille',
  'Aucune imprimante de caisse configurée',
  'barcode_error.wav non chargé: AudioContext',
  'The device is gone',
];
const named: { parts: readonly (string | RegExp)[]; heard: string[] }[] = [{ parts: USUAL, heard: [] }];
let ofAllTests = named.length;
let unnamed: string[] = [];

/**
 * Names errors and warnings that the running test causes, by a part of each; any other one fails it. Outside a test it
 * speaks for the whole file. The list that it returns fills with what the test then says of them, for a test that asks
 * whether it was said.
 */
export function expectConsole(...parts: readonly (string | RegExp)[]): readonly string[] {
  const heard: string[] = [];
  named.push({ parts, heard });
  return heard;
}

for (const level of ['error', 'warn'] as const) {
  const show = console[level].bind(console);
  console[level] = (...message) => {
    const text = format(...message);
    const expected = named.filter(({ parts }) =>
      parts.some((part) => (typeof part === 'string' ? text.includes(part) : part.test(text))),
    );
    for (const { heard } of expected) heard.push(text);
    if (expected.length > 0) return;
    unnamed.push(text);
    show(...message);
  };
}

beforeAll(() => {
  ofAllTests = named.length;
});

afterEach(() => {
  const heard = unnamed;
  unnamed = [];
  named.length = ofAllTests;
  for (const ofWholeFile of named) ofWholeFile.heard.length = 0;
  expect(heard, 'errors and warnings that the test did not name with `expectConsole`').toEqual([]);
});
