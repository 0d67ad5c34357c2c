// @vitest-environment jsdom
import { act, cleanup, render, screen } from '@testing-library/react';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { localPrints } from '../mesh/relay/localPrints';
import { AroundScreen } from '../testing/AroundScreen';
import { addPrinter } from '../testing/addPrinter';
import { expectConsole } from '../testing/expectConsole';
import { freshRegister, type TestRegister } from '../testing/freshRegister';
import { openRegisterDrawer } from './openRegisterDrawer';
import { PrintRelayService } from './PrintRelayService';
import { PrintToasts } from './PrintToasts';
import './printForOthers';
import { tellPrintFailure } from './printFailures';
import type { SlipContext } from './slips/SlipContext';
import { slipQueue } from './slips/slipQueue';
import { NotReachedError } from './transports/NotReachedError';

let register: TestRegister;
/**
 * Stands between the queue and the printers: each test sets how an attempt ends. A
 * `NotReachedError` lets a slip wait, another error makes it lost.
 */
const send = vi.spyOn(PrintRelayService, '_sendOnce');
beforeEach(async () => {
  register = await freshRegister();
  // Faked after the register has opened, so its start runs on real timers. `Date` stays real, and
  // `elsewhere` stamps its job with it.
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'] });
  render(
    <AroundScreen>
      <PrintToasts />
    </AroundScreen>,
  );
});
// Unmounting comes first, so that the toasts have stopped following the queue before the register
// under it closes.
afterEach(async () => {
  cleanup();
  vi.useRealTimers();
  await register.close();
});

/**
 * Reads the warnings alone, as errors have the role `alert`. Characters for private use are taken
 * out, so that just the words are compared. Title and text follow each other without a space.
 */
const toasts = () =>
  screen.queryAllByRole('status').map(({ textContent }) => textContent.replace(/\p{Co}/gu, ''));
/**
 * Timers move inside `act`, so that React has drawn what they caused before the next check.
 */
const after = (seconds: number) => act(() => vi.advanceTimersByTimeAsync(seconds * 1000));

test('the operator reads which dishes wait for the kitchen’s printer, until they have come out', async () => {
  expectConsole("Bon en attente de l'imprimante Cuisine: off");
  const cuisine = addPrinter('Cuisine', { host: 'kitchen', port: 9100 });
  const course = { table: '12', numero: '00-0001', ticketId: 'a', centreId: 'c', suite: 2 };
  // One refusal for each of the two slips below. They share printer, order and course, so the
  // toast puts their dishes on one line.
  send.mockRejectedValueOnce(new NotReachedError('off')).mockRejectedValueOnce(new NotReachedError('off'));
  await act(async () => {
    void slipQueue.print(cuisine, 'A', { ...course, plats: ['2x Steak'] });
    await slipQueue.print(cuisine, 'B', { ...course, plats: ['1x Frites'] });
  });
  const waits = "S'imprimera dès que l'imprimante répondra.";
  expect(toasts()).toEqual([`Cuisine ne répond pasTable 12, À suivre 2 : 2x Steak, 1x Frites\n${waits}`]);
  // Four more orders make five with table 12. Four at most are named, the latest ones, so table 12
  // shrinks to the count of one other order.
  await act(async () => {
    for (const table of ['1', '2', '3', '4'])
      await slipQueue.print(cuisine, table, { table, numero: null, plats: ['1x Rösti'] });
  });
  const orders = ['1', '2', '3', '4'].map((table) => `Table ${table} : 1x Rösti`).join('\n');
  expect(toasts()).toEqual([`Cuisine ne répond pas1 autre commande\n${orders}\n${waits}`]);
  // The printer still has one toast: a change replaces it and doesn't add another.
  await after(5);
  expect(toasts()).toHaveLength(1);
  send.mockResolvedValue(true);
  await after(5);
  await act(() => vi.waitFor(() => expect(slipQueue.waiting).toEqual([])));
  expect(toasts()).toEqual([]);
});

