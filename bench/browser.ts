/*
 * Times sales inside a real browser, on a register started over a folder that filledRegister has
 * prepared: first the storing alone, then the way from payment to stored ticket. The work is sent
 * into the page, which imports the bench modules from the server, and an array of seconds comes
 * back. Browser and register are closed before the folder under them is removed.
 */
import { rm } from 'node:fs/promises';
import { launchChromium } from '../e2e/launchChromium';
import { startRegister } from '../e2e/startRegister';
import { filledRegister } from './filledRegister';
import { reportTimes } from './reportTimes';

/** How long the operator waits for a sale: on the way to the disk it passes through the browser and the device. */
const SALES = 200;

const folder = await filledRegister(Number(process.argv[2] ?? 200_000));
const register = await startRegister('e2e/pages/serve.ts', folder, '0');
const browser = await launchChromium();
try {
  const page = await browser.newPage();
  await page.goto(register.address);
  await page.goto(new URL('/e2e/pages/facilities.html', register.address).href);
  await page.waitForFunction(() => globalThis.register);
  // The function runs in the page and sees nothing of this module, so SALES has to go in as an
  // argument.
  const times = await page.evaluate(async (sales) => {
    const { sell } = (await import('/bench/sell.ts' as string)) as typeof import('./sell');
    const realm = await globalThis.register.RealmService.init();
    const times: number[] = [];
    for (let i = 0; i < sales; i++) {
      const start = performance.now();
      sell(realm);
      times.push((performance.now() - start) / 1000);
      // Gives the page a turn between two sales, outside the measured time.
      await new Promise((resolve) => setTimeout(resolve));
    }
    return times;
  }, SALES);
  reportTimes('storing a sale of 50 records (aim: 10 ms)', times);
  const payments = await page.evaluate(async (sales) => {
    const { pay } = (await import('/bench/pay.ts' as string)) as typeof import('./pay');
    return pay(sales);
  }, SALES);
  reportTimes('"pay" to stored ticket, 20 lines (aim: 25 ms)', payments);
} finally {
  await browser.close();
  await register.end();
  await rm(folder, { recursive: true });
}
