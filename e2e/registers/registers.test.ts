import { expect, test } from 'vitest';
import { playTogether } from './playTogether';

test('three registers that sell apart and are killed hold the same afterwards, with every dish and payment', async () => {
  expect(await playTogether('--steps', '15', '--seed', '2')).toEqual([]);
});
