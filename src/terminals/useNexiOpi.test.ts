// @vitest-environment jsdom

import { once } from 'node:events';
import { type AddressInfo, createServer } from 'node:net';
import { renderHook } from '@testing-library/react';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { ownNetwork } from '../../fakes/ownNetwork';
import { type PinPad, startPinPad } from '../../fakes/pin_pad/startPinPad';
import { ModePaiementService } from '../payment_modes/ModePaiementService';
import { expectConsole } from '../testing/expectConsole';
import { freshRegister, type TestRegister } from '../testing/freshRegister';
import { until } from '../testing/until';
import { writeSettings } from '../testing/writeSettings';
import { closeNexiDay } from './closing/closeTerminalDay';
import { NexiOpiService } from './NexiOpiService';
import { nexiPayments } from './opi/nexiPayments';
import { readTerminalState } from './readTerminalState';
import type { TpePaymentHook } from './TpePaymentHook';
import { terminalUse } from './terminalUse';
import { useNexiOpi } from './useNexiOpi';

expectConsole('TPE: paiement échoué');

let register: TestRegister;
let pad: PinPad;
let hook: TpePaymentHook;
let network: string;

// The register and the pad get their own addresses within one network. The settings are written
// before the hook is made, and the fake clock is installed last, so that the awaited setup still
// runs on real timers.
beforeEach(async () => {
  network = ownNetwork();
  register = await freshRegister({ own: { network: `${network}.1` } });
  pad = await startPinPad({ host: `${network}.2` });
  writeSettings(pad.settings());
  hook = renderHook(() => useNexiOpi()).result.current;
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout', 'performance'] });
});
afterEach(async () => {
  // The service is one object shared by all the tests in this file, so its connection is dropped
  // before the pad at the other end closes.
  await NexiOpiService.dispose();
  vi.useRealTimers();
  vi.restoreAllMocks();
  await pad.close();
  await register.close();
});

/**
 * Counted on across the tests and not reset, so each call of pay gets a reference of its own.
 */
let sales = 0;
const sale = () => `TKT-${sales}`;

/** The terminal rests between two requests, and nobody here waits for that. */
async function pay(amount = 12.5, type: 'purchase' | 'credit' = 'purchase') {
  let isOver = false;
  sales++;
  const paying = hook.startPayment(amount, sale(), type).finally(() => {
    isOver = true;
  });
  // advanceTimersByTime returns vi, which is truthy, so each poll moves the fake clock by 2 ms and
  // then looks at isOver. As finally sets that on a rejection too, the loop ends either way and
  // the error comes out of the return below.
  await until(() => vi.advanceTimersByTime(2) && isOver);
  // Its sale holds the money now.
  await nexiPayments.forget(sale());
  return paying;
}

test('a payment makes the terminal ready, and has its own receipts only', async () => {
  expect(await pay()).toMatchObject({
    success: true,
    receiptClient: 'CLIENT\nCHF 12.50\nMerci',
    receiptMerchant: expect.stringMatching(/^COMMERCANT\n/),
  });
  // The refund prints two receipts of its own and is then declined. Finding just A and B in the
  // result shows that nothing of the first payment is carried over.
  pad.guest = async () => {
    await pad.print('', 'A');
    await pad.print('', 'B');
    return { declined: 'CardDeclined' };
  };
  // The hook drops the sign: -4 becomes 4 and the pad is asked for 4.00, as the last line checks.
  // The direction of the money comes from the type alone.
  expect(await pay(-4, 'credit')).toMatchObject({
    success: false,
    resultCode: 'CardDeclined',
    receiptClient: 'A',
    receiptMerchant: 'B',
  });
  // Two payments, but one Login: the second finds the terminal ready and goes straight to its
  // request.
  expect(pad.requests.map((xml) => /RequestType="(\w+)"/.exec(xml)?.[1])).toEqual([
    'Login',
    'CardPayment',
    'PaymentRefund',
  ]);
  expect(pad.requests.at(-1)).toContain('>4.00<');
});

test.each(['waitForAutoConnect', 'initialize', 'connect', 'login'] as const)(
  'a payment cancelled during %s is never sent',
  async (call) => {
    // Taken before the spy replaces the method, and bound because it is called below without its
    // object.
    const usual = NexiOpiService[call].bind(NexiOpiService) as (...given: unknown[]) => Promise<unknown>;
    let cancelling: Promise<unknown> | undefined;
    vi.spyOn(NexiOpiService, call).mockImplementation((async (...given: unknown[]) => {
      const done = usual(...given);
      // The real call has begun when the cancel comes. With ??= that happens once, so the second
      // payment of this test passes through the same spy undisturbed.
      cancelling ??= NexiOpiService.cancel();
      return done;
    }) as never);
    expect(await hook.startPayment(12.5, 'TKT-1')).toMatchObject({
      success: false,
      errorMessage: "Transaction annulée par l'utilisateur",
      resultCode: 'API_CANCEL_ECR',
      answerLost: false,
    });
    await cancelling;
    expect(await pay()).toMatchObject({ success: true });
    // The one charge belongs to the second payment; the cancelled one left none.
    expect(pad.charges).toHaveLength(1);
  },
);

