// @vitest-environment jsdom
import { renderHook } from '@testing-library/react';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { type Fate, playWorldlineTerminal } from '../../fakes/worldline_terminal/playWorldlineTerminal';
import { platform } from '../platform/platform';
import { expectConsole } from '../testing/expectConsole';
import { freshRegister, type TestRegister } from '../testing/freshRegister';
import { writeSettings } from '../testing/writeSettings';
import type { TpePaymentHook } from './TpePaymentHook';
import { terminalUse } from './terminalUse';
import { useWorldlineTim } from './useWorldlineTim';
import { WorldlineTimService } from './WorldlineTimService';

expectConsole('TPE: paiement échoué');

let register: TestRegister;
let terminal: ReturnType<typeof playWorldlineTerminal>;
let hook: TpePaymentHook;

beforeEach(async () => {
  register = await freshRegister();
  terminal = playWorldlineTerminal();
  // Put in place before the hook is made, because the hook reads isAvailable once, at its
  // creation.
  platform.worldlineTim = terminal.sdk;
  hook = renderHook(() => useWorldlineTim()).result.current;
});
afterEach(async () => {
  vi.restoreAllMocks();
  await WorldlineTimService.dispose();
  await register.close();
});

/**
 * The payments that reached the SDK, with their arguments; the steps that make the terminal ready
 * are left out.
 */
const sent = () => terminal.calls.filter((call) => call.startsWith('startTransaction'));

test('a payment makes the terminal ready and comes back approved, to be committed', async () => {
  expectConsole('TIM: rollback échoué');
  // Both spellings, 'true' and '1', have to count as allowed: each shows up as true in the first
  // call below.
  writeSettings({ tim_tip_allowed: 'true', tim_dcc_allowed: '1' });
  // 12.50 and a tip of 1 go out as 1250 and 100 cents, which makes the 1350 authorized.
  expect(await hook.startPayment(12.5, 'TKT-1', 'purchase', 1)).toMatchObject({
    success: true,
    pendingCommit: true,
    authorizedAmount: 1350,
    receiptMerchant: 'COMMERCANT',
  });
  expect(terminal.calls.slice(0, 4)).toEqual(['initialize', 'connect', 'login', 'activate']);
  await hook.commitTransaction();
  expect(terminal.charges).toMatchObject([{ amountCents: 1250, tipAmountCents: 100, state: 'committed' }]);

  // The false given here wins over the setting, so the last flag turns false while the one before
  // it still follows the settings.
  await hook.startPayment(-12.5, 'TKT-2', 'credit', 0, false);
  expect(sent()).toEqual([
    'startTransaction(purchase, 1250, CHF, 100, true, true, )',
    'startTransaction(credit, 1250, CHF, 0, true, false, )',
  ]);
  expect(terminal.calls.filter((call) => call === 'login')).toHaveLength(1);
  terminal.before.rollback = () => Promise.reject(new Error('TRX_ROLLBACK_IMPOSSIBLE'));
  // There is nothing to expect but that this resolves: a rollback that fails is logged and not
  // thrown.
  await hook.rollbackTransaction();
});

test.each(['isReady', 'initialize', 'connect', 'login', 'activate', 'getTerminalStatus'] as const)(
  'a payment cancelled during %s is never sent',
  async (call) => {
    // Kept before it is replaced below, so that the replacement can still do the real work.
    const usual = terminal.sdk[call] as (...given: unknown[]) => Promise<unknown>;
    let cancelling: Promise<unknown> | undefined;
    terminal.sdk[call] = vi.fn(async (...given: unknown[]) => {
      // The cancel comes before the step itself runs, and just once, so the payment after it goes
      // through the same replacement unharmed.
      cancelling ??= WorldlineTimService.cancel();
      return usual(...given);
    }) as never;
    expect(await hook.startPayment(12.5, 'TKT-1')).toMatchObject({
      success: false,
      resultCode: 'API_CANCEL_ECR',
      answerLost: false,
    });
    await cancelling;
    // The step that was given up may still be running. These 10 ms give it time to go on, so that
    // a payment sent late would be seen.
    await new Promise((resolve) => setTimeout(resolve, 10));
    expect(sent()).toEqual([]);
    expect(await hook.startPayment(12.5, 'TKT-2')).toMatchObject({ success: true });
    expect(sent()).toHaveLength(1);
  },
);

