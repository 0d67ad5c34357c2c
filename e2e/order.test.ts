/*
 * Plays sales at the counter in a real page, each journey in a restaurant of its own opened from
 * the stage. The first reads the register's SQLite file beside the running program, to count what
 * was stored; the other two go by what the ticket shows. Waiting for a text comes before counting
 * or reading, because those answer at once with whatever is there.
 */
import { join } from 'node:path';
import Database from 'better-sqlite3';
import { expect } from 'vitest';
import { codeBarre } from '../fakes/restaurant/menu/codeBarre';
import { journey } from './journey';

journey(
  'a round goes to a table, and the next one joins it; a second tap on save stores nothing twice',
  async (stage) => {
    const page = await stage.openRestaurant();
    const file = new Database(join(stage.dataFolder, 'register.db'), { readonly: true });
    // Runs the query anew at each call, so it sees what was stored since the last one. It gives
    // one row a ticket, with its lines counted and their quantities added up.
    const orders = () =>
      file
        .prepare(
          `SELECT t.id, t.totalTTC AS total, COUNT(l.id) AS lignes, SUM(l.quantite) AS articles
         FROM Ticket t JOIN LigneTicket l ON l.ticket = t._n
         WHERE t."table" = '33' AND t.codecaisse = 0 GROUP BY t.id`,
        )
        .all() as { id: string; total: number; lignes: number; articles: number }[];
    const tap = (name: string | RegExp) => page.getByRole('button', { name, exact: true }).first().click();
    const saveTwice = async () => {
      await page.getByRole('button', { name: 'Envoyer en production' }).dblclick();
      await page.getByText('Panier vide').waitFor();
      // The second tap has pressed nothing that came in place of the button.
      await page.getByText('Entrez un prix, quantité ou table').waitFor();
      expect(await page.getByRole('dialog').count()).toBe(0);
    };

    await tap(/^Soupe du jour/i);
    await tap(/^Plat du jour/i);
    await tap('3');
    await tap('3');
    await tap('Table');
    await saveTwice();
    const [first, ...others] = orders();
    expect(others).toEqual([]);
    // A soup at 8.50 and a dish at 21.00 make 29.50, on two lines.
    expect(first).toMatchObject({ total: 29.5, lignes: 2, articles: 2 });

    await tap(/^Table 33/);
    await page.getByRole('region', { name: 'Ticket' }).getByText('29.50 CHF').waitFor();
    await tap(/^Soupe du jour/i);
    await saveTwice();
    // The second soup raises the quantity of its line: 29.50 + 8.50 = 38, still two lines but
    // three articles. The same id, and no second row, show that the round joined the first ticket.
    expect(orders()).toEqual([{ id: first!.id, total: 38, lignes: 2, articles: 3 }]);
    file.close();
  },
);

journey('a scan sells as many as the keypad says, and its Enter presses nothing', async (stage) => {
  const page = await stage.openRestaurant();
  const ticket = page.getByRole('region', { name: 'Ticket' });
  const tap = (name: string | RegExp) => page.getByRole('button', { name, exact: true }).first().click();
  await tap(/^Soupe du jour/i);
  await tap('C');
  await page.getByRole('dialog').getByRole('button').last().click();
  await ticket.getByText('Panier vide').waitFor();
  await tap('3');
  // The keys are sent without waiting for one another, so they follow as closely as a scanner's.
  // Three bottles at 5.20 make the 15.60 expected below.
  await Promise.all([...codeBarre(5)[0], 'Enter'].map((key) => page.keyboard.press(key)));
  await ticket.getByText('Cola bouteille 33 cl').waitFor();
  expect(await ticket.textContent()).toMatch(/3 x.*Cola bouteille 33 cl.*15\.60 CHF.*Entrez un prix/);
});

journey('the tap that ends a paid sale begins the next one with what it falls on', async (stage) => {
  const page = await stage.openRestaurant();
  const ticket = page.getByRole('region', { name: 'Ticket' });
  const soup = page.getByRole('button', { name: /^Soupe du jour/i });
  await soup.click();
  await soup.click();
  // Measured while nothing covers the button. The later click goes to these coordinates, whatever
  // lies on top, where a click on the locator would wait until the button is free.
  const { x, y } = (await soup.boundingBox())!;
  await ticket.getByRole('button', { name: /^Paiement/ }).dblclick();
  await page.getByText('Paiement finalisé !').waitFor();
  await page.mouse.click(x + 5, y + 5);
  await page.getByRole('dialog').waitFor({ state: 'detached' });
  await ticket.getByText('1 x', { exact: true }).waitFor();
});
