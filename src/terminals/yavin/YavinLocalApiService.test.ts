// @vitest-environment jsdom
import { once } from 'node:events';
import { createServer } from 'node:http';
import { renderHook } from '@testing-library/react';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { startYavinTerminal } from '../../../fakes/yavin_terminal/startYavinTerminal';
import { freshRegister, type TestRegister } from '../../testing/freshRegister';
import { until } from '../../testing/until';
import { stripAndNormalizeHost } from './stripAndNormalizeHost';
import { useYavinLocal } from './useYavinLocal';
import { YavinLocalApiService } from './YavinLocalApiService';

/**
 * One hook serves all the tests, since the host is given with each payment.
 */
const { startPayment } = renderHook(() => useYavinLocal()).result.current;

let register: TestRegister;
let terminal: Awaited<ReturnType<typeof startYavinTerminal>>;

beforeEach(async () => {
  register = await freshRegister();
  terminal = await startYavinTerminal();
});
afterEach(async () => {
  vi.useRealTimers();
  await terminal.close();
  await register.close();
});

/**
 * The reference differs each time but the key stays 'k', so to the terminal two calls are the same
 * payment.
 */
const pay = (key = 'k') => startPayment(terminal.host, 12.5, `TKT-${Math.random()}`, 1, 'PAYMENT', key);

// Scheme, port and path fall away, and so does the case. What follows the colon in the second row
// is no port number, so it stays.
test.each([
  ['  HTTPS://10.0.0.5:8080/x ', '10.0.0.5'],
  ['terminal.local:abc', 'terminal.local:abc'],
  ['http://', ''],
  [null, ''],
])('of %j the address %j is kept', (typed, host) => {
  expect(stripAndNormalizeHost(typed)).toBe(host);
});

test('a payment goes to the terminal in cents, and comes back with its receipts', async () => {
  // Throws on purpose: a watcher that fails must not change the result of the payment.
  const watch = vi.fn(() => {
    throw new Error('a dialog that is gone');
  });
  const paid = await startPayment(`http://${terminal.host}/`, 12.5, 'TKT-1', 0, 'PAYMENT', 'k', null, watch);
  // Compared as text, so the order of the fields counts too. 12.5 has become 1250, and PAYMENT
  // goes out as debit.
  expect(terminal.requests).toEqual([
    '{"amount":1250,"giftAmount":0,"transactionType":"debit","vendor":{"softwareVersion":"0.0.1","softwareName":"KV POS"},"reference":"TKT-1","idempotentUuid":"k"}',
  ]);
  expect(paid).toMatchObject({
    success: true,
    status: 'SUCCESS',
    transactionId: 'Y-k',
    amount: 1250,
    currency: 'CHF',
    scheme: 'VISA',
    clientCardTicket: 'CLIENT',
  });
  expect(watch).toHaveBeenCalledOnce();
});

// The second row is JSON within a JSON string and has to be parsed twice. In the last row that
// second parsing fails, as the text ok is no JSON. Where the two disagree, as in the third row, a
// status of ok outweighs success: false.
test.each([
  // What the terminal says, the error, and whether the card may have been charged.
  ['{"transactionId":"7"}', undefined, false],
  ['"{\\"status\\":\\"ok\\",\\"amount\\":0}"', undefined, false],
  ['{"success":false,"status":"ok"}', undefined, false],
  ['{"success":false,"transactionId":"7"}', 'Transaction échouée', false],
  ['{"transactionId":"7","status":"ko","message":"Refus"}', 'Refus', false],
  ['', 'Réponse vide (HTTP 200)', true],
  ['null', 'Réponse vide (HTTP 200)', true],
  ['<html>', 'Réponse du terminal invalide (JSON)', true],
  ['"ok"', 'Réponse du terminal invalide', true],
])('the answer %j gives the error %j', async (says, error, answerLost) => {
  terminal.guest = () => ({ says });
  const result = await pay();
  expect([result.success, result.error, result.answerLost ?? false]).toEqual([!error, error, answerLost]);
});

