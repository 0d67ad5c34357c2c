/*
 * Runs the scenario in testing/tryDiscovery.ts through runAlone and compares the four lists it
 * reports; where canRunAlone says no, it is skipped.
 */
import { join } from 'node:path';
import { expect, test } from 'vitest';
import { canRunAlone, runAlone } from './testing/runAlone';

test.skipIf(!canRunAlone())(
  'machines hear who comes, changes and leaves, each by its own address, and can ask again',
  async () => {
    // said(3, 'bar') begins 'Quillora R3 8303', so every machine differs in port and address.
    const said = (number: number, place: string) =>
      `Quillora R${number} ${8300 + number} 127.0.0.${number} {"role":"peer","codecaisse":"","place":"${place}"}`;

    expect(await runAlone(join(import.meta.dirname, 'testing/tryDiscovery.ts'))).toEqual({
      came: [said(3, 'bar'), said(4, 'hall')],
      changed: [said(3, 'terrace'), 'Quillora R3 left'],
      left: ['Quillora R4 left'],
      askedAgain: [said(3, 'terrace')],
    });
  },
);
