/*
 * Tries the register on phone-sized screens with real touch and mouse input. The first journey
 * checks that the page can't grow beyond its screen; the second that closing a paid sale, or the
 * notice of change after it, never sells a dish lying underneath. Positions are measured before
 * the layout changes and used or compared afterwards, so the order of the steps matters.
 */
import { expect } from 'vitest';
import { ownAddress } from '../fakes/ownNetwork';
import { startMachines } from '../fakes/restaurant/startMachines';
import { journey } from './journey';
import { pay } from './operator/pay';
import { tap } from './operator/tap';
import { ticketOf } from './operator/ticketOf';

journey(
  'neither what is too wide for a phone nor two fingers make the page larger than its screen',
  async (stage) => {
    const { address } = await stage.start();
    const viewport = { width: 360, height: 640 };
    // A context of its own, because `isMobile` can only be chosen when one is made.
    const phone = await stage.browser.browser()!.newContext({ viewport, isMobile: true });
    const page = await phone.newPage();
    await page.goto(address);
    // On a mobile page, content that is too wide can enlarge `innerWidth`. With a block of 500
    // pixels added, it must still be 360.
    const width = await page.evaluate(async () => {
      document.body.append(
        Object.assign(document.createElement('div'), { style: 'width: 500px; height: 9px' }),
      );
      // The browser takes it into account with the next picture.
      for (let picture = 0; picture < 3; picture++) await new Promise(requestAnimationFrame);
      return innerWidth;
    });
    expect(width).toBe(viewport.width);

    const fingers = await phone.newCDPSession(page);
    // The position in the list serves as the finger's id, so each finger keeps its own from one
    // event to the next. No places at all means that both are lifted.
    const lay = (type: 'touchStart' | 'touchMove' | 'touchEnd', ...places: number[]) =>
      fingers.send('Input.dispatchTouchEvent', {
        type,
        touchPoints: places.map((x, id) => ({ x, y: 320, id })),
      });
    await lay('touchStart', 170, 190);
    // The fingers start 20 pixels apart, at 170 and 190, and end at 30 and 330, which is 300
    // apart. Such a spread would zoom the page if it were allowed.
    for (let by = 10; by < 150; by += 10) await lay('touchMove', 170 - by, 190 + by);
    await lay('touchEnd');
    expect(await page.evaluate(() => visualViewport!.scale)).toBe(1);
  },
);

journey('on a phone, who taps a paid sale away taps no dish that comes into view there', async (stage) => {
  const host = ownAddress();
  await startMachines({ host, onPaper() {} });
  const page = await stage.openRestaurant({ host });
  await page.setViewportSize({ width: 390, height: 844 });
  await tap(page, 'Soupe du jour');
  const dish = (await page.getByRole('button', { name: 'Plat du jour' }).boundingBox())!;
  const lastDish = page.getByRole('button', { name: 'Demi-portion' });
  await lastDish.scrollIntoViewIfNeeded();
  const places = () =>
    Promise.all([lastDish, page.getByRole('tab', { name: 'Vins' })].map((button) => button.boundingBox()));
  // Kept for the comparison further down, which scrolls the same button into view first so that
  // both measurements are alike.
  const amongArticles = await places();
  await page.getByRole('tab', { name: 'Ticket' }).click();
  const payment = ticketOf(page).getByRole('button', { name: 'Paiement' });
  const place = await payment.boundingBox();
  await tap(ticketOf(page), 'Paiement');
  const sold = page.getByRole('dialog').filter({ hasText: 'Paiement finalisé !' });
  await sold.waitFor();
  // Falls where the dish lay among the articles, though the ticket was in view when the sale was
  // paid.
  await page.mouse.click(dish.x + 20, dish.y + 20);
  await sold.waitFor({ state: 'detached' });
  // Nothing can be waited for when nothing should happen, so a dialog opened by mistake gets this
  // time to appear.
  await page.waitForTimeout(200);
  expect(await page.getByRole('dialog').count()).toBe(0);
  await page.getByRole('tab', { name: 'Ticket' }).click();
  await ticketOf(page).getByText('Panier vide').waitFor();

  // Nor does the change that is still to be given lie on one.
  await page.getByRole('tab', { name: 'Articles' }).click();
  await tap(page, 'Soupe du jour');
  await page.getByRole('tab', { name: 'Ticket' }).click();
  await tap(ticketOf(page), 'Encaissement');
  await pay(page, 'Espèces', 50);
  await sold.waitFor();
  await page.getByRole('tab', { name: 'Articles' }).click();
  await sold.waitFor({ state: 'detached' });
  const change = page.getByRole('status').filter({ hasText: 'Rendu de monnaie' });
  await expect.poll(async () => (await change.boundingBox())!.y).toBeGreaterThan(dish.y + dish.height);

  // Nor does it push the next dish, or the payment, to where another button was.
  await lastDish.scrollIntoViewIfNeeded();
  expect(await places()).toEqual(amongArticles);
  await tap(page, 'Soupe du jour');
  await page.getByRole('tab', { name: 'Ticket' }).click();
  await change.waitFor();
  expect(await payment.boundingBox()).toEqual(place);

  // Who taps it away twice sells nothing of what it has covered.
  await page.setViewportSize({ width: 360, height: 640 });
  await page.getByRole('tab', { name: 'Articles' }).click();
  // The second click comes down where the notice was. The ticket must then still hold one line of
  // one, the soup tapped before.
  await change.getByRole('button', { name: 'Fermer' }).dblclick();
  await change.waitFor({ state: 'detached' });
  await page.getByRole('tab', { name: 'Ticket' }).click();
  await ticketOf(page).getByText('1 x', { exact: true }).waitFor();
  expect(
    await ticketOf(page)
      .getByRole('button', { name: /^Modifier l'article/ })
      .count(),
  ).toBe(1);
});
