/*
 * Takes a sample restaurant, removes its printers, and adds one through the settings as if it had
 * just been unpacked. A fake network printer collects each job as text, first the test page and
 * then the receipt of a coffee paid in cash. The printer has to listen before its address is saved
 * and tried.
 */
import { join } from 'node:path';
import Database from 'better-sqlite3';
import { expect } from 'vitest';
import { ownAddress } from '../fakes/ownNetwork';
import { printedText } from '../fakes/printer/printedText';
import { startNetworkPrinter } from '../fakes/printer/startNetworkPrinter';
import { makeRestaurant } from '../fakes/restaurant/makeRestaurant';
import { journey } from './journey';
import { logIn } from './logIn';
import { endSale } from './operator/endSale';
import { order } from './operator/order';
import { pay } from './operator/pay';
import { tap } from './operator/tap';
import { ticketOf } from './operator/ticketOf';

journey('whoever has just bought a printer sees its test page and the receipt of a coffee', async (stage) => {
  await makeRestaurant(stage.dataFolder, { weeks: 1 });
  const file = new Database(join(stage.dataFolder, 'register.db'));
  // Done before the register starts, so that it never sees the old printers or the production
  // centres.
  for (const type of ['CentreProduction', 'Imprimante']) file.exec(`DELETE FROM ${type}`);
  file.close();
  const { address } = await stage.start();
  const page = await stage.browser.newPage();
  await page.goto(address);
  await logIn(page);
  const paper: string[] = [];
  const host = ownAddress();
  const printer = await startNetworkPrinter({ host, onJob: (job) => paper.push(printedText(job)) });

  await page.getByText('Paramètres', { exact: true }).click();
  await tap(page, 'Périphériques', 'Configuration des Imprimantes', 'Ajouter');
  await page.getByLabel('Libellé *').fill('Comptoir');
  await page.getByLabel('Adresse IP *').fill(host);
  await tap(page, 'Sauvegarder', 'Imprimer un ticket de test');
  // The success message comes first, so the paper can be checked at once, without polling.
  await page.getByText('Ticket de test imprimé avec succès pour Comptoir').waitFor();
  expect(paper.join('\n')).toContain('TICKET DE TEST');

  await page.getByText('Caisse', { exact: true }).click();
  await order(page, 'Boissons > Chaud > Café');
  await tap(ticketOf(page), 'Encaissement');
  await pay(page, 'Espèces');
  await endSale(page);
  // find gives undefined until a receipt has come, which fails the check and lets the poll try
  // again.
  await expect.poll(() => paper.find((text) => text.includes('Cafe'))).toContain('TOTAL');
  // On an array this asks for an entry that equals the text, so the drawer must be opened by a job
  // of its own.
  expect(paper).toContain('[the drawer opens]');
  await printer.stop();
});
