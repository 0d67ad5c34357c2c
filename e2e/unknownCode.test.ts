/*
 * Checks that a tap made while the notice of an unknown barcode is up both closes the notice and
 * does what the button under the finger does, except for a payment. One ticket lives through all
 * rounds.
 */
import { expect } from 'vitest';
import { journey } from './journey';
import { tap } from './operator/tap';
import { ticketOf } from './operator/ticketOf';

journey(
  'who reads that a code is unknown taps what comes next, and it counts; a payment has to wait for that',
  async (stage) => {
    const page = await stage.openRestaurant();
    await page.setViewportSize({ width: 1280, height: 800 });
    const notice = page.getByRole('dialog').filter({ hasText: 'Code-barres non reconnu' });
    await tap(page, 'Soupe du jour');
    for (const name of ['Soupe du jour', 'Passer à emporter', 'Paiement', 'Table']) {
      // Measured before the notice opens. The mouse then clicks bare coordinates, as a locator's
      // click would wait until nothing covers the button.
      const { x, y } = (await page.getByRole('button', { name }).first().boundingBox())!;
      await page.keyboard.type('7610097111072');
      await page.keyboard.press('Enter');
      await notice.waitFor();
      await page.mouse.click(x + 20, y + 20);
      await notice.waitFor({ state: 'detached' });
      // After the third round this shows that the tap on "Paiement" left the ticket unpaid.
      await ticketOf(page).getByText('2 x', { exact: true }).waitFor();
    }
    await page.getByRole('button', { name: 'Passer sur place' }).waitFor();
    await page.getByRole('dialog', { name: 'Tickets en attente' }).waitFor();
    expect(await page.getByRole('dialog').count()).toBe(1);
  },
);
