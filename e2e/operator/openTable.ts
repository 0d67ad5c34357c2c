import type { Page } from 'playwright-core';
import { tap } from './tap';
import { ticketOf } from './ticketOf';

/** Types a table's number: its order comes into the cart, or an empty one. */
export async function openTable(page: Page, table: string): Promise<void> {
  await tap(ticketOf(page), ...table);
  // A notice may begin with the same word.
  await ticketOf(page).getByRole('button', { name: 'Table', exact: true }).click();
  await ticketOf(page).getByText(`Table ${table}`, { exact: true }).waitFor();
}
