/*
 * Fills a fresh register five times with four weeks of sales; making and closing it stay outside
 * the clock, and the third fastest is the median.
 */
import { fillRestaurant } from '../fakes/restaurant/fillRestaurant';
import { freshRegister } from '../src/testing/freshRegister';
import { reportTimes } from './reportTimes';

const times: number[] = [];
for (let round = 0; round < 5; round++) {
  const register = await freshRegister();
  const start = performance.now();
  await fillRestaurant({ weeks: 4 });
  times.push((performance.now() - start) / 1000);
  await register.close();
}
reportTimes('fill a register with four weeks of sales (aim: 2 s)', times);
