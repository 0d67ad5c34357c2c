/*
 * Sends orders to printers that don't answer, so that a lasting warning appears, and then shrinks
 * the window. The bounding boxes of the warning and of the controls around it are compared, first
 * on a phone's screen and then in a low window with the keypad open. Each comparison waits for the
 * warning and sets the window's size first, as both decide where things lie.
 */
import type { Locator } from 'playwright-core';
import { expect } from 'vitest';
import { ownAddress } from '../fakes/ownNetwork';
import { journey } from './journey';
import { openTable } from './operator/openTable';
import { order } from './operator/order';
import { sendOrder } from './operator/sendOrder';
import { tap } from './operator/tap';
import { ticketOf } from './operator/ticketOf';

journey(
  'a warning that stays hides neither a page’s buttons nor how a dialog is closed, on a phone',
  async (stage) => {
    // Its printers are off.
    const page = await stage.openRestaurant({ host: ownAddress(), weeks: 1 });
    await openTable(page, '6');
    await order(page, 'Midi > Soupe du jour');
    await sendOrder(page);
    await page.getByText('Imprimante cuisine ne répond pas').waitFor();
    await page.setViewportSize({ width: 390, height: 844 });
    await tap(page, 'Navigation', 'Tickets');
    const warning = page.getByRole('status').filter({ hasText: 'cuisine' });
    const box = async (of: Locator) => (await of.boundingBox())!;
    const period = await box(page.getByRole('button', { name: 'Période suivante' }));
    // The warning's upper edge must lie below the button's lower one: y counts downwards from the
    // top of the window.
    expect((await box(warning)).y).toBeGreaterThan(period.y + period.height);

    await page.getByRole('button', { name: /^01-/ }).first().click();
    const details = page.getByRole('dialog', { name: 'Détails du ticket' });
    // A panel that is still sliding in would be measured on its way, so its animations have to
    // finish first.
    await details.evaluate((panel) => Promise.all(panel.getAnimations().map(({ finished }) => finished)));
    const { x, width } = await box(warning);
    // Here they may share a height, but the closing button begins only where the warning ends on
    // the right.
    expect((await box(details.getByRole('button', { name: 'Fermer' }))).x).toBeGreaterThanOrEqual(x + width);
  },
);

journey('in a low window with the keypad, a notice hides neither payment nor order', async (stage) => {
  // Its printers are off.
  const page = await stage.openRestaurant({ host: ownAddress(), weeks: 1 });
  // The first round orders and sends; the second has no dishes and just opens the table again,
  // which brings the sent order back into the cart.
  for (const dishes of [['Café', 'Thé'], []]) {
    await openTable(page, '6');
    for (const dish of dishes) await order(page, `Boissons > Chaud > ${dish}`);
    if (dishes.length > 0) await sendOrder(page);
  }
  const warning = ticketOf(page).getByText('Imprimante bar ne répond pas');
  await warning.waitFor();
  await page.setViewportSize({ width: 1024, height: 600 });
  await tap(ticketOf(page), 'Afficher Pavé Numérique');

  // Upper and lower edge, in pixels from the top of the window.
  const edges = async (of: Locator) => {
    const { y, height } = (await of.boundingBox())!;
    return [y, y + height] as const;
  };
  // Picks the lower edge of the last line, the upper edge of the notice and the lower edge of the
  // payment button.
  const [[, lastLine], [notice], [, payment]] = await Promise.all([
    edges(ticketOf(page).getByText('Thé', { exact: true })),
    edges(warning),
    edges(ticketOf(page).getByRole('button', { name: 'Encaissement' })),
  ]);
  expect(lastLine).toBeLessThanOrEqual(notice);
  // 600 is the window's height: the button must be visible in full without scrolling.
  expect(payment).toBeLessThanOrEqual(600);
});