test('two taps charge the guest once, and a lost answer is no refusal', async () => {
  // Not awaited, so that it still holds the terminal when the second tap comes.
  const first = terminalUse.run(() => pay());
  await expect(terminalUse.run(() => pay())).rejects.toThrow('Terminal occupé');
  expect(await first).toMatchObject({ success: true });
  expect(pad.charges).toHaveLength(1);

  pad.guest = () => 'silence';
  const paying = pay();
  // The pad goes away only after it has noted the charge. The guest may have paid while the answer
  // can't arrive any more, which is what answerLost stands for.
  await until(() => pad.charges.length === 2);
  await pad.close();
  expect(await paying).toMatchObject({ success: false, resultCode: 'EXCEPTION', answerLost: true });
});

test('settings that were put right count at the next payment', async () => {
  expectConsole('Nexi: login échoué');
  writeSettings({ nexi_port: '1' });
  // Nothing was sent through this port, so the failure must not raise the doubt that the card was
  // charged.
  expect(await pay()).toMatchObject({ success: false, answerLost: false });
  writeSettings(pad.settings());
  expect(await pay()).toMatchObject({ success: true });
});

test('a new address counts for whatever is asked next', async () => {
  expect(await pay()).toMatchObject({ success: true });
  const another = await startPinPad({ host: `${network}.3` });
  writeSettings({ ...another.settings(), tpe_model: 'nexi_opi' });
  // The connection to the first pad may not count as one to the new address, although nothing has
  // closed it.
  expect(await readTerminalState('nexi_opi')).toBe('deconnecte');
  let isOver = false;
  // The closing waits on the fake clock as a payment does, so it needs the same pushing.
  const closing = closeNexiDay(new AbortController().signal, async () => {}).finally(() => {
    isOver = true;
  });
  await until(() => vi.advanceTimersByTime(2) && isOver);
  expect(await closing).toBe('closed');
  expect(await readTerminalState('nexi_opi')).toBe('pret');
  expect(await pay()).toMatchObject({ success: true });
  // One charge each: the first from before the move, the second from after it.
  expect([pad.charges.length, another.charges.length]).toEqual([1, 1]);
  await another.close();
});

test('a terminal that takes the connection and says nothing is given up after two tries', async () => {
  // Accepts connections and writes nothing. The empty listener is needed because a socket error
  // without one would be thrown. Port 0 lets the system pick a free port, which is read back
  // below.
  const silent = createServer((socket) => void socket.on('error', () => {})).listen(0, `${network}.4`);
  await once(silent, 'listening');
  ModePaiementService.createModePaiement({
    ...{ libelle: 'Carte', type: 'carte' },
    ...{ tpeEnabled: true, tpeType: 'worldline_tim' },
  });
  const { port } = silent.address() as AddressInfo;
  writeSettings({ tpe_model: 'nexi_opi', nexi_ip_address: `${network}.4`, nexi_port: `${port}` });
  // This clock is faked too, so it measures the time that pay pushes on: 5 + 15 + 15 seconds make
  // 35, under the limit of 40, while a third try would end at 50.
  const start = performance.now();
  // Not awaited, so that the payment comes while the automatic connection is still trying.
  void NexiOpiService.autoConnect();
  expect(await pay()).toMatchObject({
    success: false,
    isSilent: true,
    errorMessage: 'Le terminal ne répond pas.',
  });
  // The automatic one has begun after 5 seconds, and each waits for 15.
  expect(performance.now() - start).toBeLessThan(40_000);
  silent.close();
});

test('a terminal without an address says so', async () => {
  expectConsole('Nexi: clôture échouée');
  writeSettings({ nexi_ip_address: '' });
  expect(await hook.startPayment(5, 'TKT-1')).toMatchObject({
    errorMessage: 'Adresse IP du PINpad Nexi non configurée',
  });
  // A payment turns the missing address into a failed result, but the balance rejects, so its
  // callers have to catch.
  await expect(hook.balance()).rejects.toThrow('Adresse IP du PINpad Nexi non configurée');
});
