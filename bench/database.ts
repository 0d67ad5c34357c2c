/*
 * Runs the same work twice, through the register's own store and through plain better-sqlite3 on a
 * copy of its file, and prints both times with their ratio. The file is created by the register,
 * filled, checkpointed and copied before either side is measured. Reads are written out by hand
 * for both sides, while writes are recorded from the store and replayed on the copy, so that both
 * run the same statements. The memory the register takes is measured around its opening and set
 * against the size of the file.
 */
import { copyFileSync, mkdtempSync, rmSync, statSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { setTimeout } from 'node:timers/promises';
import Database from 'better-sqlite3';
import { createDevice } from '../device/createDevice';
import { generateUUID } from '../src/data/generateUUID';
import { RealmService } from '../src/data/RealmService';
import { atLeast, below, both } from '../src/data/store/conditions';
import type { ObjectStore } from '../src/data/store/ObjectStore';
import type { DatabasePiece } from '../src/platform/DatabaseFile';
import { platform, providePlatform } from '../src/platform/platform';
import { fillDatabase } from './fillDatabase';
import { sell } from './sell';
import { showTime } from './showTime';

/**
 * How fast the register's database is, and beside it the same work in plain statements of better-sqlite3 on a copy
 * of the same file. `npm run bench -- 20000` takes fewer tickets.
 */
const TICKETS = Number(process.argv[2] ?? 200_000);
const folder = mkdtempSync(join(tmpdir(), 'bench-'));
const path = join(folder, 'register.db');
const copy = join(folder, 'copy.db');

const seconds = (work: () => unknown): number => {
  const begin = performance.now();
  work();
  return (performance.now() - begin) / 1000;
};
/**
 * Sorts the array it is given in place. With an even count it takes the upper of the two middle
 * values: of 200 the one at index 100.
 */
const median = (values: number[]) => values.sort((a, b) => a - b)[values.length >> 1]!;

/**
 * The ratio tells how much slower the register is: 3 ms against 2 ms prints as 1.5 x.
 */
function report(work: string, register: number, raw: number, aim = ''): void {
  const times = `${(register / raw).toFixed(1)} x`;
  console.log(
    work.padEnd(48),
    showTime(register).padStart(9),
    showTime(raw).padStart(9),
    times.padStart(8),
    '',
    aim,
  );
}

/** The fetched bytes are only let go of some turns after the opening. */
async function memoryInUse(): Promise<number> {
  // globalThis.gc exists only when Node runs with --expose-gc. Without it the figure also holds
  // garbage that has not been collected yet.
  for (let turn = 0; turn < 3; turn++) {
    await setTimeout(200);
    globalThis.gc?.();
  }
  const { heapUsed, external } = process.memoryUsage();
  return heapUsed + external;
}

/**
 * Months count from zero, so this runs from 1 February up to, but not including, 3 March 2023.
 * That is 28 + 2 = 30 days, and at 300 tickets a day the 9,000 of the report.
 */
const month = [new Date(Date.UTC(2023, 1, 1)), new Date(Date.UTC(2023, 2, 3))] as const;

/**
 * Follows the links from ticket to lines, articles and payments, as code that uses the store does.
 * The sum forces the values to be read and is compared with that of the raw walk.
 */
function walkMonth(realm: ObjectStore): number {
  let sum = 0;
  for (const ticket of realm
    .all('Ticket')
    .where({ dateCreation: both(atLeast(month[0]), below(month[1])) })) {
    for (const ligne of ticket.lignes) sum += ligne.quantite * ligne.article!.prix;
    for (const paiement of ticket.paiements) sum += paiement.montant;
  }
  return sum;
}

function walkMonthRaw(file: Database.Database): number {
  const tickets = file.prepare('SELECT * FROM "Ticket" WHERE "dateCreation" >= ? AND "dateCreation" < ?');
  const lignes = file.prepare(
    `SELECT "LigneTicket".*, "Article"."prix" FROM "Ticket_lignes" JOIN "LigneTicket" ON "LigneTicket"."_n" = "element"
     JOIN "Article" ON "Article"."_n" = "article" WHERE "owner" = ? ORDER BY "position"`,
  );
  const paiements = file.prepare(
    `SELECT "PaiementTicket".* FROM "Ticket_paiements" JOIN "PaiementTicket" ON "_n" = "element"
     WHERE "owner" = ? ORDER BY "position"`,
  );
  let sum = 0;
  // Dates lie in the file as milliseconds, so the two bounds are turned into numbers before they
  // are bound.
  for (const ticket of tickets.all(...month.map(Number)) as { _n: number }[]) {
    for (const ligne of lignes.all(ticket._n) as { quantite: number; prix: number }[])
      sum += ligne.quantite * ligne.prix;
    for (const paiement of paiements.all(ticket._n) as { montant: number }[]) sum += paiement.montant;
  }
  return sum;
}

const plainArticles = (realm: ObjectStore) =>
  realm
    .all('Article')
    .toArray()
    .map((article) => ({
      id: article.id,
      libelle: article.libelle,
      prix: article.prix,
      famille: article.famille && { id: article.famille.id, libelle: article.famille.libelle },
      taux: article.tva?.taux,
      codesBarre: article.codesBarre,
    }));

/**
 * The left joins keep articles without a family or a tax rate, for which the copies made through
 * the store hold an empty value too.
 */
function plainArticlesRaw(file: Database.Database) {
  const codes = file
    .prepare('SELECT "element" FROM "Article_codesBarre" WHERE "owner" = ? ORDER BY "position"')
    .pluck();
  const articles = file.prepare(
    `SELECT a."_n", a."id", a."libelle", a."prix", f."id" AS "familleId", f."libelle" AS "famille", t."taux"
     FROM "Article" a LEFT JOIN "Famille" f ON f."_n" = a."famille" LEFT JOIN "TVA" t ON t."_n" = a."tva"`,
  );
  return (articles.all() as { _n: number }[]).map((article) => ({
    ...article,
    codesBarre: codes.all(article._n),
  }));
}

/** Runs the work and keeps what it sends to the file, so that the very same statements can be run raw. */
function recorded(work: () => void): DatabasePiece[] {
  // Puts a write of its own in place of the platform's, notes each piece and passes it on, so the
  // file still gets it. The work has to be synchronous: the old write is put back as soon as it
  // returns, and a piece sent later would not be noted.
  const { write } = platform.database;
  const pieces: DatabasePiece[] = [];
  platform.database.write = (piece) => {
    pieces.push(piece);
    write(piece);
  };
  work();
  platform.database.write = write;
  return pieces;
}

function replay(file: Database.Database, pieces: readonly DatabasePiece[]): void {
  // A transaction may be spread over several pieces: the one marked first opens it and the one
  // marked last commits it. Each run begins with the place of its statement in the piece, followed
  // by the values to bind.
  for (const { first, statements, runs, last } of pieces) {
    if (first) file.exec('BEGIN IMMEDIATE');
    const prepared = statements.map((sql) => file.prepare(sql));
    for (const [place, ...values] of runs) prepared[place]!.run(values);
    if (last) file.exec('COMMIT');
  }
}

const device = await createDevice({ dataFolder: folder });
providePlatform(device.platform);
// Opening the register once creates the file with its tables. It is closed again before a second
// connection fills them.
await RealmService.init();
RealmService.close();
const file = new Database(path);
console.log(`Writing ${TICKETS} tickets …`);
fillDatabase(file, TICKETS);
// Moves what still lies in the write-ahead log into the main file. The copy takes just that one
// file, and rows left in the log would be missing from it.
file.pragma('wal_checkpoint(TRUNCATE)');
file.close();
copyFileSync(path, copy);
const size = statSync(path).size;
console.log(`${(size / 1e6).toFixed(0)} MB\n\n${'register'.padStart(58)} ${'raw'.padStart(9)}`);

const memoryBefore = await memoryInUse();
let begin = performance.now();
const realm = await RealmService.init();
const opening = (performance.now() - begin) / 1000;
/**
 * Taken before the copy is opened, so that the raw connection does not count as memory of the
 * register.
 */
const memory = (await memoryInUse()) - memoryBefore;
const raw = new Database(copy);
// Makes a commit on the copy wait for the disk, so that the raw sales carry that cost as well.
raw.pragma('synchronous = FULL');
begin = performance.now();
// The rows are fetched one by one and dropped. A row is an array and so never falsy, which means
// that the loop runs through to the last line.
for (const row of raw.prepare('SELECT * FROM "LigneTicket"').raw().iterate()) if (!row) break;
report('opening the register (raw: reading the lines once)', opening, (performance.now() - begin) / 1000);

for (const time of ['first', 'second']) {
  const sums = [0, 0];
  const register = seconds(() => (sums[0] = walkMonth(realm)));
  const beside = seconds(() => (sums[1] = walkMonthRaw(raw)));
  // Times are only comparable if both walks have read the same tickets. The margin leaves room for
  // rounding in the sums.
  if (Math.abs(sums[0]! - sums[1]!) > 0.01) throw new Error(`The sums differ: ${sums}`);
  report(`a month of 9,000 tickets, ${time} time`, register, beside, 'aim: under 0.5 s');
}
for (const time of ['first', 'second']) {
  report(
    `2,000 articles into plain copies, ${time} time`,
    seconds(() => plainArticles(realm)),
    seconds(() => plainArticlesRaw(raw)),
    'aim: under 50 ms',
  );
}

const sales: number[] = [];
const rawSales: number[] = [];
for (let i = 0; i < 200; i++) {
  let pieces: DatabasePiece[] = [];
  // Each sale is replayed on the copy before the next one is stored, so both files grow in step.
  sales.push(seconds(() => (pieces = recorded(() => sell(realm)))));
  rawSales.push(seconds(() => replay(raw, pieces)));
}
report('storing a sale of 50 records (median of 200)', median(sales), median(rawSales), 'aim: at most 2 x');
report('storing a sale of 50 records (slowest)', Math.max(...sales), Math.max(...rawSales));

let pieces: DatabasePiece[] = [];
const creating = seconds(() => {
  // The recording wraps the whole transaction, so the time of the register covers creating the
  // records as well as sending them. The raw side merely runs the finished statements.
  pieces = recorded(() =>
    realm.write(() => {
      const timestamp = new Date();
      for (let i = 0; i < 100_000; i++) {
        const text = { level: 'info', source: 'tpe', action: 'connect', message: `Message number ${i}` };
        realm.create('TpeLog', { id: generateUUID(), timestamp, ...text });
      }
    }),
  );
});
report(
  'creating 100,000 records in one transaction',
  creating,
  seconds(() => replay(raw, pieces)),
);

console.log(`\nmemory of the page: ${(memory / size).toFixed(2)} times the file (aim: at most 2.5)`);
raw.close();
RealmService.close();
await device.stop();
rmSync(folder, { recursive: true });
