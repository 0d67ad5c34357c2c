/*
 * Splits each currency's sum into the fewest pieces by taking the largest first, and types them
 * into the counting dialog.
 */
import type { Page } from 'playwright-core';
import { tap } from './tap';

const CENTS = [100_00, 50_00, 20_00, 10_00, 5_00, 2_00, 1_00, 50, 20, 10, 5];

/** Counts what lies in the drawer, note by note and coin by coin, for each of its currencies. */
export async function countCash(page: Page, cash: Readonly<Record<string, number>>): Promise<void> {
  for (const [currency, sum] of Object.entries(cash)) {
    const heading = page.getByRole('heading', { name: `(${currency})` });
    const detail = page.getByRole('button', { name: 'Compter en détail' });
    // Outer blocks match as well; the last match is the innermost one with both heading and
    // button.
    await page.locator('div', { has: heading }).filter({ has: detail }).last().getByText('Compter').click();
    const count = page.getByRole('dialog', { name: 'Comptage par coupures' });
    // Whole cents, rounded: 100 * 1.15 gives 114.99999999999999.
    let left = Math.round(100 * sum);
    for (const cents of CENTS) {
      const pieces = Math.floor(left / cents);
      // The number is typed digit by digit: 1234.50 starts with '100.00', '1', '2' and leaves
      // 34.50.
      if (pieces > 0) await tap(count, (cents / 100).toFixed(2), ...String(pieces));
      left -= pieces * cents;
    }
    await tap(count, 'Valider le comptage');
  }
}
