/*
 * Fills the database of a sample restaurant with some 300 MB of log, then runs one register on it
 * through a change of window, a backup with its restoration, and a restart after the log is
 * deleted. While the file is large the pages must fetch it in pieces; after the restart it must be
 * small and fetched otherwise. The test reads and changes the file through connections of its own.
 */
import { readdirSync, statSync } from 'node:fs';
import { join } from 'node:path';
import Database from 'better-sqlite3';
import type { Page } from 'playwright-core';
import { expect } from 'vitest';
import { makeRestaurant } from '../fakes/restaurant/makeRestaurant';
import { journey } from './journey';
import { logIn } from './logIn';
import { restoreBackup } from './restoreBackup';

const MB = 1e6;

/** Whether the page fetches of its database only what it needs. */
const fetchesPieces = (page: Page) =>
  page.evaluate(() =>
    performance.getEntriesByType('resource').some(({ name }) => name.includes('/device/database/held/')),
  );

journey(
  'a large database: another window takes over, a backup is made and restored, and what was deleted gives its room back',
  async (stage) => {
    await makeRestaurant(stage.dataFolder, { weeks: 1 });
    const path = join(stage.dataFolder, 'register.db');
    // Opens the file for one piece of work only, so that no connection of the test lingers beside
    // the register's.
    const inFile = <R>(work: (file: Database.Database) => R): R => {
      const file = new Database(path);
      const answer = work(file);
      file.close();
      return answer;
    };
    const count = (table: string) =>
      inFile((file) => file.prepare(`SELECT count(*) FROM "${table}"`).pluck().get());
    // Each of the 300 rows carries 500,000 zero bytes written as hex, which is 1,000,000
    // characters: together 300 MB.
    inFile((file) =>
      file
        .prepare(
          `WITH RECURSIVE "numbers"("i") AS (SELECT 1 UNION ALL SELECT "i" + 1 FROM "numbers" WHERE "i" < 300)
           INSERT INTO "TpeLog" ("id", "timestamp", "level", "source", "action", "message")
           SELECT "i", ?, 'info', 'tpe', 'connect', hex(zeroblob(500000)) FROM "numbers"`,
        )
        .run(Date.now()),
    );

    const register = await stage.start();
    const first = await stage.browser.newPage();
    await first.goto(register.address);
    await logIn(first);
    expect(await fetchesPieces(first)).toBe(true);

    const page = await stage.browser.newPage();
    await page.goto(register.address);
    await page.getByText('Continuer ici').click();
    await logIn(page);
    expect(await fetchesPieces(page)).toBe(true);

    // Counted before the backup, to be compared with what the restored database holds.
    const before = [count('Ticket'), count('LigneTicket')];
    await page.getByText('Paramètres', { exact: true }).click();
    await page.getByText('Système', { exact: true }).click();
    await page.getByText('Sauvegarde locale manuelle').click();
    await page.getByText(/Sauvegarde créée avec succès/).waitFor();
    const [backup] = readdirSync(join(stage.dataFolder, 'external', 'backups'));
    await restoreBackup(page, backup!);
    expect([count('Ticket'), count('LigneTicket')]).toEqual(before);
    await register.end('SIGINT');

    expect(statSync(path).size).toBeGreaterThan(300 * MB);
    // A DELETE alone leaves the freed pages inside an SQLite file, unless it vacuums by itself;
    // the size is therefore read after the next start.
    inFile((file) => file.exec('DELETE FROM "TpeLog"'));
    await stage.start(register.port);
    // The same port keeps the address valid; only its query is dropped. Loading anew also empties
    // the list of resources that fetchesPieces looks through.
    await page.goto(register.address.replace(/\?.*/, ''));
    await logIn(page);
    expect(statSync(path).size).toBeLessThan(30 * MB);
    expect(await fetchesPieces(page)).toBe(false);
  },
);
