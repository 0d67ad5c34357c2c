import type { Page } from 'playwright-core';
import { tap } from './tap';
import { ticketOf } from './ticketOf';

/** Keeps the table's order and has it made; the cart is free for the next one. */
export async function sendOrder(page: Page): Promise<void> {
  await tap(ticketOf(page), 'Envoyer en production');
  await ticketOf(page).getByText('Panier vide').waitFor();
}
