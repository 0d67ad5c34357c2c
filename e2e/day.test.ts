/*
 * Plays a whole day at a register through its screens, with simulated printers, PIN pad and
 * payment app, and kills the browser at awkward moments. Printed papers land in lists in memory,
 * and some steps wait for a paper or an opening of the drawer before they go on. In the evening
 * the payments in the database are compared with the receipts, the journal, the session report and
 * the terminal's closing. The expected figures build on the sales before them, so a changed
 * article or price in the middle changes the sums at the end.
 */
import { writeFile } from 'node:fs/promises';
import { join } from 'node:path';
import Database from 'better-sqlite3';
import { expect } from 'vitest';
import { ownAddress } from '../fakes/ownNetwork';
import { type PrinterId, startMachines } from '../fakes/restaurant/startMachines';
import { journey } from './journey';
import { killAndReopen } from './killAndReopen';
import { carryTable } from './operator/carryTable';
import { countCash } from './operator/countCash';
import { endSale } from './operator/endSale';
import { figures } from './operator/figures';
import { openTable } from './operator/openTable';
import { order } from './operator/order';
import { pay } from './operator/pay';
import { sendOrder } from './operator/sendOrder';
import { tap } from './operator/tap';
import { ticketOf } from './operator/ticketOf';

/**
 * Rounded to cents, since binary fractions drift: 0.1 + 0.2 gives 0.30000000000000004, and comes
 * out here as 0.3.
 */
const sum = (...amounts: number[]) => Number(amounts.reduce((a, b) => a + b, 0).toFixed(2));

