/*
 * Taps twice on buttons that open a dialog, finish a payment or send an order, with a short and a
 * long pause between the taps. After each pair it compares the open dialogs, and for the sale also
 * the count of tickets in the register's database, with what one tap gives. Each round closes its
 * last dialog and leaves an empty ticket, on which the next round builds.
 */
import { join } from 'node:path';
import Database from 'better-sqlite3';
import { expect } from 'vitest';
import { journey } from './journey';
import { order } from './operator/order';
import { tap } from './operator/tap';
import { ticketOf } from './operator/ticketOf';

journey('a double tap does what one does, however slow it is', async (stage) => {
  const page = await stage.openRestaurant();
  await page.setViewportSize({ width: 1280, height: 800 });
  const file = new Database(join(stage.dataFolder, 'register.db'), { readonly: true });
  const sales = () => file.prepare('SELECT COUNT(*) FROM Ticket WHERE codecaisse > 0').pluck().get();
  const dialogs = () => page.getByRole('dialog').evaluateAll((all) => all.map((one) => one.ariaLabel));
  /** A finger that moves a little: the browser takes that for two single taps. */
  async function tapTwice(name: string, pause: number): Promise<void> {
    // The box is measured once, before the first tap, so the second lands on the same spot even
    // when another button or a dialog has come to lie there.
    const button = ticketOf(page).getByRole('button', { name: new RegExp(`^${name}`) });
    const { x, y, width, height } = (await button.boundingBox())!;
    await page.mouse.click(x + width / 2, y + height / 2);
    await page.waitForTimeout(pause);
    await page.mouse.click(x + width / 2 + 6, y + height / 2 - 3);
    // What the second tap had pressed would be there by then.
    await page.waitForTimeout(500);
  }

  for (const [table, pause] of [
    ['81', 30],
    ['82', 300],
  ] as const) {
    await order(page, 'Midi > Soupe du jour');
    await order(page, 'Midi > Soupe du jour');
    await ticketOf(page).getByText('2 x', { exact: true }).waitFor();
    const before = sales();

    await tapTwice('Encaissement', pause);
    expect([await dialogs(), sales()]).toEqual([['Paiement'], before]);
    await page.keyboard.press('Escape');

    await tapTwice('Paiement', pause);
    await page.getByText('Paiement finalisé !').waitFor();
    // The dialog that reports the payment has no label, hence `null`. One more ticket, not two,
    // shows that the second tap paid nothing.
    expect([await dialogs(), sales()]).toEqual([[null], Number(before) + 1]);
    await page.keyboard.press('Escape');

    await order(page, 'Midi > Soupe du jour');
    // Spreading '81' gives '8' and '1', so the number is tapped digit by digit before 'Table'.
    await tap(ticketOf(page), ...table, 'Table');
    await tapTwice('Envoyer en production', pause);
    await ticketOf(page).getByText('Panier vide').waitFor();
    expect(await dialogs()).toEqual([]);
    // The next guest's button lies there now, and is pressed as soon as somebody means it.
    await tap(ticketOf(page), 'Table');
    expect(await dialogs()).toEqual(['Tickets en attente']);
    await page.keyboard.press('Escape');
  }
  file.close();
});
