/*
 * Checks how a form's changes are laid over a record that has changed in the meantime.
 */
import { expect, test } from 'vitest';
import { overStored } from './overStored';

const opened = { name: 'Staff', type: 'percent', value: 10, places: ['bar', 'grill'] };
const stored = { name: 'Staff', type: 'amount', value: 5, places: ['grill', 'kitchen'] };

// In the last case 'grill' was taken out and 'hall' added, while 'kitchen' came from elsewhere and
// stays. The untouched 'bar' is gone from the stored list and isn't brought back.
test.each([
  ['nothing', {}, stored],
  ['the name', { name: 'Crew' }, { ...stored, name: 'Crew' }],
  ['what makes no sense alone', { value: 15 }, { ...stored, type: 'percent', value: 15 }],
  ['single entries of a list', { places: ['bar', 'hall'] }, { ...stored, places: ['kitchen', 'hall'] }],
])('somebody has changed %s', (_, changes, expected) => {
  // As `type` and `value` go together, changing the value to 15 also keeps the form's 'percent'
  // over the stored 'amount'.
  expect(overStored({ ...opened, ...changes }, opened, stored, ['type', 'value'])).toEqual(expected);
});
