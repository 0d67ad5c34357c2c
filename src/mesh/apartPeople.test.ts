// @vitest-environment jsdom
import fc from 'fast-check';
import { afterAll, beforeAll, test, vi } from 'vitest';
import { PeopleDay, stepsOf } from '../testing/apart/PeopleDay';
import { PlayedRegister } from '../testing/apart/PlayedRegister';
import { expectConsole } from '../testing/expectConsole';
import { resizeWindow } from '../testing/resizeWindow';

/**
 * Random days of people who open something at one register and go on later: `RUNS=200 SEED=1 npx vitest run apartPeople`.
 * `STEPS='1 sit, …'` plays the steps again that it names.
 */
const { RUNS = 5, SEED = 1, STEPS } = process.env;

/**
 * Shared by all the days below, which run one after another on the same three registers.
 */
const registers: PlayedRegister[] = [];
beforeAll(async () => {
  for (const code of [1, 2, 3]) registers.push(await PlayedRegister.start(code, true));
  // Comes after the registers have started, which therefore happens on real timers. `Date` and
  // promises aren't faked, so a day can await its steps without moving a clock.
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'] });
  // Sets one window size for all days, so the layout that people work with doesn't depend on the
  // default of jsdom.
  resizeWindow(1280, 800);
});
afterAll(async () => {
  // Has to come before the closing: a timeout set while the timers are faked would never fire by
  // itself, and a close that waits for one would hang.
  vi.useRealTimers();
  for (const each of registers) await each.close();
});

// Called at the top level, not in one test, because the named days and the random ones can both
// run into these messages.
expectConsole(
  'TABLE_UNLOCK ignore',
  'TPE: paiement échoué',
  'Préparation de la séparation de note impossible',
);

/** Guests sit at a table, and others wait without one. */
const BEFORE = stepsOf('1 sit, 1 serve 2, 1 serve 1, 1 send, 3 serve 1, 3 send');

// With STEPS set, this is the only test that runs, as the two blocks below skip themselves. An
// empty STEPS counts as not set. To replay a random day, put the steps of `BEFORE` in front, as
// that test does.
test.runIf(STEPS)('these steps', () => PeopleDay.play(registers, stepsOf(STEPS!)));

