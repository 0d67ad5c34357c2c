import type { Page } from 'playwright-core';

/** Reads that the sale is stored, and taps beside it for the next guest. */
export async function endSale(page: Page): Promise<void> {
  const done = page.getByRole('dialog').filter({ hasText: 'Paiement finalisé !' });
  await done.waitFor();
  await page.mouse.click(5, 5);
  await done.waitFor({ state: 'detached' });
}
