import type { Page } from 'playwright-core';
import { tap } from './tap';

/** Takes a payment in the open payment dialog: all that remains, unless the guest gives another sum. */
export async function pay(page: Page, mode: string, given?: number): Promise<void> {
  const payment = page.getByRole('dialog', { name: 'Paiement' });
  await tap(payment, mode);
  if (given !== undefined) {
    await payment.getByRole('button', { name: /^CHF \d|€$/ }).click();
    await tap(page.getByRole('dialog', { name: 'Saisir le montant' }), ...String(given), 'Confirmer');
  }
  await tap(payment, 'Payer');
}
