/*
 * Starts a register over a folder filled with sales, drives its page in Chromium and prints how
 * long the page needs and how much memory it takes. The clocks run inside the page: functions
 * handed to it load the bench modules there and answer in seconds, while this process reads the
 * memory. The register is opened three times: to get the first sale behind it, to time the opening
 * and the sales right after, and for the questions, which share one page.
 */
import { readFile, rm, stat } from 'node:fs/promises';
import { join } from 'node:path';
import type { Browser, Page } from 'playwright-core';
import { launchChromium } from '../e2e/launchChromium';
import { startRegister } from '../e2e/startRegister';
import { TICKETS_A_DAY } from './fillDatabase';
import { filledRegister } from './filledRegister';
import type { Question } from './look';
import { reportTimes } from './reportTimes';
import { showTime } from './showTime';

/** A register that has sold for some years. It fetches its database in pieces, and somebody sells right after the start. */
const TICKETS = 6 * Number(process.argv[2] ?? 200_000);
const SALES = 50;

const folder = await filledRegister(TICKETS, 4 * TICKETS_A_DAY);
console.log(`${((await stat(join(folder, 'register.db'))).size / 1e6).toFixed(0)} MB`);

/** What the process that runs the page takes of the machine's memory, in bytes. */
async function memoryOf(browser: Browser): Promise<number> {
  const session = await browser.newBrowserCDPSession();
  const { processInfo } = await session.send('SystemInfo.getProcessInfo');
  await session.detach();
  const sizes = await Promise.all(
    processInfo
      .filter(({ type }) => type === 'renderer')
      .map(async ({ id }) => {
        // Needs Linux, where /proc is. VmRSS counts in units of 1024 bytes: 1,000,000 becomes
        // 1,024,000,000 bytes, printed as 1.02 GB.
        const [, kilobytes] = /VmRSS:\s+(\d+)/.exec(await readFile(`/proc/${id}/status`, 'utf8'))!;
        return Number(kilobytes) * 1024;
      }),
  );
  // A browser may run several renderers; the largest one counts.
  return Math.max(...sizes);
}

async function open(page: Page, address: string): Promise<number> {
  await page.goto(new URL('/e2e/pages/facilities.html', address).href);
  await page.waitForFunction(() => globalThis.register);
  return page.evaluate(async () => {
    // The clock starts once the page is there, so that loading it isn't counted.
    const start = performance.now();
    await globalThis.register.RealmService.init();
    return (performance.now() - start) / 1000;
  });
}

function look(page: Page, question: Question) {
  // The function runs in the page and sees nothing of this scope, so the question goes along as an
  // argument.
  return page.evaluate(async (question) => {
    const { look } = (await import('/bench/look.ts' as string)) as typeof import('./look');
    return look(question);
  }, question);
}

/**
 * With 0 the page still sells once, but no time comes back.
 */
function pay(page: Page, sales: number): Promise<number[]> {
  return page.evaluate(async (sales) => {
    const { pay } = (await import('/bench/pay.ts' as string)) as typeof import('./pay');
    return pay(sales);
  }, sales);
}

const register = await startRegister('e2e/pages/serve.ts', folder, '0');
const browser = await launchChromium();
try {
  const page = await browser.newPage();
  page.on('console', (message) => message.text().startsWith('[data]') && console.warn(message.text()));
  await page.goto(register.address);
  await open(page, register.address);
  // The first sale of its life looks for the last number.
  await pay(page, 0);

  const opening = await open(page, register.address);
  console.log('opening it (aim: 1.5 s)'.padEnd(48), showTime(opening).padStart(9));
  reportTimes('"pay" to stored ticket, right then (aim: 25 ms)', await pay(page, SALES));
  await page.waitForTimeout(30_000);
  console.log(`\nmemory of the page: ${((await memoryOf(browser)) / 1e9).toFixed(2)} GB (aim: at most 1.2)`);

  await open(page, register.address);
  console.log(`\n${'in all'.padStart(58)}  stands still   memory`);
  // Restoring takes the path that the backup left in the page's module, so the page must not be
  // loaded anew between them. The deletion comes last because others need the sales.
  for (const [question, title] of [
    ['reports', '"Rapports", first tap (aim: 0.5 s in all)'],
    ['search', 'a search in the journal of a year (aim: 0.3 s)'],
    ['sales', 'the sales to be sent (aim: 0.3 s at a time)'],
    ['year', 'the sales report of a year (aim: 0.3 s at a time)'],
    ['backup', 'a backup'],
    ['restore', 'restoring it (aim: 10 minutes, 3 GB)'],
    ['deletion', 'deleting all sales (aim: 10 s, 1 GB)'],
  ] as const) {
    let most = 0;
    const looking = setInterval(async () => {
      most = Math.max(most, await memoryOf(browser));
    }, 1000);
    const { whole, longest } = await look(page, question);
    clearInterval(looking);
    // Work that ends within a second may never have met the timer, so the memory is read once
    // more.
    most = Math.max(most, await memoryOf(browser));
    const memory = `${(most / 1e9).toFixed(2)} GB`;
    console.log(
      title.padEnd(48),
      showTime(whole).padStart(9),
      showTime(longest).padStart(13),
      memory.padStart(9),
    );
  }
} finally {
  await browser.close();
  await register.end();
  await rm(folder, { recursive: true });
}
