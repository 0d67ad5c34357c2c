/*
 * Plays evenings, written as lists of steps, against several kinds of card readers and looks for
 * one in which CardEvening finds a fault. A template folder is filled once with settings,
 * operators, payment modes and dishes, and its page is closed before an evening begins. Fixed
 * lists replay known troubles, and random ones come from a seed, so that a run can be repeated.
 * They all go through `play`, which shortens a failing list before it throws. With STEPS set, that
 * one list runs in place of the others.
 */
import { mkdtemp, rm } from 'node:fs/promises';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import fc from 'fast-check';
import { afterAll, beforeAll, test, vi } from 'vitest';
import { ownNetwork } from '../../../fakes/ownNetwork';
import type { Step } from '../../testing/evenings/acts';
import { CardEvening, DISHES, type Kind } from '../../testing/evenings/CardEvening';
import { openPage } from '../../testing/evenings/openPage';
import { readers } from '../../testing/evenings/readers';
import { expectConsole } from '../../testing/expectConsole';

/**
 * Random evenings on which cards, answers, terminals and pages get lost: `RUNS=300 SEED=1 npx vitest run cardEvenings`.
 * `STEPS='serve, openDialog, …'` with `-t nexi` plays again what a failed evening tells.
 */
const { RUNS = 5, SEED = 1, STEPS } = process.env;

expectConsole(
  'TPE: paiement échoué',
  'TpeLogService: Erreur écriture log',
  'TIM:',
  "Realm n'est pas initialisé",
);

const network = ownNetwork();
let template: string;
const KINDS = Object.keys(readers) as Kind[];
beforeAll(async () => {
  // What isn't listed here, such as setImmediate, stays real, so that work on files and sockets
  // can go on while the faked time stands still.
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout', 'performance', 'Date'] });
  template = await mkdtemp(join(tmpdir(), 'evenings-'));
  const page = await openPage(template, network);
  page.writeSettings({ auto_print_ticket: 'false', refund_libre_taponmobile_enabled: 'true' });
  page.addMode('Espèces', 'especes');
  for (const id of ['Ann', 'Bob'])
    page.UserService.createUser({ id, nom: id, prenom: '', pin: id, groupeId: 'caissier' });
  const realm = page.RealmService.getRealm();
  for (const kind of KINDS) {
    page.addMode(kind, 'carte');
    // A kind that is a terminal model gets a mode of type `worldline_tim`; any other kind is
    // itself the type of its mode.
    const tpeType = page.isTpeModel(kind) ? 'worldline_tim' : kind;
    realm.write(() => realm.createOrUpdate('ModePaiement', { id: kind, tpeEnabled: true, tpeType }));
  }
  await page.ModePaiementService.initializeTipModes();
  for (const dish of DISHES) page.addArticle(dish, 5);
  await page.close();
});
afterAll(async () => {
  vi.useRealTimers();
  await rm(template, { recursive: true, force: true });
});

const stepsOf = (evening: string): Step[] =>
  evening.split(',').map((step) => {
    // A step without a number gets 0: "answer" becomes ['answer', 0], and "answer 1" becomes
    // ['answer', 1].
    const [name = '', x = 0] = step.trim().split(' ');
    return [name, Number(x)];
  });

/** Most trouble begins with a guest there. */
const AT_TERMINAL = stepsOf('serve, openDialog, payByCard 1, wait, wait');
/** Or with one of two tables, which other registers know. */
const AT_TABLE = [...stepsOf('serve, sit, hold, serve, sit, hold, takeUp'), ...AT_TERMINAL];
const BEGINNINGS = [
  AT_TERMINAL,
  AT_TABLE,
  // The cashier has said No, and nobody knows better yet.
  [...AT_TABLE, ...stepsOf('padLeaves, wait 1, read, payInCash, answer, closeDialog')],
];

