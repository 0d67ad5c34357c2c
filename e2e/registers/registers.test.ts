/*
 * Plays one round of fifteen steps from a fixed seed and expects no faults.
 */
import { expect, test } from 'vitest';
import { playTogether } from './playTogether';

test('three registers that sell apart, are killed, renumbered and restored hold the same afterwards, with every dish and payment', async () => {
  expect(await playTogether('--steps', '15', '--seed', '305')).toEqual([]);
});