test('a slip that may be lost is named with what is to be done, and a drawer that stays shut is told at once', async () => {
  expectConsole("Bon pour l'imprimante Cuisine abandonné");
  const cuisine = addPrinter('Cuisine', { host: 'kitchen', port: 9100 });
  // Not a `NotReachedError`, so the printer may have got something: the slip isn't tried again,
  // `print` rejects, and the toast says that it is perhaps not printed.
  send.mockRejectedValueOnce(new Error('hung up'));
  await act(() =>
    expect(
      slipQueue.print(cuisine, 'A', { table: null, numero: '00-0002', plats: ['1x Burger'] }),
    ).rejects.toThrow('hung up'),
  );
  expect(toasts()).toEqual([
    'Ticket 00-0002 · Bon peut-être non imprimé : Cuisine1x Burger. Annoncez-le de vive voix.',
  ]);
  const contexte = { table: '12', numero: '03-0001', plats: ['2x Steak'] };
  // A slip given up as expired has a title of its own. The toast of the burger is still there, so
  // this one is second.
  act(() => slipQueue.lostElsewhere({ imprimanteId: 'bar', imprimante: 'Bar', contexte }, 'expired'));
  expect(toasts()[1]).toBe(
    "Bon de production non imprimé (table 12, ticket 03-0001) : l'imprimante Bar est restée injoignable.2x Steak. Annoncez-le de vive voix.",
  );
  vi.spyOn(PrintRelayService, 'openDrawer').mockResolvedValue(false);
  await act(openRegisterDrawer);
  expect(screen.getByRole('alert').textContent).toContain("Impossible d'ouvrir le tiroir-caisse");
});

test('a queue of guests whose receipts can’t be printed leaves one notice, and none once it is over', async () => {
  addPrinter('Caisse', { host: 'counter', port: 9100 });
  // Six failures are told in a row. Each takes away the notice of the one before, so just the
  // receipt of the last sale is left.
  for (const numero of ['01-0001', '01-0002', '01-0003']) {
    await act(() => tellPrintFailure('drawer'));
    await act(() => tellPrintFailure('receipt', numero));
  }
  expect(screen.getAllByRole('alert').map(({ textContent }) => textContent)).toEqual([
    expect.stringContaining("Le ticket 01-0003 n'a pas été imprimé."),
  ]);
  // These notices go by themselves, unlike the warnings about slips, which stay until they are
  // read.
  await after(6);
  expect(screen.queryByRole('alert')).toBeNull();
});

/** Lets a printer print a slip, or fail. */
type Print = (contexte: SlipContext, isOut: boolean) => unknown;
/**
 * A lost slip makes `print` reject. That is caught here, since the tests look at the toast.
 */
const here: Print = (contexte, isOut) => {
  if (!isOut) send.mockRejectedValueOnce(new Error('hung up'));
  return slipQueue.print({ id: 'Cuisine', libelle: 'Cuisine' }, 'A', contexte).catch(() => {});
};
/**
 * The same two ends as they come from a job that another register has stored here: `printed` and
 * `giveUp` stand in for the queue's own printing.
 */
const elsewhere: Print = (contexte, isOut) => {
  const message = { type: 'PRINT_JOB', imprimanteId: 'Cuisine' } as const;
  const job = { jobId: 'slip', targetDeviceId: 'BAR23456', kind: 'production', message } as const;
  const stored = { ...job, contexte, creeLe: Date.now() };
  return isOut ? localPrints.printed(stored) : localPrints.giveUp(stored, 'failed');
};

test.each([
  ['this register', here],
  ['another register', elsewhere],
])('a lost slip needs nobody any more once %s has printed all its dishes after all', async (_, print) => {
  expectConsole("Bon pour l'imprimante Cuisine abandonné");
  addPrinter('Cuisine', { host: 'kitchen', port: 9100 });
  send.mockResolvedValue(true);
  // `annonce` names the dishes by key, by which later slips are set off against the lost one;
  // `plats` holds the words that the toast shows.
  const slip = (...plats: string[]): SlipContext => ({
    ...{ table: '12', numero: null, plats, centreId: 'cuisine' },
    annonce: plats.map((id) => ({ id, quantity: 1, key: id })),
  });
  await act(async () => print(slip('Soupe', 'Steak'), false));
  // The first slip brings the soup, but the steak of course 1 isn't the steak that was lost. So
  // the toast stays, and still names both dishes.
  for (const other of [slip('Glace', 'Soupe'), { ...slip('Steak'), suite: 1 }])
    await act(async () => print(other, true));
  expect(toasts()).toEqual([expect.stringContaining('Soupe, Steak')]);
  // The steak without a course completes the lost slip. What came out on several slips adds up.
  await act(async () => print(slip('Steak'), true));
  expect(toasts()).toEqual([]);
});

test('a drawer that stays shut until the register has been closed is told to nobody', async () => {
  addPrinter('Caisse', { host: 'counter', port: 9100 });
  // Gets the `reject` of the promise below, so that the test decides when the drawer fails: here
  // after the register has closed.
  let fail = (_: Error) => {};
  const openDrawer = vi.spyOn(PrintRelayService, 'openDrawer');
  openDrawer.mockReturnValueOnce(new Promise((_, reject) => (fail = reject)));
  const opening = openRegisterDrawer();
  await register.close();
  expectConsole('Ouverture du tiroir impossible');
  fail(new Error('off'));
  // Has to resolve: an error that came through here would fail the test.
  await opening;
  // `afterEach` closes a register, and the one of this test is closed already.
  register = await freshRegister();
});
