/*
 * Pays a coffee by card and then cancels it, while first the register and then the browser is
 * ended with the card still at the PIN pad. The pad's guest function holds a payment back until
 * the test lets it through, which puts the death between the question and its answer. At the end
 * the database must hold one refund, and the pad one charge and one refund.
 */
import { join } from 'node:path';
import Database from 'better-sqlite3';
import { expect } from 'vitest';
import { ownAddress } from '../fakes/ownNetwork';
import type { Fate } from '../fakes/pin_pad/startPinPad';
import { makeRestaurant } from '../fakes/restaurant/makeRestaurant';
import { startMachines } from '../fakes/restaurant/startMachines';
import { journey } from './journey';
import { killAndReopen } from './killAndReopen';
import { logIn } from './logIn';
import { endSale } from './operator/endSale';
import { order } from './operator/order';
import { pay } from './operator/pay';
import { tap } from './operator/tap';
import { ticketOf } from './operator/ticketOf';
import { startRegister } from './startRegister';

journey(
  'whatever dies while a card is at the terminal, its money moves once and stands on its ticket',
  async (stage) => {
    const host = ownAddress();
    const machines = await startMachines({ host, onPaper: () => {} });
    const { pinPad } = machines;
    /** Resolves once somebody holds a card to the PIN pad, to what lets it be read. */
    const holdCard = () =>
      new Promise<() => void>((isAsked) => {
        // Has to be in place before the payment begins. Awaiting the promise then tells that the
        // pad has asked, and calling what it yields lets the card pay.
        pinPad.guest = () => new Promise<Fate>((decide) => isAsked(() => decide('paid')));
      });
    await makeRestaurant(stage.dataFolder, { host });
    const own = ['--data', stage.dataFolder, '--address', ownAddress()];
    let register = await startRegister('device/start.ts', '--port', '0', ...own);
    try {
      let page = await stage.browser.newPage();
      await page.goto(register.address);
      await logIn(page);
      await order(page, 'Boissons > Chaud > Café');
      await tap(ticketOf(page), 'Encaissement');
      const paying = holdCard();
      await pay(page, 'Carte Bancaire');
      const pays = await paying;
      await register.end();
      // The same port as before, because the page stays open and looks for its register at the old
      // address.
      register = await startRegister('device/start.ts', '--port', String(register.port), ...own);
      // The card is read when only the new process is running, which has to learn the outcome of a
      // payment that it didn't begin.
      pays();
      await endSale(page);

      await page.getByRole('tab', { name: 'Tickets', exact: true }).click();
      await page.getByText('01-0001', { exact: true }).first().click();
      await page.getByRole('button', { name: 'Actions' }).last().click();
      await tap(page.getByRole('dialog', { name: 'Actions' }), 'Annuler le ticket');
      const refund = page.getByRole('dialog', { name: 'Annuler le ticket' });
      await refund.getByText(/remboursés sur la carte/).waitFor();
      const refunding = holdCard();
      await refund.getByText('Erreur de saisie').click();
      await tap(refund, "Confirmer l'annulation");
      const isRefunded = await refunding;
      page = await killAndReopen(stage.browser, page);
      isRefunded();

      // Nobody asks for it: the register does so when it has found its terminal again.
      const database = new Database(join(stage.dataFolder, 'register.db'), { readonly: true });
      const refunds = database.prepare("SELECT montant FROM PaiementTicket WHERE typePaiement = 'retour'");
      // The coffee's 4.40 go back as a negative amount. The whole list is compared, so two refunds
      // would not match either.
      await expect.poll(() => refunds.all(), { timeout: 60_000 }).toEqual([{ montant: -4.4 }]);
      database.close();
      expect(pinPad.charges.map(({ type }) => type)).toEqual(['CardPayment', 'PaymentRefund']);
    } finally {
      // The variable holds the register started last, so this ends the right one wherever the test
      // stopped.
      await register.end();
      await machines.stop();
    }
  },
);
