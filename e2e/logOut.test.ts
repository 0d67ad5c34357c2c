/*
 * Sells a coffee and a tea with automatic logout after each ticket, and taps where the products
 * lay while the sale ends. Taps on the closing message or just after it must leave the next cart
 * empty, whereas a tap on an operator who has a PIN must count at once. Positions are measured
 * while the products are still shown, since the later taps go to bare coordinates.
 */
import { expect } from 'vitest';
import { ownAddress } from '../fakes/ownNetwork';
import { makeRestaurant } from '../fakes/restaurant/makeRestaurant';
import { RealmService } from '../src/data/RealmService';
import { writeSettings } from '../src/testing/writeSettings';
import { journey } from './journey';
import { logIn } from './logIn';
import { order } from './operator/order';
import { tap } from './operator/tap';
import { ticketOf } from './operator/ticketOf';

/** Whoever goes on tapping drinks meets what has taken their place. */
async function tapAsItComes(name: string): Promise<void> {
  // Looks once per frame until the named element exists, then clicks once. It runs inside the
  // page, so it can use nothing of this module, only its argument and the browser's globals.
  for (;;) {
    await new Promise(requestAnimationFrame);
    const place = document.querySelector(`[aria-label="${name}"]`)?.getBoundingClientRect();
    if (!place) continue;
    // Clicks whatever lies on top at that point, which may be something that covers the named
    // element, as a finger would.
    (document.elementFromPoint(place.x + 9, place.y + 9) as HTMLElement).click();
    return;
  }
}

journey(
  'what is tapped beside the end of a sale is in nobody’s cart; the next one’s taps count',
  async (stage) => {
    await makeRestaurant(stage.dataFolder, { weeks: 1 }, async () => {
      writeSettings({ auto_logout_after_ticket: 'true' });
      const realm = RealmService.getRealm();
      const [luc] = realm.all('Utilisateur').where({ nom: 'Favre' });
      // Without a PIN, a tap on this operator has no further step that would hold it up.
      realm.write(() => Object.assign(luc!, { pin: null }));
    });
    const own = ['--data', stage.dataFolder, '--address', ownAddress()];
    const { address } = await stage.run('device/start.ts', '--port', '0', ...own);
    const page = await stage.browser.newPage();
    await page.goto(address);
    await logIn(page);
    await order(page, 'Boissons > Chaud > Café');
    const tile = page.getByRole('button', { name: /^Espresso/ }).first();
    const { x, y } = (await tile.boundingBox())!;
    await tap(ticketOf(page), 'Paiement');
    const done = page.getByText('Paiement finalisé !');
    await done.waitFor();
    // Falls while the message is still there; the next one, 90 pixels lower, comes once it has
    // gone.
    await page.mouse.click(x + 9, y + 9);
    await done.waitFor({ state: 'detached' });
    await page.mouse.click(x + 9, y + 99);
    await page.evaluate(tapAsItComes, 'Favre Luc');

    // Another operator can still be chosen, and finds an empty cart: neither the stray taps nor
    // the one on Favre Luc had an effect.
    await logIn(page, 'Zgraggen Anna', '8642');
    expect(await ticketOf(page).innerText()).toContain('Panier vide');
    await order(page, 'Boissons > Chaud > Thé');
    await ticketOf(page).getByText('Thé', { exact: true }).waitFor();

    // Who has a PIN may tap at once: it opens nothing else.
    await tap(ticketOf(page), 'Paiement');
    await done.waitFor();
    await page.mouse.click(x + 9, y + 9);
    await page.evaluate(tapAsItComes, 'Da Silva Inês');
    // Nobody is tapped again before the PIN, so it is accepted only if the early tap has chosen
    // the operator.
    await page.keyboard.type('1357');
    await page.keyboard.press('Enter');
    await ticketOf(page).waitFor();
    expect(await page.getByText('Da Silva Inês').count()).toBe(1);
  },
);
