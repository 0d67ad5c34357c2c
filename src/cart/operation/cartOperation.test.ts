/*
 * Holds the first operation open by hand, queues work behind it, then lets it fail and checks the
 * order in which the queue is worked off.
 */
import { expect, test } from 'vitest';
import { cartOperation } from './cartOperation';

test('a second operation does nothing, what must not be lost comes after the first, also when that fails', async () => {
  const done: string[] = [];
  let end = (_error?: Error) => {};
  const first = cartOperation.run(
    () => new Promise<void>((resolve, reject) => (end = (error) => (error ? reject(error) : resolve()))),
  );
  const second = cartOperation.run(async () => done.push('second'));
  cartOperation.whenFree(() => done.push('scan'));
  cartOperation.whenFree(() => cartOperation.run(async () => done.push('lost table')));
  cartOperation.whenFree(() => done.push('another scan'));

  expect(await second).toBeUndefined();
  expect(done).toEqual([]);
  end(new Error('printer'));
  await expect(first).rejects.toThrow('printer');
  // 'lost table' is an operation itself, so 'another scan' runs only after that one has ended,
  // which this timeout leaves time for.
  await new Promise((resolve) => setTimeout(resolve));
  expect(done).toEqual(['scan', 'lost table', 'another scan']);
  expect(cartOperation.isRunning()).toBe(false);
});
