import type { Locator, Page } from 'playwright-core';
import { expect } from 'vitest';
import { journey } from './journey';
import { tap } from './operator/tap';
import { ticketOf } from './operator/ticketOf';

journey('every tap of two hands counts, though their fingers are down at the same time', async (stage) => {
  const page = await stage.openRestaurant();
  await page.getByRole('tab', { name: 'Midi', exact: true }).click();
  const screen = await page.context().newCDPSession(page);
  type Point = { readonly x: number; readonly y: number; readonly id: number };
  const touch = (type: 'touchStart' | 'touchMove' | 'touchEnd', ...touchPoints: Point[]) =>
    screen.send('Input.dispatchTouchEvent', { type, touchPoints });
  async function middleOf(name: string, id: number, where: Page | Locator = page): Promise<Point> {
    const button = where.getByRole('button', { name: new RegExp(`^${name}`) }).first();
    const { x, y, width, height } = (await button.boundingBox())!;
    return { x: x + width / 2, y: y + height / 2, id };
  }
  const [soup, seven, eight] = await Promise.all([
    middleOf('Soupe du jour', 1),
    middleOf('7', 1),
    middleOf('8', 2),
  ]);

  await touch('touchStart', seven);
  await touch('touchStart', seven, eight);
  await touch('touchEnd', eight);
  await touch('touchEnd');
  await ticketOf(page).getByText('78', { exact: true }).waitFor();
  await tap(ticketOf(page), 'C');

  // A hand that rests on the screen taps nothing, and the other one goes on.
  await touch('touchStart', eight);
  await page.waitForTimeout(600);
  await touch('touchStart', eight, soup);
  await touch('touchEnd', soup);
  await touch('touchEnd');
  await ticketOf(page).getByText('1 x', { exact: true }).waitFor();
  expect(await ticketOf(page).getByText('8', { exact: true }).count()).toBe(1);

  // The second one means the payment, which the dish of the first one brings.
  const payment = await middleOf('Paiement', 2, ticketOf(page));
  await tap(ticketOf(page), 'Paiement');
  await page.getByText('Paiement finalisé !').waitFor();
  await page.keyboard.press('Escape');
  await page.getByText('Paiement finalisé !').waitFor({ state: 'detached' });
  await touch('touchStart', soup);
  await touch('touchStart', soup, payment);
  await touch('touchEnd', soup);
  await touch('touchEnd');
  await page.getByText('Paiement finalisé !').waitFor();

  // The first of two fingers closes the card of the last sale, and both begin the next one.
  const fish = await middleOf('Fisch vom Tag', 2);
  await touch('touchStart', soup);
  await touch('touchStart', soup, fish);
  await touch('touchEnd', soup);
  await page.getByText('Paiement finalisé !').waitFor({ state: 'detached' });
  await touch('touchEnd');
  await expect.poll(() => ticketOf(page).getByText('1 x', { exact: true }).count()).toBe(2);

  // A finger on that card takes nothing from the other one.
  await tap(ticketOf(page), 'Paiement');
  const card = (await page.getByText('Paiement finalisé !').boundingBox())!;
  await touch('touchStart', soup);
  await touch('touchStart', soup, { x: card.x + 9, y: card.y + 9, id: 2 });
  await touch('touchEnd', soup);
  await touch('touchEnd');
  await ticketOf(page).getByText('1 x', { exact: true }).waitFor();

  // Nor does one that slides, which taps nothing itself.
  const soldFish = ticketOf(page).getByRole('button', { name: 'Fisch vom Tag' });
  const aside = { ...soup, x: soup.x + 40 };
  await touch('touchStart', soup);
  await touch('touchStart', soup, fish);
  await touch('touchMove', aside, fish);
  await touch('touchEnd', aside);
  await touch('touchEnd');
  await soldFish.waitFor();
  expect(await ticketOf(page).getByText('1 x', { exact: true }).count()).toBe(2);

  // Below the dialog that the first one opens, the second one taps nothing, though it is up first.
  const cashing = await middleOf('Encaissement', 1, ticketOf(page));
  await touch('touchStart', cashing);
  await touch('touchStart', cashing, fish);
  await touch('touchEnd', fish);
  await touch('touchEnd');
  await page.getByRole('dialog', { name: 'Paiement' }).waitFor();
  await page.keyboard.press('Escape');
  await soldFish.waitFor();
  expect(await ticketOf(page).getByText('1 x', { exact: true }).count()).toBe(2);

  // One that rests on a dish asks how many, and sells none.
  await touch('touchStart', fish);
  await touch('touchStart', fish, { ...soup, id: 3 });
  await touch('touchEnd', { ...soup, id: 3 });
  await page.getByRole('dialog', { name: 'Quantité' }).waitFor();
  await touch('touchEnd');
  await ticketOf(page).getByText('2 x', { exact: true }).waitFor();
  expect(await ticketOf(page).getByText('1 x', { exact: true }).count()).toBe(1);
  await page.keyboard.press('Escape');

  // What the second one means may depend on the first.
  await tap(page, 'Fond de caisse', 'Compter en détail');
  const count = page.getByRole('dialog', { name: 'Comptage par coupures' });
  const [hundreds, three] = [await middleOf('100.00', 1, count), await middleOf('3$', 2, count)];
  await touch('touchStart', hundreds);
  await touch('touchStart', hundreds, three);
  await touch('touchEnd', three);
  await touch('touchEnd');
  await count.getByText('300.00 CHF').waitFor();
});
