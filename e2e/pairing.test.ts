/*
 * Takes a new register from set-up through pairing to its first sale, against a fake back office
 * in the test's own process. The catalogue is written to the fake house before the register
 * starts, and the sale made at the end is looked for among those the house received.
 */
import { expect } from 'vitest';
import { startBackOffice } from '../fakes/back_office/startBackOffice';
import { journey } from './journey';
import { endSale } from './operator/endSale';
import { setUp } from './operator/setUp';
import { tap } from './operator/tap';
import { ticketOf } from './operator/ticketOf';

const dates = { dateCreation: '2026-01-01T08:00:00.000Z' };
const look = { couleur: '#3366cc', ordre: 1, ...dates };
const CATALOGUE = [
  [
    'article',
    { id: 'the', libelle: 'THE', prix: 4.5, prixType: 'unique', typeArticle: 'normal', actif: true },
  ],
  ['ecran', { id: 'salon', nomEcran: 'Salon', ecranVisible: true, idMenuKiosk: '1' }],
  ['bouton_ecran', { id: 'b', idEcranMenuKiosk: 'salon', idArticle: 'the', idParent: '0', typeBouton: 1 }],
] as const;

journey('an owner pairs a new register by its code, and sells what the back office has', async (stage) => {
  const office = await startBackOffice();
  const { house } = office;
  house.tier = 'full';
  // The row is spread last, so its own fields win over the shared ones. The key joins type and id,
  // as in `article:the`.
  for (const [type, row] of CATALOGUE)
    house.write(`${type}:${row.id}`, { ...look, libelleBouton: 'THE', visibiliteBouton: true, ...row });
  // Set before the register starts, and removed in `finally` because it belongs to the whole
  // process and would outlast this journey.
  process.env.QUILLORA_BACK_OFFICE_ADDRESS = office.address;
  try {
    const { address } = await stage.start();
    const page = await stage.browser.newPage();
    await page.goto(address);
    await setUp(page, 'Suisse');
    await page.getByRole('button', { name: 'Manager' }).click();
    await page.getByText('Paramètres', { exact: true }).click();
    await tap(page, 'Système', 'Associer (pairing)');
    const code = office.pairings.codeFor({ house, codeCaisse: '7' });
    await page.getByLabel('Votre code (8 caractères)').fill(code);
    await tap(page, 'Retour à la caisse', 'OK');
    await page.getByText('Café du Port').waitFor();

    await page.getByText('Caisse', { exact: true }).first().click();
    await tap(page, 'THE');
    await tap(ticketOf(page), 'Paiement');
    await endSale(page);
    const sale = { data: { ticket: [{ numero: '07-0001', totalTTC: 4.5 }] } };
    // Polled, since the sale may arrive after the till is done. The list must hold exactly this
    // one.
    await expect.poll(() => [...house.sales.values()], { timeout: 10_000 }).toMatchObject([sale]);
  } finally {
    delete process.env.QUILLORA_BACK_OFFICE_ADDRESS;
    await office.close();
  }
});
