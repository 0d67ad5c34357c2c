import type { Page } from 'playwright-core';
import { tap } from './tap';
import { ticketOf } from './ticketOf';

/** Types a table's number: its order comes into the cart, or an empty one. */
export async function openTable(page: Page, table: string): Promise<void> {
  await tap(ticketOf(page), ...table, 'Table');
  await ticketOf(page).getByText(`Table ${table}`, { exact: true }).waitFor();
}
