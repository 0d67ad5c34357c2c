/*
 * Plays one day of a house: three registers are set up, joined through a back office, serve tables
 * together, lose and regain a link, and one is replaced from its backup. The steps build on each
 * other, so an early sale or order still counts in the sums and papers checked later. Dishes go to
 * two serial printers, receipts and journals to a network printer whose jobs gather in `papers`.
 * At the end the same three sales must be found in the databases, the backup, the back office and
 * on paper.
 */
import { readdir, readFile, rm } from 'node:fs/promises';
import { join } from 'node:path';
import Database from 'better-sqlite3';
import type { Page } from 'playwright-core';
import { expect, onTestFinished } from 'vitest';
import { startSerialDevice } from '../../device/testing/startSerialDevice';
import { ownNetwork } from '../../fakes/ownNetwork';
import { printedText } from '../../fakes/printer/printedText';
import { startNetworkPrinter } from '../../fakes/printer/startNetworkPrinter';
import { journey } from '../journey';
import { logIn } from '../logIn';
import { endSale } from '../operator/endSale';
import { figures } from '../operator/figures';
import { openTable } from '../operator/openTable';
import { pay } from '../operator/pay';
import { sendOrder } from '../operator/sendOrder';
import { setUp } from '../operator/setUp';
import { tap } from '../operator/tap';
import { ticketOf } from '../operator/ticketOf';
import { plugStick } from '../plugStick';
import { type HouseRegister, openRegister } from './openRegister';
import { edit, openBackOffice, registersWithPort, sendCatalogue, setRegisters } from './owner';
import {
  addFamilles,
  addOperator,
  addPrinter,
  addScreen,
  addStation,
  backUp,
  openSettings,
  openTab,
  pair,
} from './settings';

/** Pulls a register's cable to the others, or plugs it in again. */
const CABLE = 'SIGUSR2';

/** A printer for a serial port. */
async function makePrinter() {
  const { path, received, stop } = await startSerialDevice();
  onTestFinished(() => void stop());
  // Picks lines such as '1x FONDUE' from what the port has received, and gives an empty list when
  // there are none. They are sorted because orders from several registers can arrive in any
  // sequence.
  const dishes = async () => {
    const paper = printedText(Buffer.from(await received(0), 'hex'));
    return (paper.match(/^\d+x .*/gm) ?? []).sort();
  };
  return { path, dishes };
}

async function unpack({ page }: HouseRegister): Promise<void> {
  await setUp(page, 'Suisse');
  await tap(page, 'Manager');
  await page.getByRole('tab', { name: 'Caisse' }).waitFor();
}

async function orderAt(page: Page, table: string, ...dishes: string[]): Promise<void> {
  await openTable(page, table);
  await tap(page, ...dishes);
  await sendOrder(page);
}

async function payCash(page: Page, given?: number): Promise<void> {
  await tap(ticketOf(page), 'Encaissement');
  await pay(page, 'Espèces', given);
  await endSale(page);
}

async function printJournal(page: Page): Promise<void> {
  await openTab(page, 'Rapports');
  await tap(page, 'Rapports de Clôture', 'Générer le rapport', 'Imprimer');
}

type Sale = { readonly numero: string; readonly totalTTC: number; readonly termine: number };

/**
 * Keyed by ticket number, so two lists compare equal whatever their order. Tickets that aren't
 * finished, such as a table still open, are left out.
 */
const totals = (sales: readonly Sale[]) =>
  Object.fromEntries(
    sales.filter(({ termine }) => termine === 1).map((sale) => [sale.numero, sale.totalTTC]),
  );

function soldAt({ dataFolder }: HouseRegister) {
  const file = new Database(join(dataFolder, 'register.db'), { readonly: true });
  const sales = file.prepare('SELECT numero, totalTTC, termine FROM Ticket').all();
  file.close();
  return totals(sales as Sale[]);
}