/** Once, each of them cost a guest or the house something. */
test.skipIf(STEPS).each([
  [
    'a table of which another register has taken a part',
    '1 sit, 1 serve 2, 1 send, 2 sit, 2 pay, 2 payPart 4, 2 back, 2 cut, 2 send, 1 sit, 2 link, 1 pay, 1 payAll',
  ],
  [
    'a table that was sold elsewhere after a part was taken here',
    '1 sit, 1 serve 2, 1 send, 2 sit, 2 cut, 2 pay, 2 payPart 4, 1 sit, 1 pay, 1 payAll, 2 link, 2 payAll',
  ],
  [
    'an order that is deleted elsewhere while a part of it was taken',
    '3 serve 2, 3 send, 1 takeUp, 1 pay, 1 payPart 2, 2 takeUp, 2 deleteOrder, 1 back, 1 serve, 1 pay, 1 payAll',
  ],
  [
    'a bill that is being split and is sold elsewhere',
    '1 sit, 1 serve 2, 1 send, 2 sit, 2 pay, 2 split, 2 cut, 1 sit, 1 payAtOnce, 2 link, 2 payRest, 2 payAll',
  ],
  [
    'the last part of a bill, whose table is lost at that moment',
    '1 sit, 1 serve, 1 serve, 1 send, 2 sit, 2 pay, 2 split, 2 cut, 2 payRest, 2 payTooMuch, 1 sit, 2 link',
  ],
  [
    'a dish that is offered at a register that loses its table',
    '2 sit, 2 serve 1, 2 send, 1 cut, 2 sit, 2 offer, 1 sit, 1 link',
  ],
  [
    'a dish that is offered after a card may have paid it',
    '1 serve, 1 loseAnswer, 1 offer 97, 1 pay, 1 payAll',
  ],
  [
    'half of a dish that two registers sell each, apart',
    '1 sit, 1 serve, 1 send, 2 sit, 2 cut, 2 pay, 2 split, 2 divide, 2 choose, 2 payChosen, 2 payAll, 2 hold, ' +
      '1 sit, 1 pay, 1 split, 1 divide, 1 choose, 1 payChosen, 1 payAll, 1 hold, 2 link',
  ],
  [
    'half of a dish that is sold here, and the whole of it there',
    '1 sit, 1 serve, 1 send, 2 sit, 2 cut, 2 pay, 2 split, 2 divide, 2 choose, 2 payChosen, 2 payAll, 2 hold, ' +
      '1 sit, 1 payAtOnce, 2 link',
  ],
  [
    'an order that a cart has taken over, and that is sold elsewhere',
    '3 serve, 3 send, 1 sit, 1 serve, 1 send, 1 takeUp, 1 join, 1 agree, 2 takeUp, 2 payAtOnce, 1 send',
  ],
  [
    'a dish that moves to another table while it is sold elsewhere',
    '1 sit, 1 serve, 1 serve, 1 send, 2 cut, 2 sit, 2 payAtOnce, 1 sit, 1 moveDish 1, 1 send, 2 link',
  ],
  [
    'a table that joins another one while it is sold elsewhere',
    '1 sit, 1 serve, 1 send, 1 sit 5, 1 serve, 1 send, 2 cut, 2 sit, 2 payAtOnce, 1 sit, 1 move 1, 1 agree, 2 link',
  ],
  [
    'money that comes to an order while its bill is being split',
    '1 sit, 1 serve 2, 1 send, 1 cut, 1 sit, 1 pay, 1 split, 2 sit, 2 pay, 2 payPart, 1 payRest, 2 link',
  ],
  [
    'money of guests whose order was paid elsewhere, when the next ones order',
    '3 serve 1, 3 send, 1 takeUp, 1 pay, 3 takeUp, 3 pay, 1 payPart 12, 3 payAll, 1 payByCard, ' +
      '1 serve, 1 takeUp, 1 agree, 1 pay',
  ],
  [
    'the rest of a bill whose order gets a table elsewhere while it is being split',
    '3 serve 1, 3 send, 1 takeUp 38, 1 pay 20, 2 sit 9, 1 split 82, 2 takeUp 89, 2 pay 21, 2 link, 2 split 1, ' +
      '2 cut, 1 payRest 52, 2 link, 1 back 81, 1 payByCard 88',
  ],
  [
    'money that is kept for guests who then leave',
    '3 serve 1, 3 send, 1 takeUp, 1 pay, 3 takeUp, 3 pay, 1 payPart 12, 3 payAll, 1 payByCard, ' +
      '3 takeUp, 3 keepMoney',
  ],
  [
    'an order whose money is given back before it joins a table',
    '1 sit, 1 serve, 1 send, 3 serve, 3 pay, 3 payPart 2, 3 back, 3 send, ' +
      '1 takeUp 1, 1 pay, 1 giveBack, 1 back, 1 join, 1 agree, 1 send',
  ],
  [
    'a table with two orders, of which one has nothing but money',
    '1 sit, 1 serve 2, 1 send, 2 sit, 2 cut, 2 pay, 2 payPart 4, 1 sit, 1 pay, 1 payAll, 1 sit, 1 serve, 1 send, ' +
      '2 link, 2 back, 2 sit 1, 2 agree',
  ],
])('%s', (_, day) => PeopleDay.play(registers, stepsOf(day)));

// The named days above pin single cases, while this one searches for new ones. It has no
// expectations of its own: whatever is wrong has to make `PeopleDay.play` reject.
test.skipIf(STEPS)(
  'whoever goes on with what was left open asks no guest for more than is due, and loses no money',
  async () => {
    // Six of the eight names are 'goOn', so three steps in four go on with what is open, and a
    // link is cut or restored in the rest.
    const names = [...Array<string>(6).fill('goOn'), 'cut', 'link'];
    // Registers 0 and 1 are drawn three times in seven each, and 2 once in seven, so that two of
    // them often meet over the same order. A day has 20 to 90 steps.
    const steps = fc.array(
      fc.tuple(fc.constantFrom(...names), fc.constantFrom(0, 0, 0, 1, 1, 1, 2), fc.nat(99), fc.nat(99)),
      {
        minLength: 20,
        maxLength: 90,
        size: 'max',
      },
    );
    // `endOnFailure` stops at the first day that fails and doesn't shrink it, so the reported day
    // has its full length. The seed is 1 by default: every plain run plays the same five days, and
    // new ones need another SEED or more RUNS.
    await fc.assert(
      fc.asyncProperty(steps, (day) => PeopleDay.play(registers, [...BEFORE, ...day])),
      { numRuns: Number(RUNS), endOnFailure: true, seed: Number(SEED) },
    );
  },
  3_600_000,
);