test('a status that reports a fault is no approval', async () => {
  // The body says ok, but the 503 outweighs it, and the message becomes the error.
  terminal.guest = () => ({ says: '{"status":"ok","message":"Occupé"}', status: 503 });
  expect(await pay()).toMatchObject({ success: false, error: 'Occupé' });
});

test('asked once more after a lost answer, the terminal tells of the payment and charges nobody again', async () => {
  terminal.guest = () => 'answer lost';
  expect(await pay()).toMatchObject({ success: false, answerLost: true });
  // The guest would still lose the answer, but the key is known by now, so the terminal tells of
  // the payment it holds.
  expect(await pay()).toMatchObject({ success: true, amount: 1250 });
  expect(terminal.charges).toHaveLength(1);
});

test('a terminal that stays silent is given up after five minutes', async () => {
  // Just the timeouts are faked, so the request itself still travels over the real network.
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'] });
  terminal.guest = () => 'silence';
  const paying = pay();
  // The clock may jump only when the request has arrived, as its timeout is running by then. 300
  // 000 ms are the five minutes of the message.
  await until(() => terminal.charges.length > 0);
  vi.advanceTimersByTime(300_000);
  expect(await paying).toMatchObject({
    error: 'Délai dépassé : aucune réponse du terminal (5 min max)',
    answerLost: true,
  });
});

test.each(['before', 'as', 'while'])('a cancel %s the payment starts ends it at once', async (moment) => {
  terminal.guest = () => new Promise(() => {});
  const key = 'k';
  const cashier = new AbortController();
  // The three moments: the signal has fired before the call, fires right after it, or fires once
  // the terminal holds the request.
  if (moment === 'before') cashier.abort();
  const paying = startPayment(terminal.host, 5, 'TKT-1', 0, 'PAYMENT', key, cashier.signal);
  if (moment === 'while') {
    await until(() => terminal.requests.length > 0);
  }
  cashier.abort();
  expect(await paying).toMatchObject({ error: 'Paiement annulé', userCancelled: true, idempotentUuid: key });
  const { success } = await YavinLocalApiService.abort(terminal.host, key);
  // The terminal can stop only a payment that it has received, and in the first two cases none got
  // there.
  expect(success).toBe(moment === 'while');
  expect(terminal.charges).toEqual([]);
});

test('a reversal that finds the old payment is none', async () => {
  // The terminal answers with the old debit, in capitals, so the comparison must not depend on
  // case.
  terminal.guest = () => ({ says: '{"status":"ok","transactionType":"DEBIT"}' });
  const reversal = { host: terminal.host, amount: 500, reference: 'REVERSAL-1', receiptTicketJson: ' {} ' };
  const result = await YavinLocalApiService.startPayment({ ...reversal, transactionType: 'REVERSAL' });
  expect(result.error).toMatch(/^Réponse incohérente/);
  // The receipt is trimmed from ' {} ' to '{}' and comes last in the body.
  expect(terminal.requests[0]).toMatch(/"reversal".*,"receiptTicketJson":"\{\}"\}$/);
});

test('a terminal that is away is no lost payment', async () => {
  expect(await YavinLocalApiService.ping(terminal.host)).toEqual({ ok: true, body: { status: 'ok' } });
  // An address of blanks fails before anything is sent.
  expect(await YavinLocalApiService.ping(' ')).toEqual({
    ok: false,
    error: 'Adresse du terminal manquante',
  });
  await terminal.close();
  expect(await YavinLocalApiService.ping(terminal.host)).toMatchObject({ ok: false });
  const result = await pay();
  expect(result.error).toMatch(/ECONNREFUSED/);
  // A refused connection means that the payment never left, so there is no doubt about the guest's
  // money.
  expect(result.answerLost).toBeUndefined();
});

test('what another machine at the address says is shown only if it is a text', async () => {
  const other = createServer((_, response) => response.end('{"message":{"code":7}}'));
  // The terminal makes room first, so that the other server can answer in its place.
  await terminal.close();
  await once(other.listen(16125, terminal.host), 'listening');
  // The message is an object here, so the general text stands in for it.
  expect(await YavinLocalApiService.ping(terminal.host)).toMatchObject({ error: 'Réponse inattendue' });
  other.close();
});