journey('a house opens with three registers, and in the evening all its sums agree', async (stage) => {
  // Must come before the registers start: it sets the office's address and the shared secrets in
  // the environment for them.
  const office = await openBackOffice();
  const codeFor = (codeCaisse: string) => office.pairings.codeFor({ house: office.house, codeCaisse });
  const network = ownNetwork();
  const papers: string[] = [];
  const onJob = (job: Buffer) => void papers.push(printedText(job));
  const counter = await startNetworkPrinter({ host: `${network}.9`, onJob });
  onTestFinished(() => counter.stop());
  const [kitchen, cellar] = await Promise.all([makePrinter(), makePrinter()]);
  const stick = await plugStick('NUIT');
  onTestFinished(() => stick.unplug());

  const house = await Promise.all([
    openRegister(stage, { name: 'hall', address: `${network}.1`, printer: kitchen.path }),
    openRegister(stage, { name: 'bar', address: `${network}.2`, printer: cellar.path }),
    openRegister(stage, { name: 'terrace', address: `${network}.3` }),
  ]);
  const [hall, bar, terrace] = house;
  await Promise.all(house.map(unpack));

  // The first register learns who works here, where it prints and what is sold, and sells.
  await addOperator(hall.page, 'Léa', 'Caissier', '2580');
  await addPrinter(hall.page, 'Comptoir', counter.host);
  await addPrinter(hall.page, 'Cuisine');
  await addStation(hall.page, 'Cuisine', 'Cuisine');
  await addFamilles(hall.page, [
    { name: 'Plats', tva: 'Normal', station: 'Cuisine' },
    { name: 'Vins', tva: 'Taux Plein', station: 'Cuisine' },
  ]);
  await addScreen(hall.page, 'Carte', [
    { name: 'Fondue', famille: 'Plats', price: '26.50' },
    { name: 'Salade', famille: 'Plats', price: '9,80' },
    { name: 'Fendant', famille: 'Vins', price: '6.40' },
  ]);
  await tap(hall.page, 'Salade', 'Fendant');
  // 9.80 and 6.40 make 16.20, the first sale of this register. The wine still goes to the
  // kitchen's printer here.
  await payCash(hall.page, 20);

  // The back office takes the menu over, and alone can let the registers work together.
  await pair(hall.page, codeFor('1'));
  await openSettings(hall.page, 'Multi-caisses');
  await hall.page.getByText('Désactivé', { exact: true }).waitFor();
  setRegisters(office, { multicaisse_enabled: 'true' });
  await Promise.all([pair(bar.page, codeFor('2')), pair(terrace.page, codeFor('3'))]);

  // The wines get a printer of their own, on the bar's register, and the fondue a new price.
  await expect.poll(() => registersWithPort(office)).toHaveLength(2);
  // The terrace has no serial printer, so two registers tell of a port. The hall was paired before
  // the others, which makes the second one the bar.
  const ownerDeviceId = registersWithPort(office)[1];
  // The new id makes this a copy of the kitchen's printer under another name, so the kitchen keeps
  // its own. The station below is added in the same way.
  const imprimanteId = edit(office, 'imprimante', 'Cuisine', {
    id: 'cellar',
    libelle: 'Cave',
    ownerDeviceId,
  });
  const station = edit(office, 'centre_production', 'Cuisine', {
    id: 'wines',
    libelle: 'Cave',
    imprimanteId,
  });
  // Without an id in the changes, this record and the next are changed in place. The wines move to
  // the new station, and the fondue goes from 26.50 to 28.
  edit(office, 'famille', 'Vins', { centresProduction: [station] });
  edit(office, 'article', 'FONDUE', { prix: 28 });
  sendCatalogue(office);
  for (const { page } of house) await tap(page, 'Retour à la caisse');
  const guest = await stage.browser.newPage();
  await guest.goto(hall.guestAddress);
  for (const { page } of house) {
    await page.getByLabel('Maillé avec 2 caisses').first().waitFor({ timeout: 60_000 });
    await openTab(page, 'Caisse');
  }

  // Two registers serve the same table. One loses the others in the middle of it, and finds them again.
  await orderAt(bar.page, '5', 'Fondue', 'Fendant');
  await openTable(terrace.page, '5');
  await ticketOf(terrace.page).getByText('FENDANT').waitFor();
  // The same signal pulls the cable and plugs it in again, so it has to be sent in pairs. Between
  // the two, the terrace adds to table 5 while the hall opens table 7.
  terrace.signal(CABLE);
  await tap(terrace.page, 'Salade', 'Fendant');
  await sendOrder(terrace.page);
  await orderAt(hall.page, '7', 'Fendant');
  terrace.signal(CABLE);
  // This table was opened at the hall during the break, so its button here shows that the terrace
  // has caught up.
  await terrace.page.getByRole('button', { name: 'Table 7' }).waitFor({ timeout: 60_000 });
  const patience = { timeout: 60_000 };
  // One salad and the Fendant are from the hall's first sale, the fondue is from the bar and the
  // other salad from the terrace. The three later Fendants, one from each register, are in the
  // cellar.
  await expect.poll(kitchen.dishes, patience).toEqual(['1x FENDANT', '1x FONDUE', '1x SALADE', '1x SALADE']);
  await expect.poll(cellar.dishes, patience).toEqual(['1x FENDANT', '1x FENDANT', '1x FENDANT']);

  // The guests pay what both registers have taken down, and read it on their own screen.
  await openTable(hall.page, '5');
  // The bar's 28 and 6.40 and the terrace's 9.80 and 6.40 make 50.60, at the fondue's new price.
  // 60 given leaves 9.40.
  await guest.getByText('50.60 CHF').waitFor();
  await payCash(hall.page, 60);
  await guest.getByText('9.40 CHF').waitFor();
  await openTable(terrace.page, '7');
  await payCash(terrace.page);

  // Evening: each register prints its journal and writes a backup.
  await Promise.all(house.map(({ page }) => printJournal(page)));
  // The bar's backup goes to the stick, since its data folder is deleted below.
  await Promise.all([backUp(hall.page), backUp(bar.page, 'NUIT'), backUp(terrace.page)]);

  // The bar's register is stolen. A new one takes its place, with its printer and its operators.
  await bar.page.context().close();
  await bar.end();
  await rm(bar.dataFolder, { recursive: true });
  const heir = await openRegister(stage, { name: 'heir', address: `${network}.4`, printer: cellar.path });
  await tap(heir.page, 'Charger', 'Restaurer cette sauvegarde');
  await tap(heir.page.getByRole('dialog'), 'Restaurer cette sauvegarde');
  await tap(heir.page, 'Continuer', 'Autres');
  const question = heir.page.getByRole('dialog', { name: 'Imprimantes' });
  // The heir has the bar's serial printer, which stands for 'Cave'. The kitchen's printer still
  // hangs on the hall's register.
  await tap(question.filter({ hasText: 'Cuisine' }), 'Non');
  await tap(question.filter({ hasText: 'Cave' }), 'Oui, elle la remplace');
  await logIn(heir.page, 'Léa', '2580');
  await openTab(heir.page, 'Paramètres');
  // Léa's PIN works and her group is still kept out of the settings, so both came with the backup.
  // Pairing therefore needs the manager.
  await heir.page.getByText('Accès Refusé').waitFor();
  await tap(heir.page, 'Se déconnecter', 'Manager');
  // The heir is paired under the bar's number, not as a fourth register.
  await pair(heir.page, codeFor('2'));
  await openTab(hall.page, 'Caisse');
  await orderAt(hall.page, '9', 'Fendant');
  // The printer's list counts from the beginning: three Fendants from before and this one.
  await expect.poll(cellar.dishes, patience).toHaveLength(4);

  // The sales of 16.20 and 50.60 were paid at the hall, and table 7 at the terrace. Table 9 is
  // still open and doesn't count.
  const sales = { '01-0001': 16.2, '01-0002': 50.6, '03-0001': 6.4 };
  const [backup = ''] = await readdir(join(stick.path, 'backups'));
  const { data } = JSON.parse(await readFile(join(stick.path, 'backups', backup), 'utf8'));
  const sent = () =>
    totals(
      [...office.house.sales.values()].flatMap((sale) => (sale as { data: { ticket: Sale[] } }).data.ticket),
    );
  await expect.poll(sent, patience).toEqual(sales);
  expect({ registers: [hall, terrace, heir].map(soldAt), backup: totals(data.ticket) }).toEqual({
    registers: [sales, sales, sales],
    backup: sales,
  });
  // `sort` without a comparison orders numbers as text, so 6.4 comes after 50.6. Each of the three
  // journals gives the sum of the whole house: 16.20 + 50.60 + 6.40 = 73.20.
  expect({
    receipts: papers.flatMap((paper) => figures(paper, 'TOTAL TTC')).sort(),
    journals: papers.flatMap((paper) => figures(paper, 'CA NET TTC')),
  }).toEqual({ receipts: [16.2, 50.6, 6.4], journals: [73.2, 73.2, 73.2] });
});
