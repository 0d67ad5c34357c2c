import { expect } from 'vitest';
import { journey } from './journey';

journey('a manager arranges the action rail with a finger', async ({ openRestaurant }) => {
  const page = await openRestaurant();
  const finger = await page.context().newCDPSession(page);
  const touch = (type: 'touchStart' | 'touchMove' | 'touchEnd', x = 0, y = 0) =>
    finger.send('Input.dispatchTouchEvent', { type, touchPoints: type === 'touchEnd' ? [] : [{ x, y }] });
  const tiles = () =>
    page.getByRole('button', { name: /^(Plan de salle|Recherche|Tiroir|Dernier ticket)$/ }).allInnerTexts();
  const names = async () => (await tiles()).map((text) => text.replace(/[^\p{L} ]/gu, '').trim());
  expect(await names()).toEqual(['Plan de salle', 'Recherche', 'Tiroir', 'Dernier ticket']);

  await page.getByRole('button', { name: 'Ajouter', exact: true }).click();
  const box = (await page.getByLabel('Glissez pour réordonner').first().boundingBox())!;
  const [x, y] = [box.x + box.width / 2, box.y + box.height / 2];
  // Let go too soon, it was no drag. Sent in one go: a busy machine would rest on the handle between them.
  await Promise.all([touch('touchStart', x, y), touch('touchMove', x, y + 70), touch('touchEnd')]);
  await touch('touchStart', x, y);
  await page.locator('[data-lifted]').waitFor();
  for (let by = 10; by <= 130; by += 10) await touch('touchMove', x, y + by);
  await touch('touchEnd');
  await page.getByRole('button', { name: 'Enregistrer' }).click();
  await page.getByText('Ma barre').waitFor({ state: 'detached' });
  expect(await names()).toEqual(['Recherche', 'Tiroir', 'Plan de salle', 'Dernier ticket']);

  // On an upright tablet the rail takes its room from the articles: the ticket needs its own.
  await page.setViewportSize({ width: 800, height: 1280 });
  await expect
    .poll(async () => (await page.getByRole('region', { name: 'Ticket' }).boundingBox())!.width)
    .toBeGreaterThanOrEqual(300);
});
