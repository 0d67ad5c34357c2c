import { format } from 'node:util';
import { afterEach, beforeAll, expect } from 'vitest';

/** What small fixtures lack on purpose, and what a test left under way when it closed its register. */
const USUAL = [
  'sans famille',
  'Aucune imprimante de caisse configurée',
  'barcode_error.wav non chargé: AudioContext',
  'The device is gone',
];
const named: (string | RegExp)[] = [...USUAL];
let ofAllTests = named.length;
let unnamed: string[] = [];

/**
 * Names errors and warnings that the running test causes, by a part of each; any other one fails it. Outside a test it
 * speaks for the whole file.
 */
export function expectConsole(...parts: readonly (string | RegExp)[]): void {
  named.push(...parts);
}

for (const level of ['error', 'warn'] as const) {
  const show = console[level].bind(console);
  console[level] = (...message) => {
    const text = format(...message);
    if (named.some((part) => (typeof part === 'string' ? text.includes(part) : part.test(text)))) return;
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
  expect(heard, 'errors and warnings that the test did not name with `expectConsole`').toEqual([]);
});