test('a lost connection is mended before the next payment, and a cancel ends that too', async () => {
  await hook.startPayment(5, 'TKT-1');
  terminal.emit('WorldlineTim_disconnected', { error: 'Wi-Fi' });
  // Empties the terminal's own list in place, so that it holds just what the mending does.
  terminal.calls.length = 0;
  terminal.before.login = async () => {
    // Clears itself first; otherwise the login for TKT-3 would be cancelled as well.
    terminal.before.login = undefined;
    await WorldlineTimService.cancel();
  };
  expect(await hook.startPayment(5, 'TKT-2')).toMatchObject({ resultCode: 'API_CANCEL_ECR' });
  await new Promise((resolve) => setTimeout(resolve, 10));
  // The list ends with the cancel: no activate, and no second initialize. A cancelled reconnection
  // must not be taken for a failed one, which would start everything from the beginning.
  expect(terminal.calls).toEqual(['dispose', 'initialize', 'connect', 'login', 'cancel']);
  expect(await hook.startPayment(5, 'TKT-3')).toMatchObject({ success: true });
});

test('once the terminal has the payment, a cancel leaves the outcome to it', async () => {
  terminal.guest = async (_charge, aborted): Promise<Fate> => {
    // Listens before it cancels, so that the abort can't be missed. The guest then pays all the
    // same, and the terminal's word counts.
    const cancelled = new Promise((resolve) => aborted.addEventListener('abort', resolve));
    await WorldlineTimService.cancel();
    await cancelled;
    return 'paid';
  };
  expect(await hook.startPayment(12.5, 'TKT-1')).toMatchObject({ success: true });
  // Here the terminal itself reports the cancel, and that is passed on as it is.
  terminal.guest = () => ({ declined: 'API_CANCEL_ECR' });
  expect(await hook.startPayment(12.5, 'TKT-2')).toMatchObject({ resultCode: 'API_CANCEL_ECR' });
});

test('two taps charge the guest once, and a lost answer is no refusal', async () => {
  // Left running, so that the second tap finds the terminal in use.
  const first = terminalUse.run(() => hook.startPayment(5, 'TKT-1'));
  await expect(terminalUse.run(() => hook.startPayment(5, 'TKT-2'))).rejects.toThrow('Terminal occupé');
  expect(await first).toMatchObject({ success: true });
  expect(terminal.charges).toHaveLength(1);

  terminal.guest = () => 'answer lost';
  expect(await hook.startPayment(5, 'TKT-3')).toMatchObject({ resultCode: 'EXCEPTION', answerLost: true });
  terminal.guest = () => ({ declined: 'DECLINED_WRONG_PIN' });
  const refused = await hook.startPayment(5, 'TKT-4');
  // A refusal may leave answerLost out or set it to false; both mean that nobody was charged.
  expect([refused.success, refused.answerLost ?? false]).toEqual([false, false]);
});

test('without the SDK there is no terminal, and nothing is called paid', async () => {
  expectConsole('TIM: clôture échouée');
  // The hook from beforeEach was made while there was an SDK. The payment still fails because it
  // asks for the module at each call, whereas the isAvailable field needs a new hook to change.
  platform.worldlineTim = null;
  expect(await hook.startPayment(5, 'TKT-1')).toEqual({
    success: false,
    result: 'FAILURE',
    pendingCommit: false,
    errorMessage: 'Module Worldline TIM non disponible',
    resultCode: 'EXCEPTION',
    receiptClient: null,
    receiptMerchant: null,
    answerLost: false,
  });
  expect(renderHook(() => useWorldlineTim()).result.current.isAvailable).toBe(false);
  // The balance has no such check of its own in the hook, hence the different message, which comes
  // up from below it.
  await expect(hook.balance()).rejects.toThrow('Worldline TIM SDK non disponible (Android uniquement)');
});
