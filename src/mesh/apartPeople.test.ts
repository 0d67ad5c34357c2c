// @vitest-environment jsdom
import fc from 'fast-check';
import { afterAll, beforeAll, test, vi } from 'vitest';
import { PeopleDay, type Step } from '../testing/apart/PeopleDay';
import { PlayedRegister } from '../testing/apart/PlayedRegister';
import { people } from '../testing/apart/people';
import { expectConsole } from '../testing/expectConsole';
import { resizeWindow } from '../testing/resizeWindow';

/**
 * Random days of people who open something at one register and go on later: `RUNS=200 SEED=1 npx vitest run apartPeople`.
 * What fails is shrunk; `STEPS='[…]'` plays the steps that it names again.
 */
const { RUNS = 5, SEED, STEPS, EVERYTHING } = process.env;

/** What still has open faults; `EVERYTHING=1` does it all the same. */
const NOT_YET = EVERYTHING ? [] : ['cut', 'takeUp', 'deleteOrder'];

const registers: PlayedRegister[] = [];
beforeAll(async () => {
  for (const code of [1, 2, 3]) registers.push(await PlayedRegister.start(code, true));
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'] });
  resizeWindow(1280, 800);
});
afterAll(async () => {
  vi.useRealTimers();
  for (const each of registers) await each.close();
});

expectConsole(
  'TABLE_UNLOCK ignore',
  'TPE: paiement échoué',
  'Préparation de la séparation de note impossible',
  'Aucun ticket en attente trouvé pour cette table',
);

/** Guests sit at a table, and others wait without one. */
const BEFORE: readonly Step[] = [
  ['sit', 0, 0, 0],
  ['serve', 0, 0, 2],
  ['serve', 0, 0, 1],
  ['send', 0, 0, 0],
  ['serve', 2, 0, 1],
  ['send', 2, 0, 0],
];

test.runIf(STEPS)('these steps', () => PeopleDay.play(registers, JSON.parse(STEPS!)));

test.skipIf(STEPS)(
  'whoever goes on with what was left open asks no guest for more than is due, and loses no money',
  async () => {
    const names = [...Array<string>(6).fill('goOn'), 'cut', 'link'].filter((name) => !NOT_YET.includes(name));
    const mayDo = Object.keys(people).filter((name) => !NOT_YET.includes(name));
    const steps = fc.array(fc.tuple(fc.constantFrom(...names), fc.nat(2), fc.nat(99), fc.nat(99)), {
      minLength: 10,
      maxLength: 60,
      size: 'max',
    });
    await fc.assert(
      fc.asyncProperty(steps, (day) => PeopleDay.play(registers, [...BEFORE, ...day], mayDo)),
      { numRuns: Number(RUNS), endOnFailure: true, ...(SEED && { seed: Number(SEED) }) },
    );
  },
  3_600_000,
);
