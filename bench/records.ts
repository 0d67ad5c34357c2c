/*
 * Times searching, exporting and importing on a register that was filled straight through SQLite.
 * The order counts: the small measurements need the filled tables, then `document` takes a large
 * export out of them, the tables are emptied, and that same export is read back in. `measure`
 * repeats a piece of work and has the median and the slowest time printed.
 */
import { join } from 'node:path';
import Database from 'better-sqlite3';
import { BackupService } from '../src/backup/BackupService';
import { RealmService } from '../src/data/RealmService';
import { readJournal } from '../src/journal/list/readJournal';
import type { ExportedTables } from '../src/records/exportRecords';
import { freshRegister } from '../src/testing/freshRegister';
import { fillDatabase } from './fillDatabase';
import { reportTimes } from './reportTimes';

/** Records in and out, among the tickets of some years. `npm run bench -- 20000` takes fewer. */
const TICKETS = Number(process.argv[2] ?? 200_000);
const CATALOGUE = ['TVA', 'Famille', 'Article', 'BoutonEcran'];

function measure(name: string, times: number, work: () => unknown): void {
  const seconds = Array.from({ length: times }, () => {
    const start = performance.now();
    // The result is not awaited, so only what `work` does before it returns is timed.
    work();
    return (performance.now() - start) / 1000;
  });
  reportTimes(name, seconds);
}

const register = await freshRegister();
RealmService.close();
const file = new Database(join(register.folder, 'register.db'));
fillDatabase(file, TICKETS);
// Leaves one ticket in 20,000 unsent, so ten of 200,000, for the export of the unsent ones to
// find.
file.exec('UPDATE "Ticket" SET "exporte" = "_n" % 20000 > 0');
file.close();
const realm = await RealmService.init();
const ticket = realm.all('Ticket').limit(1).toArray()[0]!.id;
const now = new Date().toISOString();
/**
 * Taken off the service and called bare, so they must not need `this`.
 */
const { importData, exportAllData, exportTicketSnapshotForSorvak, exportIncrementalTickets } = BackupService;

const allYears = { startDate: new Date(0), endDate: new Date(), text: 'Nobody' };
measure('search the journal of all years without a hit (aim: 60 ms)', 7, () => readJournal(allYears));

// These buttons are 2,000 of the rows exported next. They spread evenly over eight screens: button
// 17 goes to `e1`, since 17 % 8 is 1.
importData(realm, {
  boutonecran: Array.from({ length: 2000 }, (_, i) => ({
    ...{ id: `b${i}`, idEcranMenuKiosk: `e${i % 8}`, ordre: i, libelleBouton: `Bouton ${i}`, typeBouton: 1 },
    ...{ visibiliteBouton: true, couleur: '#000', dateCreation: now },
  })),
});
measure('export a catalogue of 4,000 rows (aim: 0.2 s)', 7, () => exportAllData(realm, CATALOGUE));
measure('export one ticket', 50, () => exportTicketSnapshotForSorvak(realm, ticket));
measure('export the unsent tickets', 50, () => exportIncrementalTickets(realm));
// The id is random, so a round practically never meets the article of an earlier one.
measure('import one article (aim: 20 ms)', 50, () =>
  importData(realm, {
    article: [
      {
        id: `a${Math.random() * 9}`,
        libelle: 'A',
        prix: 1,
        prixType: 'unique',
        typeArticle: 'normal',
        actif: true,
        dateCreation: now,
      },
    ],
  }),
);

/** Some 120,000 records: the catalogue and the last of the tickets with all that belongs to them. */
function document(): ExportedTables {
  const tables: ExportedTables = exportAllData(realm, CATALOGUE);
  // With fewer than 16,000 tickets, `slice` takes all of them.
  const tickets = exportAllData(realm, ['Ticket']).ticket!.slice(-16_000);
  const kept = new Set(tickets.map(({ id }) => id));
  const { ligneticket, paiementticket, sousarticle } = exportAllData(realm, [
    'LigneTicket',
    'PaiementTicket',
    'SousArticle',
  ]);
  const lignes = ligneticket!.filter(({ ticket }) => kept.has(ticket));
  // Options point to a line and not to a ticket, so the ids of the kept lines are needed as well.
  const keptLignes = new Set(lignes.map(({ id }) => id));
  return {
    ...tables,
    ticket: tickets,
    ligneticket: lignes,
    paiementticket: paiementticket!.filter(({ ticket }) => kept.has(ticket)),
    sousarticle: sousarticle!.filter(({ ligneTicket }) => keptLignes.has(ligneTicket)),
  };
}
const tables = document();
const count = Object.values(tables).reduce((sum, { length }) => sum + length, 0);
// Must come after `document`, which reads these tables. Once they are empty, the import has to
// make each record anew instead of finding it there.
realm.write(() =>
  realm.deleteAll(
    'Ticket',
    'LigneTicket',
    'PaiementTicket',
    'SousArticle',
    'Article',
    'Famille',
    'TVA',
    'BoutonEcran',
  ),
);
// Runs once, since a second round would find the records already there. A skipped record throws,
// because the time would then stand for less work.
measure(`import ${count} records (aim: 10 s)`, 1, () => {
  const skipped = importData(realm, tables);
  if (skipped.length > 0) throw new Error(`${skipped.length} records were skipped`);
});
await register.close();
