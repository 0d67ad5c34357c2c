// @vitest-environment jsdom
import { writeFile } from 'node:fs/promises';
import { join } from 'node:path';
import { renderHook } from '@testing-library/react';
import { afterEach, beforeEach, expect, test } from 'vitest';
import { type Fate, startPaymentApps } from '../../../fakes/payment_apps/startPaymentApps';
import { platform } from '../../platform/platform';
import { freshRegister, type TestRegister } from '../../testing/freshRegister';
import { TapOnMobileService } from './TapOnMobileService';
import { useWorldlinePayment } from './useWorldlinePayment';
import { useZaziveDor } from './useZaziveDor';

/**
 * Both hooks are rendered once for all tests, so their functions have to work with each new
 * register.
 */
const tap = renderHook(() => useWorldlinePayment()).result.current;
const pay = renderHook(() => useZaziveDor()).result.current;

let register: TestRegister;
let apps: Awaited<ReturnType<typeof startPaymentApps>>;

// The order matters: the settings need the folder of the register and the address of the fake
// apps, and the restart comes after the file is written so that the register starts with it.
beforeEach(async () => {
  register = await freshRegister();
  apps = await startPaymentApps();
  const settings = { appsAddress: apps.address, yavinAppHost: 'pay' };
  await writeFile(join(register.folder, 'settings.json'), JSON.stringify(settings));
  await register.restart();
});
// The last test has closed the apps itself by then, so `close` has to bear a second call.
afterEach(async () => {
  await apps.close();
  await register.close();
});

test('the Worldline app is asked for payments and refunds, and its answer is handed on', async () => {
  const paid = await tap.startPayment(12.5, 'TKT-1', 0);
  expect(paid).toMatchObject({ result: 'WPI_RESULT_SUCCESS', receipt: { formatted: { client: 'CLIENT' } } });
  const { paymentSolutionReference } = paid;
  const refund = { amount: 12.5, reference: 'REFUND-1', sessionId: 's' };
  await TapOnMobileService.refundPayment({ ...refund, paymentSolutionReference });
  await tap.startRefund(3, 'REFUND-2');
  const common = { currency: 'CHF', receiptFormat: ['FORMATTED'] };
  // 12.5 is sent as 1250 cents and 3 as 300. The tip of 0 is still named in the payment, while the
  // last refund has no payment reference because none was given.
  expect(apps.charges.map(({ isRefund, request }) => [isRefund, request])).toEqual([
    [false, { ...common, requestedAmount: 1250, reference: 'TKT-1', tipAmount: 0 }],
    [true, { ...common, requestedAmount: 1250, reference: 'REFUND-1', paymentSolutionReference }],
    [true, { ...common, requestedAmount: 300, reference: 'REFUND-2' }],
  ]);
});

// Each row holds how the app ends, the expected condition and whether the answer counts as lost. A
// declined card has no condition of the service's own, because the app's answer is handed on as it
// is.
test.each<[Fate, string | undefined, boolean]>([
  [{ declined: 'Carte refusée' }, undefined, false],
  ['no answer', 'NO_RESPONSE', true],
  ['crash', 'EXCEPTION', true],
  ['nonsense', 'EXCEPTION', true],
  [{ extras: { WPI_RESPONSE: '{' } }, 'PARSING_ERROR', true],
  [{ extras: { WPI_RESPONSE: 'null' } }, 'PARSING_ERROR', true],
])('when the Worldline app ends with %j, the condition is %s', async (fate, errorCondition, isLost) => {
  apps.guest = () => fate;
  const answer = await tap.startPayment(5, 'TKT-1');
  expect(answer.result).not.toBe('WPI_RESULT_SUCCESS');
  // A failure without a lost answer lacks the field, hence the fallback to false.
  expect([answer.errorCondition, answer.answerLost ?? false]).toEqual([errorCondition, isLost]);
});

// Each row names only what differs from `success: false`. The payment asks for 12.5 with a gift of
// 1, so 1250 and 100 cents are expected, also where the app answers with an amount of 0. A lone
// `result: 'ok'` is not taken as paid: it ends as unreadable, with the answer lost.
test.each<[Fate, object]>([
  ['paid', { success: true, amount: 1250, giftAmount: 100, transactionId: 'Y1', currency: 'CHF' }],
  [{ extras: { YAVIN_RESPONSE: '{"status":"ok","amount":0}' } }, { success: true, amount: 1250 }],
  [{ data: '{"success":true}' }, { success: true }],
  [{ extras: { status: 'ok', data: '' } }, { success: true }],
  [{ extras: { response: '{"transactionId":"7"}' } }, { error: 'Transaction échouée' }],
  [{ declined: 'Carte refusée' }, { error: 'Carte refusée' }],
  [{ extras: { result: 'ok' } }, { error: 'Erreur lors du parsing de la réponse', answerLost: true }],
  ['no answer', { error: 'Aucune réponse du terminal Yavin', answerLost: true }],
  ['crash', { answerLost: true }],
])('when the Yavin app ends with %j, the result is %j', async (fate, result) => {
  apps.guest = () => fate;
  expect(await pay.startPayment(12.5, 'TKT-1', 1)).toMatchObject({ success: false, ...result });
});

// Goes through three states in turn: apps that don't listen, a device without a payment app, and a
// platform other than Android.
test('without such apps nothing is called paid', async () => {
  await apps.close();
  const away = [await tap.startPayment(5, 'TKT-1'), await pay.startPayment(5, 'TKT-1')] as const;
  expect(away[0].remark).toMatch(/ECONNREFUSED/);
  expect(away[1].error).toMatch(/ECONNREFUSED/);
  // A refused connection means that no app got the request, so no answer can be lost and the
  // cashier may try again.
  expect(away.map(({ answerLost }) => answerLost)).toEqual([undefined, undefined]);
  // Without an address in the settings there is no way to open an app, which gives another message
  // than a refused connection.
  await writeFile(join(register.folder, 'settings.json'), '{}');
  await register.restart();
  expect(await tap.startPayment(5, 'TKT-1')).toMatchObject({
    remark: "Aucune application de paiement n'est installée sur cet appareil.",
  });
  // Comes last, because the test doesn't set the platform back and the steps above need Android.
  platform.os = 'ios';
  expect((await tap.startRefund(5, 'TKT-1')).remark).toBe('Worldline refund is only available on Android');
  expect(await pay.startPayment(5, 'TKT-1')).toMatchObject({ success: false });
});
