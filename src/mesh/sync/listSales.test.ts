/*
 * Checks that listSales lets timers run during a long search and yields in the order of the
 * numbers.
 */
import { expect, test } from 'vitest';
import { freshRegister } from '../../testing/freshRegister';
import { sellVente } from '../../testing/sellVente';
import { listSales } from './listSales';

test('whoever asks for sales from far below keeps nobody here waiting', async () => {
  const register = await freshRegister();
  for (const numero of ['03-90000', '03-0007']) sellVente({ id: numero, numero });
  let taps = 0;
  const tapping = setInterval(() => taps++);
  const found: string[] = [];
  // Up to 90,000 in pieces of 200 makes 450 lookups; the given end keeps an empty piece from
  // stopping the search.
  for await (const id of listSales(3, 0, 90_000)) found.push(id);
  clearInterval(tapping);
  expect(found).toEqual(['03-0007', '03-90000']);
  expect(taps).toBeGreaterThan(0);
  await register.close();
});