journey('a restaurant’s day: whatever happens, all its sums agree in the evening', async (stage) => {
  const papers: Record<PrinterId, string[]> = { caisse: [], cuisine: [], bar: [] };
  const host = ownAddress();
  const machines = await startMachines({ host, onPaper: (printer, text) => papers[printer].push(text) });
  async function printed(printer: PrinterId, title: string): Promise<string> {
    // Searches from the morning on and takes the first match, so it would return an earlier paper
    // that bears the same title.
    const find = () => papers[printer].find((text) => text.includes(title));
    await expect.poll(find, { timeout: 30_000 }).toBeDefined();
    return find()!;
  }
  const drawers = () => papers.caisse.filter((text) => text.includes('the drawer opens')).length;
  // The count runs from the start of the day, not from the last call, and has to be met exactly.
  const opened = (count: number) => expect.poll(drawers, { timeout: 30_000 }).toBe(count);
  const { pinPad, paymentApps } = machines;
  const settings = { appsAddress: paymentApps.address };
  await writeFile(join(stage.dataFolder, 'settings.json'), JSON.stringify(settings));
  let page = await stage.openRestaurant({ host });
  // Reads the variable page at each call, so it follows to the page that killAndReopen returns. A
  // locator kept in a constant belongs to the page it was made from and is of no use after a kill.
  const dialog = (name: string) => page.getByRole('dialog', { name });
  const tab = (name: string) => page.getByRole('tab', { name, exact: true }).click();

  // Morning: the drawer is counted. The browser dies while a guest pays a coffee in coins, and again right after it.
  await tap(page, 'Fond de caisse');
  await countCash(page, { CHF: 350, EUR: 50 });
  await tap(dialog('Ouvrir la caisse'), 'Ouvrir la caisse');
  await tap(page, 'Passer à emporter');
  await order(page, 'Boissons > Chaud > Café');
  await order(page, 'Boissons > Chaud > Croissant');
  await tap(ticketOf(page), 'Encaissement');
  // Five francs don't cover the coffee and the croissant, so the sale is still open, with one
  // payment on it, when the browser dies.
  await pay(page, 'Espèces', 5);
  await dialog('Paiement').getByText('1 Paiement').waitFor();
  // One opening for the morning's count and one for these coins. Waiting for it keeps the kill
  // from overtaking the drawer.
  await opened(2);
  page = await killAndReopen(stage.browser, page);
  // The coins are still there: the rest is to be paid.
  await tap(ticketOf(page), 'Paiement');
  await pay(page, 'Espèces');
  await page.getByText('Paiement finalisé !').waitFor();
  // What wasn't on its way to a printer yet would be lost, and missing among the evening's papers.
  await Promise.all([printed('bar', 'CAFE'), printed('caisse', 'TOTAL TTC')]);
  await opened(3);
  page = await killAndReopen(stage.browser, page);
  await ticketOf(page).getByText('Panier vide').waitFor();

  // Noon: two tables order, one of them twice.
  await openTable(page, '4');
  await order(page, 'Cuisine > Viandes > Entrecôte 200 g', 'Saignant', 'Frites', 'Sauce au poivre');
  await tap(ticketOf(page), "Modifier l'article");
  await tap(dialog("Modifier l'article"), 'Note');
  await page.keyboard.type('Allergie aux noix');
  await tap(dialog('Note pour la cuisine'), 'Enregistrer');
  await order(page, 'Cuisine > Entrées > Minestrone');
  await order(page, 'Desserts > Crème brûlée');
  await sendOrder(page);
  await openTable(page, '5');
  await order(page, 'Midi > Plat du jour');
  await sendOrder(page);
  await openTable(page, '4');
  await order(page, 'Boissons > Sans alcool > Eau minérale 1 l');
  await sendOrder(page);

  // The guest of table 5 looks for a quieter one, then joins friends at table 4. Their main course is called.
  await openTable(page, '5');
  await tap(ticketOf(page), 'Actions');
  await tap(dialog('Table 5'), 'Transfert de table');
  await tap(dialog('Transfert de table'), '9', 'Transférer');
  await tap(page, 'Plan de salle');
  const plan = dialog('Plan de salle');
  await plan.getByRole('tab', { name: 'Plan de salle' }).click();
  // The order of table 5 stands at table 9 by now; carried onto table 4 it joins the one there,
  // from which the bill is split later.
  await carryTable(page, '9', '4');
  await tap(dialog('Fusion des commandes'), 'Fusionner');
  await page.getByText('Table 9 fusionnée vers 4').waitFor();
  await tap(plan, 'Fermer');
  await openTable(page, '4');
  await tap(ticketOf(page), 'Plats', 'Appeler la suite 1');
  // The s flag lets the dot cross line ends, so a single paper must name both main courses in this
  // order, the one from the former table 5 included.
  expect(await printed('cuisine', 'DEMANDE SUITE 1')).toMatch(/ENTRECOTE.*SAIGNANT.*PLAT DU JOUR/s);

  // Honey for the way home. The browser dies once more, while the guest holds the card to the PIN pad.
  await order(page, 'Hôtel > Boutique > Miel du village 500 g');
  await tap(ticketOf(page), 'Encaissement');
  // Set up before the payment, so that the pad's question can't be missed; it yields what lets the
  // card pay.
  const holdCard = new Promise<() => void>((isAsked) => {
    pinPad.guest = () => new Promise((pays) => isAsked(() => pays('paid')));
  });
  await pay(page, 'Carte Bancaire');
  const pays = await holdCard;
  page = await killAndReopen(stage.browser, page);
  pays();
  // From here on a card pays at once. The former function could hand over its decision only once,
  // so a second card would wait for good.
  pinPad.guest = () => 'paid';
  await tap(ticketOf(page), 'Encaissement');
  await page.getByText(/^Une carte a déjà payé/).waitFor();
  // The payment found is enough to finish the sale; the pad isn't asked again.
  await tap(dialog('Paiement'), 'Finaliser');
  await endSale(page);

  // The table splits its bill: in euros, by card with and without a tip, and the rest in cash.
  await openTable(page, '4');
  await tap(ticketOf(page), 'Actions');
  await tap(dialog('Table 4'), 'Séparer la note');
  const bill = dialog('Séparer la note');
  await tap(bill, '1 Plat du jour', 'Payer la part');
  await pay(page, 'Euros', 30);
  await endSale(page);
  await tap(bill, '1 Entrecôte 200 g', 'Payer la part');
  // Of these 50 francs, 43 pay for the dish and 7 are a tip, which the evening's comparison
  // expects apart.
  await pay(page, 'Sans contact', 50);
  await endSale(page);
  await tap(bill, '1 Crème brûlée', 'Payer la part');
  await pay(page, 'Carte Bancaire');
  await endSale(page);
  // What no share has taken is left: the minestrone and the mineral water.
  await tap(bill, 'Payer le reste');
  await pay(page, 'Espèces', 50);
  await endSale(page);

  // The honey comes back, and the card gets its money.
  await tab('Tickets');
  await tap(page, '01-0002', 'Actions');
  await tap(dialog('Actions - Ticket 01-0002'), 'Annuler le ticket');
  const cancelling = dialog('Annuler le ticket 01-0002');
  await cancelling.getByRole('radio', { name: 'Client a annulé' }).click();
  await tap(cancelling, "Confirmer l'annulation");
  await dialog('Ticket annulé').getByText('effectué sur le TPE: 16.00 CHF').waitFor({ timeout: 60_000 });
  await tap(dialog('Ticket annulé'), 'OK');

  // Evening: the journal, the drawer and the terminal are closed.
  await tab('Rapports');
  await tap(page, 'Rapports de Clôture', 'Générer le rapport', 'Imprimer');
  const journal = await printed('caisse', 'RAPPORT DE CLOTURE');
  await tab('Caisse');
  await tap(page, 'Fond de caisse');
  await tap(dialog('Gestion de la session'), 'Fermer la caisse');
  // The francs are the 350 of the morning and 18.20 taken in cash, the euros the 50 of the morning
  // and 30 from the first share. Nothing is missing then, hence the two zeros expected for the
  // difference.
  await countCash(page, { CHF: 368.2, EUR: 80 });
  await tap(dialog('Comptage de fermeture'), 'Valider le comptage');
  await tap(dialog('Résultat de la fermeture'), 'Confirmer la fermeture');
  const session = await printed('caisse', 'RECAPITULATIF DE SESSION');
  await tab('Rapports');
  await tap(page, 'Clôture TPE', 'Lancer la clôture');
  const terminal = await printed('caisse', 'CLOTURE TPE');

  const file = new Database(join(stage.dataFolder, 'register.db'), { readonly: true });
  const paidIn = file
    .prepare(
      `SELECT m.libelle, SUM(p.montant) FROM PaiementTicket p JOIN ModePaiement m ON m.id = p.modePaiementId
     GROUP BY m.id`,
    )
    .raw();
  // The raw rows are pairs, just what a Map takes. A mode without payments has no entry, so a sum
  // over it becomes NaN and the comparison fails.
  const stored = new Map(paidIn.all() as [mode: string, amount: number][]);
  const payments = (...modes: string[]) => modes.map((mode) => stored.get(mode)!);
  file.close();
  const receipts = papers.caisse.filter((text) => text.includes('TOTAL TTC')).join('\n');
  const [ht, tva, paid, tips] = figures(journal, 'TOTAL') as [number, number, number, number];
  const [cancelled] = figures(journal, 'Montant annule') as [number];

  // Cash of 18.20, card of 10.50 and contactless of 43 leave 28.50 francs for the 30 euros. The
  // tip stays out of the sum, and the cancelled amount is taken off the receipts, where the honey
  // still stands.
  expect({
    payments: sum(...payments('Espèces', 'Euros', 'Carte Bancaire', 'Sans contact')),
    receipts: sum(...figures(receipts, 'TOTAL TTC'), -cancelled),
    journal: figures(journal, 'CA NET TTC'),
    journalPayments: paid,
    vat: sum(ht, tva),
  }).toEqual({ payments: 100.2, receipts: 100.2, journal: [100.2], journalPayments: 100.2, vat: 100.2 });

  const cash = sum(...figures(receipts, 'ESPECES'), ...figures(receipts, 'RETOUR ESPECES'));
  expect({
    payments: sum(350, ...payments('Espèces')),
    receipts: sum(350, cash),
    drawer: figures(session, 'Theorique'),
    missing: figures(session, 'Ecart'),
  }).toEqual({ payments: 368.2, receipts: 368.2, drawer: [368.2, 80], missing: [0, 0] });

  // The honey's 16 francs went onto the card and back, so the 10.50 of the crème brûlée remain.
  expect({
    payments: sum(...payments('Carte Bancaire')),
    journal: figures(journal, 'Carte Bancaire')[0],
    terminal: figures(terminal, 'VISA'),
  }).toEqual({ payments: 10.5, journal: 10.5, terminal: [10.5] });

  // The app counts in cents, so 4300 and 700 become 43 and 7. A second charge would add two more
  // figures to the list.
  expect({
    payments: payments('Sans contact', 'Pourboire TPE'),
    journal: [figures(journal, 'Sans contact')[0], tips],
    app: paymentApps.charges.flatMap(({ amount, tip }) => [amount / 100, tip / 100]),
  }).toEqual({ payments: [43, 7], journal: [43, 7], app: [43, 7] });

  // Nothing was made twice, and the drawer opened for each count and payment in cash.
  const slips = [...papers.cuisine, ...papers.bar].filter((text) => /^(CUISINE|BAR)\n/.test(text));
  // Each article stands here once, so neither a killed browser nor the moved tables sent it twice.
  // The honey is absent: no slip is expected for it.
  expect(slips.flatMap((text) => text.match(/^\d+x .*/gm)).sort()).toEqual([
    '1x CAFE',
    '1x CREME BRULEE',
    '1x CROISSANT',
    '1x EAU MINERALE 1 L',
    '1x ENTRECOTE 200 G',
    '1x MINESTRONE',
    '1x PLAT DU JOUR',
  ]);
  await opened(4);
  await machines.stop();
});
