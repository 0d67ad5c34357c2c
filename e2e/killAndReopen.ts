import type { BrowserContext, Page } from 'playwright-core';
import { logIn } from './logIn';

/** Ends the page as a power cut would, and opens the register again. */
export async function killAndReopen(browser: BrowserContext, page: Page): Promise<Page> {
  const address = page.url();
  const session = await browser.newCDPSession(page);
  const crashed = page.waitForEvent('crash');
  session.send('Page.crash').catch(() => {});
  await crashed;
  await page.close();
  const next = await browser.newPage();
  await next.goto(address);
  await logIn(next);
  return next;
}
