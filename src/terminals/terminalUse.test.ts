/*
 * Follows one terminal through a hanging operation, its forced end and the operation after it,
 * checking that the slot is refused and freed at the right moments.
 */
import { expect, test } from 'vitest';
import { terminalUse } from './terminalUse';

test('one operation at a time, and one that hangs can be ended without hurting the next', async () => {
  // Keeps the hanging promise's resolve, so that it can answer after it was given up.
  let answerLate = () => {};
  let wasTakenAway: AbortSignal | undefined;
  const hanging = terminalUse.run((takenAway) => {
    wasTakenAway = takenAway;
    return new Promise<void>((resolve) => {
      answerLate = resolve;
    });
  });
  await expect(terminalUse.run(async () => 'paid')).rejects.toThrow('Terminal occupé');

  terminalUse.takeAway();
  await expect(hanging).rejects.toMatchObject({ answerLost: true });
  expect(wasTakenAway?.aborted).toBe(true);

  const next = terminalUse.run(() => new Promise((resolve) => setTimeout(resolve, 5, 'paid')));
  // The late answer of the ended operation mustn't free the slot that next now holds.
  answerLate();
  await Promise.resolve();
  await expect(terminalUse.run(async () => 'closed')).rejects.toThrow('Terminal occupé');
  expect(await next).toBe('paid');
  // A failing operation passes its own error on and frees the slot as well.
  await expect(terminalUse.run(() => Promise.reject(new Error('no paper')))).rejects.toThrow('no paper');
  expect(terminalUse.isBusy).toBe(false);
});
