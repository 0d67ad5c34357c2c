import { expect, test } from 'vitest';
import { estTrameAnterieureAEffacement, toEpoch } from './BoWipeEpochs';

test.each([
  [3, 3],
  ['3', 3],
  [-2, 0],
  [2.5, 0],
  ['abc', 0],
  [null, 0],
  [undefined, 0],
  [[3], 0],
])('%o numbers the wipe %i', (value, epoch) => {
  expect(toEpoch(value)).toBe(epoch);
});

test.each([
  [{ type: 'EVENT', wipeEpoch: 3 }, true],
  [{ type: 'OPEN_TICKETS', wipeEpoch: 0 }, true],
  [{ type: 'EVENT', wipeEpoch: 4 }, false],
  [{ type: 'TICKETS' }, false],
  [{ type: 'PRINTERS', wipeEpoch: 3 }, false],
])('of a register that has carried out wipe 4, %o is held off: %s', (frame, expected) => {
  expect(estTrameAnterieureAEffacement(frame, '4')).toBe(expected);
});
