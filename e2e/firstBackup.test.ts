/*
 * Restores a backup from a stick on a register with an empty data folder, then sells one coffee
 * there. The backup is on the stick before the register starts, and the restore is done through
 * the pages as a user would do it. The count of tickets in the database then shows that the old
 * sales arrived and that a new one adds to them.
 */
import { mkdir, writeFile } from 'node:fs/promises';
import { join } from 'node:path';
import Database from 'better-sqlite3';
import { expect } from 'vitest';
import { makeBackup } from '../fakes/restaurant/makeBackup';
import { journey } from './journey';
import { logIn } from './logIn';
import { endSale } from './operator/endSale';
import { order } from './operator/order';
import { pay } from './operator/pay';
import { tap } from './operator/tap';
import { ticketOf } from './operator/ticketOf';
import { plugStick } from './plugStick';

journey('a new machine takes over from a broken one with last night’s backup on a stick', async (stage) => {
  const { filename, text } = await makeBackup({ weeks: 1 });
  const stick = await plugStick('NUIT');
  try {
    await mkdir(join(stick.path, 'backups'));
    await writeFile(join(stick.path, 'backups', filename), text);
    const { address } = await stage.start();
    const page = await stage.browser.newPage();
    await page.goto(address);
    await tap(page, 'Charger');
    await page.getByText(filename).waitFor();
    await tap(page, 'Restaurer cette sauvegarde');
    // The dialog's button has the same name as the one that opened it, so the search is limited to
    // the dialog.
    await tap(page.getByRole('dialog'), 'Restaurer cette sauvegarde');
    await page.getByText(`Sauvegarde ${filename} restaurée avec succès !`).waitFor();
    await tap(page, 'Continuer', 'Autres');
    await logIn(page);

    await order(page, 'Boissons > Chaud > Café');
    await tap(ticketOf(page), 'Encaissement');
    await pay(page, 'Espèces');
    await endSale(page);
    const file = new Database(join(stage.dataFolder, 'register.db'), { readonly: true });
    const sold = file.prepare('SELECT count(*) FROM Ticket').pluck().get();
    file.close();
    // The sale just made comes on top: a backup of 200 tickets must give 201.
    expect(sold).toBe(JSON.parse(text).metadata.totalTickets + 1);
  } finally {
    await stick.unplug();
  }
});
