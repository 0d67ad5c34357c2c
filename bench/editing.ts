/*
 * Measures in a real browser how long an editor of the catalogue waits: for the list after each
 * key in a search field, and for a new price to show on its tile. The data is prepared in this
 * process, which then lets go of the folder before a register is started on it. One page is then
 * led through the search for existing articles, the price dialog and the settings, in that order.
 * The timing itself happens inside the page, so the way between Playwright and the browser is not
 * counted.
 */
import { mkdtemp, rm } from 'node:fs/promises';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import type { Page } from 'playwright-core';
import { createDevice } from '../device/createDevice';
import { launchChromium } from '../e2e/launchChromium';
import { logIn } from '../e2e/logIn';
import { startRegister } from '../e2e/startRegister';
import { fillRestaurant } from '../fakes/restaurant/fillRestaurant';
import { BoutonEcranService } from '../src/catalogue/BoutonEcranService';
import { EcranService } from '../src/catalogue/EcranService';
import { RealmService } from '../src/data/RealmService';
import { saveRealmConfig } from '../src/data/saveRealmConfig';
import { providePlatform } from '../src/platform/platform';
import { reportTimes } from './reportTimes';

/** How long whoever edits the catalogue on the sale screen waits for what they type and save. */
const ARTICLES = 3000;
const TILES = 15;
const ROUNDS = 11;

function addArticles(): void {
  const realm = RealmService.getRealm();
  const ecranId = EcranService.createEcran({ nomEcran: 'BENCH', couleur: '#2D4469' });
  const famille = realm.all('Famille').first();
  const fields = {
    prixType: 'unique',
    typeArticle: 'normal',
    actif: true,
    dateCreation: new Date(),
    famille,
  };
  // Articles and buttons are stored in one transaction. The first 15 articles, ARTICLE 0 to
  // ARTICLE 14, get a tile, and ARTICLE 3, whose price is changed below, has to be among them.
  realm.write(() => {
    const ids = Array.from({ length: ARTICLES }, (_, n) => {
      const libelle = `ARTICLE ${n}`;
      return realm.create('Article', { ...fields, id: `bench-${n}`, libelle, prix: 1 + (n % 40) / 2 }).id;
    });
    const articleIds = ids.slice(0, TILES);
    BoutonEcranService.createArticleButtons({ ecranId, articleIds, couleur: '#2D4469' });
  });
  saveRealmConfig('cashier_action_rail', JSON.stringify([{ type: 'system', action: 'catalog_edit' }]));
}

/** From the key to the drawn list. */
function typeInto(page: Page, placeholder: string, text: string): Promise<number> {
  return page.getByPlaceholder(placeholder).evaluate(async (field, text) => {
    // The setter is taken from the prototype because a page library may have put a value property
    // of its own on the field. Going past that one lets the following input event count as a real
    // change.
    const { set } = Object.getOwnPropertyDescriptor(HTMLInputElement.prototype, 'value')!;
    const start = performance.now();
    set!.call(field, text);
    field.dispatchEvent(new Event('input', { bubbles: true }));
    // Lets updates that wait in the microtask queue run before the clock is read.
    await Promise.resolve();
    // Asking for a rectangle forces the browser to lay out the changed page now, so the layout is
    // part of the measured time.
    document.body.getBoundingClientRect();
    return (performance.now() - start) / 1000;
  }, text);
}

/** From the press to the price on the tile. */
function pressUntil(page: Page, button: string, price: string): Promise<number> {
  return page.getByRole('button', { name: button, exact: true }).evaluate(async (pressed, price) => {
    const start = performance.now();
    // The observer is in place before the click, so a change drawn at once is not missed. It looks
    // for the price anywhere in the text of the page, so the price must not be on show before the
    // press. What is typed into an input does not count, as it is not part of textContent.
    const shown = new Promise<void>((resolve) => {
      new MutationObserver((_, observer) => {
        if (!document.body.textContent.includes(price)) return;
        observer.disconnect();
        resolve();
      }).observe(document.body, { subtree: true, childList: true, characterData: true });
    });
    (pressed as HTMLElement).click();
    await shown;
    return (performance.now() - start) / 1000;
  }, price);
}

const folder = await mkdtemp(join(tmpdir(), 'bench-'));
const device = await createDevice({ peripherals: {}, dataFolder: folder });
providePlatform(device.platform);
await RealmService.init();
await fillRestaurant();
addArticles();
// The store and the device are closed before another process opens the same folder.
RealmService.close();
await device.stop();

const register = await startRegister('device/start.ts', '--data', folder, '--port', '0');
const browser = await launchChromium();
try {
  const context = await browser.newContext({ locale: 'fr-CH', viewport: { width: 1280, height: 800 } });
  const page = await context.newPage();
  const press = (name: string) => page.getByRole('button', { name, exact: true }).first().click();
  await page.goto(register.address);
  await logIn(page);
  await press('Éditer');
  await page.getByRole('tab', { name: 'BENCH' }).click();

  await press('Ajouter');
  await press('Choisir des articles existants');
  // Types the texts one after the other into the same field and returns the seconds of each. The
  // list grows and shrinks between them, so each key is timed against what the one before has
  // left.
  const search = async (placeholder: string) => {
    const keys: number[] = [];
    for (const text of ['a', 'ar', 'art', 'arti', 'arti ', 'article 1', 'article 12', 'x', 'e', '']) {
      keys.push(await typeInto(page, placeholder, text));
    }
    return keys;
  };
  reportTimes(
    `a key in the search of ${ARTICLES} articles (aim: 10 ms)`,
    await search("Nom de l'article..."),
  );
  await press('Fermer');

  const saves: number[] = [];
  for (let round = 0; round < ROUNDS; round++) {
    // Each round has a price of its own, from 900.00 to 910.00. The prices of the added articles
    // end at 20.50, so a price found on the page comes from this very save.
    const price = `${900 + round}.00`;
    await page.getByText('ARTICLE 3', { exact: true }).click();
    await page.getByRole('textbox', { name: 'Prix' }).fill(price);
    saves.push(await pressUntil(page, 'Modifier', price));
    // The dialog has to be gone before the next round clicks the tile, or it could still lie over
    // it.
    await page.getByRole('dialog').waitFor({ state: 'detached' });
  }
  reportTimes('a saved price on its tile (aim: 100 ms)', saves);

  await page.getByText('Paramètres', { exact: true }).first().click();
  const list = 'Rechercher un article ou un code-barres...';
  await page.getByPlaceholder(list).waitFor();
  // search takes the placeholder as an argument so that the same texts can be typed into the list
  // of the settings.
  reportTimes('the same on the settings page (aim: 10 ms)', await search(list));
} finally {
  await browser.close();
  await register.end();
  await rm(folder, { recursive: true });
}
