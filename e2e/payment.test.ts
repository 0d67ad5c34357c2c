/*
 * Crashes the page twice, once with a payment half entered and once after it is complete, and
 * checks what the database and the printer's paper say. Each reopened page has to log in again,
 * and the locators are built from the current `page`, so they follow it to the new one.
 */
import { join } from 'node:path';
import Database from 'better-sqlite3';
import type { BrowserContext, Page } from 'playwright-core';
import { expect } from 'vitest';
import { printedText } from '../fakes/printer/printedText';
import { startNetworkPrinter } from '../fakes/printer/startNetworkPrinter';
import { journey } from './journey';
import { logIn } from './logIn';

/** Ends the page as a power cut would, and opens the register again. */
async function killAndReopen(browser: BrowserContext, page: Page): Promise<Page> {
  const address = page.url();
  const session = await browser.newCDPSession(page);
  // Listened for before the crash is ordered, so the event can't be missed. The order itself isn't
  // awaited: the page it goes to dies of it.
  const crashed = page.waitForEvent('crash');
  session.send('Page.crash').catch(() => {});
  await crashed;
  await page.close();
  const next = await browser.newPage();
  await next.goto(address);
  await logIn(next);
  return next;
}

journey(
  'the browser dies in the middle of a payment and after it: the guest has paid once',
  async (stage) => {
    const printer = await startNetworkPrinter();
    // Opens and closes the file at each call, so no connection stays open across the crashes.
    const payments = () => {
      const file = new Database(join(stage.dataFolder, 'register.db'), { readonly: true });
      const rows = file.prepare('SELECT montant, typePaiement FROM PaiementTicket').raw().all();
      file.close();
      return rows;
    };
    const printed = () => printer.jobs.map((job) => printedText(Buffer.from(job, 'hex'))).join('\n');

    let page = await stage.openRestaurant({ host: printer.host });
    const button = (name: string | RegExp) => page.getByRole('button', { name, exact: true });
    await button(/^PLAT DU JOUR/i).click();
    await button(/Encaissement/).click();
    await button(/^CHF 21\.00/).click();
    await button('5').last().click();
    await button('Confirmer').click();
    await button('Payer').click();
    await button(/^CHF 16\.00/).waitFor();

    page = await killAndReopen(stage.browser, page);
    // Of 21.00, 5 were entered and 16.00 remained, but no payment row was written. After the crash
    // the guest pays afresh with 50, and the change of 29 is stored as a second, negative row.
    expect(payments()).toEqual([]);
    await button(/Encaissement/).click();
    await button('50').click();
    await button('Payer').click();
    await page.getByText('Paiement finalisé !').waitFor();
    await printer.ended(3);

    page = await killAndReopen(stage.browser, page);
    expect(payments()).toEqual([
      [50, 'normal'],
      [-29, 'retour'],
    ]);
    expect(await button(/Encaissement/).count()).toBe(0);
    expect(printed().match(/the drawer opens/g)).toHaveLength(2);
    expect(printed()).toMatch(/TOTAL.*21\.00/i);
    await printer.stop();
  },
);
