/*
 * Plays a register that ended while a card was being charged. The payment is noted through
 * `openPayment` and never gets its answer; `LostAnswers` is then asked about it for the same sale
 * and for another, with a terminal that repeats its answer and with one that is away.
 */
import { afterEach, beforeEach, expect, test } from 'vitest';
import { freshRegister, type TestRegister } from '../../testing/freshRegister';
import { LostAnswers } from './LostAnswers';
import { openPayment } from './openPayment';
import type { OpiCardServiceResponse } from './readMessages';

let register: TestRegister;

beforeEach(async () => {
  register = await freshRegister();
});
afterEach(() => register.close());

const sent = { requestId: '2', requestType: 'CardPayment', workstationId: 'POS1', amountCents: 2100 };
const paid = { overallResult: 'Success', requestId: '2', trxReferenceNumber: 'X1' };
const terminal = async () => ({ requestType: '', workstationId: '', totalAmount: '', currency: '', ...paid });
const repeat = terminal as unknown as () => Promise<OpiCardServiceResponse>;
const noTerminal = () => Promise.reject(new Error('away'));

test('a card that was charged while the register ended has paid its sale, whatever is sold before', async () => {
  // Never settles, as for a register that ended before the answer came.
  const ended = new Promise<never>(() => {});
  void openPayment.during({ ...sent, currency: 'CHF', sale: 'A' }, () => ended);
  // The note is written in the background; it must be there before anyone looks for it.
  await expect.poll(openPayment.read).not.toBeNull();
  const answers = new LostAnswers();
  await expect(answers.fromBefore({ ...sent, sale: 'B' }, repeat)).rejects.toThrow('débitée de 21.00 CHF');
  expect(await answers.fromBefore({ ...sent, sale: 'B' }, noTerminal)).toBeNull();
  // The terminal is away by now, so this answer can only come from what the first question found.
  expect(await answers.fromBefore({ ...sent, sale: 'A' }, noTerminal)).toMatchObject(paid);
  expect(await answers.fromBefore({ ...sent, sale: 'A' }, noTerminal)).toBeNull();

  // Ended once more before the sale was stored: the answer is known by now.
  expect(await new LostAnswers().fromBefore({ ...sent, sale: 'A' }, noTerminal)).toMatchObject(paid);
});