/** Fails with the shortest evening in which still something is wrong. */
async function play(kind: Kind, steps: readonly Step[]): Promise<void> {
  let found = await CardEvening.play(kind, template, network, steps);
  if (!found) return;
  // Cuts out stretches of steps from the end backwards, half of the list first, then ever smaller
  // ones down to single steps: 10 steps are tried with cuts of 5, 2 and 1. A shorter list is kept
  // only if it fails too, perhaps with another fault. `found.done` may shrink within the loop; a
  // cut beyond its end then removes nothing.
  for (let size = found.done.length >> 1; size > 0; size >>= 1)
    for (let at = found.done.length - size; at >= 0; at -= size) {
      const fewer: readonly Step[] = found.done.toSpliced(at, size);
      found = (await CardEvening.play(kind, template, network, fewer)) ?? found;
    }
  found.fault.message += `\nSTEPS='${found.done.map((step) => step.join(' ')).join(', ')}'`;
  throw found.fault;
}

test.runIf(STEPS).each(KINDS)('these steps: %s', (kind) => play(kind, stepsOf(STEPS!)));

/** Once, each of them cost a guest or the house the price of a dish. */
test.skipIf(STEPS).each<[what: string, evening: string, kind?: Kind]>([
  ['a card that has paid though the cashier has said No', 'reload, openDialog, padLeaves, answer, guestPays'],
  [
    'an order whose card was denied, and that was put on hold twice since',
    'padLeaves, cancel, read, payInCash, answer, reload, hold, takeUp, hold',
  ],
  [
    'a guest who takes the card back after the cashier has said Yes',
    'reload, openDialog, answer 1, guestRefuses',
  ],
  [
    'a guest who does so, and has ordered more meanwhile',
    'reload, serve, openDialog, answer 1, guestRefuses, wait 1',
  ],
  ['a card that counts though the terminal never read it', 'cancel, read, padLeaves, payByCard, answer 1'],
  [
    'a question that the terminal could answer as soon as it is back',
    'padLeaves, reload, openDialog, wait, guestPays, padComesBack, wait 1',
  ],
  [
    'an older payment that the terminal repeats in place of one that it never got',
    'padLeaves, guestPays, wait 1, read, payByCard, answer 1, padComesBack, reload, wait 1, reload, wait, serve, openDialog, payByCard, wait, wait, loseRequest',
  ],
  [
    'a denied card that would pay for the next guest once the terminal tells of it',
    'padLeaves, wait 1, read, payInCash, answer, closeDialog, takeOff',
  ],
  [
    'one that would pay for the next guest at the same table',
    'padLeaves, wait 1, read, payInCash, answer, closeDialog, sit, takeOff',
  ],
  [
    'a card that counts for a part of a bill, and never paid it',
    'guestRefuses, read, closeDialog, hold, takeUp, openPart, payByCard, wait, wait, padLeaves, wait 1, read, payInCash, answer 1, guestRefuses, padComesBack, reload, wait, wait',
  ],
  [
    'a denied card that has paid a whole bill, while half of it was paid in cash',
    'padLeaves, wait 1, read, payInCash, answer, closeDialog, hold, takeUp, openPart, payInCash, guestPays, padComesBack, reload, wait 1, openDialog, payInCash',
  ],
  [
    'a denied card that the terminal would let pay for the next guest',
    'loseAnswer, read, padLeaves, payInCash, answer, closeDialog, takeOff',
    'yavin_local',
  ],
])('%s', (_, evening, kind = 'nexi_opi') => play(kind, [...AT_TERMINAL, ...stepsOf(evening)]));

test.skipIf(STEPS).each(KINDS)(
  'each card is charged once and booked once, or somebody is told: %s',
  async (kind) => {
    // Random steps are pairs of numbers, where the lists above have a name first; the second
    // number is 0 or 1.
    const step = fc.tuple(fc.nat(999), fc.nat(1));
    const evening = fc.array(step, { minLength: 10, maxLength: 60, size: 'max' });
    const evenings = fc.sample(evening, { numRuns: Number(RUNS), seed: Number(SEED) });
    // The three beginnings take turns: of 5 evenings, the first and fourth start at the terminal,
    // the second and fifth at a table, and the third after the cashier's No.
    for (const [place, steps] of evenings.entries()) await play(kind, [...BEGINNINGS[place % 3]!, ...steps]);
  },
  3_600_000,
);
