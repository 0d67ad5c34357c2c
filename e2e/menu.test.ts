/*
 * Starts with an empty register and goes through its screens as an owner would: set up, a product
 * family, a screen with three articles, a changed order of buttons, a network printer and a first
 * sale. The steps build on each other, since articles need the family and the receipt needs the
 * printer. At the end the paper is read from a fake printer and the menu straight from the
 * database.
 */
import { join } from 'node:path';
import Database from 'better-sqlite3';
import { expect } from 'vitest';
import { ownAddress } from '../fakes/ownNetwork';
import { printedText } from '../fakes/printer/printedText';
import { startNetworkPrinter } from '../fakes/printer/startNetworkPrinter';
import { journey } from './journey';
import { endSale } from './operator/endSale';
import { pay } from './operator/pay';
import { setUp } from './operator/setUp';
import { tap } from './operator/tap';
import { ticketOf } from './operator/ticketOf';

journey(
  'an owner unpacks the register, builds the menu, plugs in a printer and sells the first coffee',
  async (stage) => {
    const { address } = await stage.start();
    const page = await stage.browser.newPage();
    // Takes the first match, as a name such as 'Ajouter' may be on several buttons. Playwright
    // heeds 'exact' for strings only, so a pattern matches as it is written.
    const press = (name: string | RegExp) => page.getByRole('button', { name, exact: true }).first().click();
    const inDialog = page.getByRole('dialog');
    // Waits until the dialog has gone; otherwise the next step could find the old one through
    // inDialog.
    const confirm = async (name: string) => {
      await inDialog.getByRole('button', { name, exact: true }).click();
      await inDialog.waitFor({ state: 'detached' });
    };
    // Keeps the button down for 600 ms: a long press, which opens a dialog where a short one would
    // sell.
    const hold = (name: RegExp) => page.getByRole('button', { name }).first().click({ delay: 600 });

    await page.goto(address);
    await setUp(page, 'Suisse');
    await press('Manager');
    await page.getByRole('tab', { name: 'Paramètres' }).click();
    await press('Produits');
    await press('Familles');
    await press('Ajouter');
    await inDialog.getByRole('textbox').first().fill('Boissons');
    await confirm('Sauvegarder');

    await page.getByRole('tab', { name: 'Caisse' }).click();
    await press('Ajouter un écran');
    await page.getByLabel("Nom de l'écran").fill('Bar');
    await confirm('Créer');
    // The prices are typed with a comma, without decimals and with a point; all three must be
    // understood, as the stored 4.2, 4 and 2.5 show.
    for (const [name, price] of [
      ['Café', '4,20'],
      ['Thé', '4'],
      ['Croissant', '2.50'],
    ] as const) {
      await press('Ajouter');
      await press('Créer un article');
      await inDialog.getByRole('textbox').first().fill(name);
      await page.getByRole('combobox').click();
      await page.getByRole('option', { name: 'Boissons' }).click();
      await page.getByRole('textbox', { name: 'Prix' }).fill(price);
      await confirm('Créer');
    }
    // Tea is held, set to move, and dropped on coffee, which puts it in front: Thé, Café,
    // Croissant.
    await hold(/^THÉ/);
    await inDialog.getByText('Déplacer').click();
    await press(/^CAFÉ/);
    await press('Terminer');
    // The same tap that was the target of the move now sells, since 'Terminer' has ended the
    // editing.
    await press(/^CAFÉ/);
    await page.getByRole('region', { name: 'Ticket' }).getByText('4.20 CHF').first().waitFor();

    const paper: string[] = [];
    const host = ownAddress();
    const printer = await startNetworkPrinter({ host, onJob: (job) => paper.push(printedText(job)) });
    await page.getByRole('tab', { name: 'Paramètres' }).click();
    await tap(page, 'Périphériques', 'Configuration des Imprimantes', 'Ajouter');
    await page.getByLabel('Libellé *').fill('Comptoir');
    await page.getByLabel('Adresse IP *').fill(host);
    await tap(page, 'Sauvegarder');
    await page.getByRole('tab', { name: 'Caisse' }).click();
    await tap(ticketOf(page), 'Encaissement');
    await pay(page, 'Espèces');
    await endSale(page);
    // The receipt comes some time after the sale, hence the polling. The pattern's 's' flag lets
    // TOTAL stand on a later line than CAFE.
    await expect.poll(() => paper.join('\n')).toMatch(/CAFE.*TOTAL/s);
    await printer.stop();

    // Read-only, for the register is still running on this file.
    const file = new Database(join(stage.dataFolder, 'register.db'), { readonly: true });
    const stored = file
      .prepare(
        'SELECT libelleBouton, prix FROM BoutonEcran b JOIN Article a ON a.id = b.idArticle ORDER BY ordre',
      )
      .raw()
      .all();
    file.close();
    // The rows come in the order of the buttons, so this checks the move along with names and
    // prices.
    expect(stored).toEqual([
      ['THÉ', 4],
      ['CAFÉ', 4.2],
      ['CROISSANT', 2.5],
    ]);
  },
);
