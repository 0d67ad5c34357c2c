/*
 * Checks that a missing or unknown set name falls back to Ionicons, that capitals do not matter,
 * and that the sample icon has a code in its set.
 */
import { expect, test } from 'vitest';
import { iconSetOf } from './iconSetOf';

test.each([
  [undefined, 'checkmark-circle', 'Ionicons'],
  ['somethingelse', 'warning-outline', 'Ionicons'],
  ['FA', 'cc-visa', 'FontAwesome'],
  ['material', 'credit-card', 'Material Icons'],
  ['MaterialDesignIcons', 'cloud-lock-outline', 'Material Design Icons'],
])('a record that names the set %s finds %s in %s', (library, name, family) => {
  const { fontFamily, glyphs } = iconSetOf(library);
  expect(fontFamily).toBe(family);
  expect(glyphs[name]).toBeGreaterThan(0);
});
