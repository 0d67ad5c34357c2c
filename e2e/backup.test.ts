/*
 * Takes a backup through the screens, adds an operator, restores the backup, and checks that the
 * newcomer is gone and three tables have as many rows as before. The counts come straight from the
 * database file, so that what is stored is tested along with what is shown.
 */
import { readdirSync, statSync } from 'node:fs';
import { join } from 'node:path';
import Database from 'better-sqlite3';
import { expect } from 'vitest';
import { journey } from './journey';
import { logIn } from './logIn';
import { restoreBackup } from './restoreBackup';

journey(
  'a register goes back to its backup, and sells on with the operators that it had then',
  async (stage) => {
    const page = await stage.openRestaurant({ weeks: 1 });
    const press = (name: string) => page.getByRole('button', { name, exact: true }).last().click();
    const count = (table: string): number => {
      // Opened anew for each count, so that after the restore it reads the file that lies there
      // then.
      const file = new Database(join(stage.dataFolder, 'register.db'), { readonly: true });
      const found = file.prepare(`SELECT count(*) FROM "${table}"`).pluck().get();
      file.close();
      return found as number;
    };
    const before = [count('Ticket'), count('LigneTicket'), count('Utilisateur')];

    await page.getByText('Paramètres', { exact: true }).click();
    await page.getByText('Système', { exact: true }).click();
    await page.getByText('Sauvegarde locale manuelle').click();
    await page.getByText(/Sauvegarde créée avec succès/).waitFor();
    const folder = join(stage.dataFolder, 'external', 'backups');
    const [backup, ...others] = readdirSync(folder);
    // One backup was asked for, so the folder must hold one file, of more than a million bytes.
    expect([others, statSync(join(folder, backup!)).size > 1e6]).toEqual([[], true]);

    await page.getByText('Utilisateurs', { exact: true }).click();
    await page.getByText('Voir et gérer tous les utilisateurs').click();
    await press('Ajouter');
    await page.getByLabel('Nom *').fill('Intrus');
    await press('Créer');
    await page.getByText('Utilisateur créé avec succès').waitFor();
    await press('OK');
    // Without this proof that the operator was stored, equal counts after the restore would say
    // nothing.
    expect(count('Utilisateur')).toBe(before[2]! + 1);

    await page.getByText('Système', { exact: true }).click();
    await restoreBackup(page, backup!);
    expect([count('Ticket'), count('LigneTicket'), count('Utilisateur')]).toEqual(before);
    expect(await page.getByText('Intrus').count()).toBe(0);
    await logIn(page);
  },
);
