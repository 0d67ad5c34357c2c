import type { Page } from 'playwright-core';

/** Makes a register of an empty one, on a machine without a printer inside; the log-in comes next. */
export async function setUp(page: Page, pays: 'Suisse' | 'France'): Promise<void> {
  for (const choice of ['Nouveau', pays, 'Autres']) await page.getByText(choice, { exact: true }).click();
}
