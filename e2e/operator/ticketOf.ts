import type { Locator, Page } from 'playwright-core';

/** The open cart beside the catalogue, with its keypad. */
export function ticketOf(page: Page): Locator {
  return page.getByRole('region', { name: 'Ticket' });
}
