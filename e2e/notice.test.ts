import { expect } from 'vitest';
import { ownAddress } from '../fakes/ownNetwork';
import { journey } from './journey';
import { openTable } from './operator/openTable';
import { order } from './operator/order';
import { sendOrder } from './operator/sendOrder';
import { tap } from './operator/tap';

journey('a warning that stays doesn’t hide how a phone’s dialog is closed', async (stage) => {
  // Its printers are off.
  const page = await stage.openRestaurant({ host: ownAddress(), weeks: 1 });
  await openTable(page, '6');
  await order(page, 'Midi > Soupe du jour');
  await sendOrder(page);
  await page.getByText('Imprimante cuisine ne répond pas').waitFor();
  await page.setViewportSize({ width: 390, height: 844 });
  await tap(page, 'Navigation', 'Tickets');
  await page.getByRole('button', { name: /^01-/ }).first().click();
  const details = page.getByRole('dialog', { name: 'Détails du ticket' });
  await details.evaluate((panel) => Promise.all(panel.getAnimations().map(({ finished }) => finished)));
  const [warning, close] = await Promise.all(
    [page.getByRole('status'), details.getByRole('button', { name: 'Fermer' })].map((e) => e.boundingBox()),
  );
  expect(close!.x).toBeGreaterThanOrEqual(warning!.x + warning!.width);
});
