import type { Locator } from 'playwright-core';
import { expect } from 'vitest';
import { ownAddress } from '../fakes/ownNetwork';
import { journey } from './journey';
import { openTable } from './operator/openTable';
import { order } from './operator/order';
import { sendOrder } from './operator/sendOrder';
import { tap } from './operator/tap';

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
    expect((await box(warning)).y).toBeGreaterThan(period.y + period.height);

    await page.getByRole('button', { name: /^01-/ }).first().click();
    const details = page.getByRole('dialog', { name: 'Détails du ticket' });
    await details.evaluate((panel) => Promise.all(panel.getAnimations().map(({ finished }) => finished)));
    const { x, width } = await box(warning);
    expect((await box(details.getByRole('button', { name: 'Fermer' }))).x).toBeGreaterThanOrEqual(x + width);
  },
);
