/*
 * Orders two dishes for table 33, splits the bill among three guests and pays the parts one by
 * one, with a reload and a new login after the first. At the end it reads the register's database
 * to see that three sales stand there and the table's order is gone.
 */
import { join } from 'node:path';
import Database from 'better-sqlite3';
import { expect } from 'vitest';
import { journey } from './journey';
import { logIn } from './logIn';

journey(
  'three guests share a bill, and the register starts again before the first has left',
  async (stage) => {
    const page = await stage.openRestaurant();
    const tap = (name: string | RegExp) => page.getByRole('button', { name, exact: true }).last().click();
    await tap(/^Plat du jour/i);
    await tap(/^Soupe du jour/i);
    for (const key of ['3', '3', 'Table', 'Envoyer en production']) await tap(key);

    async function openBill() {
      await tap(/^Table 33/);
      await tap('Encaissement');
      await tap('Séparer la note');
    }
    async function payGuest(amount: string) {
      await tap(/Part 1/);
      await tap(`Encaisser 1 part (${amount})`);
      await tap(/^Payer/);
      await page.getByText('Paiement finalisé !').waitFor();
    }
    await openBill();
    await page.getByRole('tab', { name: 'Par convives' }).click();
    // One tap is enough for three guests, as `1 / 3 payées` shows further down.
    await tap('Augmenter');
    await payGuest('9.85');
    await page.reload();
    await logIn(page);

    await openBill();
    // The split itself must have outlived the reload, with its paid part.
    await page.getByText('1 / 3 payées').waitFor();
    await payGuest('9.85');
    await page.keyboard.press('Escape');
    // A third of 29.50 is 9.83, which is asked as 9.85; after two such parts 9.80 is left.
    await payGuest('9.80');
    await page.keyboard.press('Escape');
    await page.getByText('Panier vide').waitFor();

    const file = new Database(join(stage.dataFolder, 'register.db'), { readonly: true });
    const sales = file
      .prepare('SELECT totalTTC, "table" FROM Ticket WHERE termine = 1 ORDER BY _n')
      .raw()
      .all();
    expect(sales).toEqual([9.85, 9.85, 9.8].map((total) => [total, null]));
    // No row may name the table any more, neither an open order nor a sale.
    expect(file.prepare(`SELECT id FROM Ticket WHERE "table" = '33'`).all()).toEqual([]);
    file.close();
  },
);
